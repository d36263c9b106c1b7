#include "localworld/sdk/LocalBoard.h"

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/TemplateData.h"
#include "ui/OpenWindow.h"

namespace localworld {

class LocalBoard : public engine::Component {
public:
    void OnMade() {
        closeButton->OnClick().Add(engine::Bind(this, &LocalBoard::Close));
        // Such a page takes the device's back key before the game does.
        OpenWindow::Lift(Object());
        entry = OpenWindow(Object(), engine::Bind(this, &LocalBoard::Close));
    }
    void Show(const std::string& heading, const std::string& words) {
        title->SetText(heading);
        text->SetText(words);
    }

private:
    void Close() { engine::Destroy(Object()); }
    PART(engine::Image, page);
    PART(engine::Text, title, "page/");
    PART(engine::Text, text, "page/");
    PART(engine::Button, closeButton, "page/");
    OpenWindow entry;
};

REGISTER_TEMPLATE("Publisher/Board", LocalBoard)

void OpenBoard(const std::string& title, const std::string& text) {
    static engine::Ref<LocalBoard> open;
    [[maybe_unused]] static const bool isArranged = [] {
        engine::AddTemplateData(R"({"Publisher/Board": {"covers": true, "blocks": true,
            "page": {"size": [680, 1000], "color": [1, 1, 1, 1]},
            "title": {"size": [640, 80], "place": [0, 420]}, "text": {"size": [620, 680]},
            "closeButton": {"size": [300, 80], "place": [0, -430], "label": "Close"}}})",
                                "the publisher's board");
        return true;
    }();
    if (open) engine::Destroy(open->Object());
    open = engine::Resources::Load<engine::Template>("Publisher/Board")->Make<LocalBoard>();
    open->Object()->KeepAcrossScenes();
    open->Show(title, text);
}

}  // namespace localworld
