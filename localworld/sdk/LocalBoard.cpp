#include "localworld/sdk/LocalBoard.h"

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/TemplateData.h"
#include "ui/InputMask.h"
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

/// What a device shows before it pays.
class LocalCheckout : public engine::Component {
public:
    void OnMade() {
        buyButton->OnClick().Add(engine::Bind(this, [this] { Answer(true); }));
        cancelButton->OnClick().Add(engine::Bind(this, [this] { Answer(false); }));
        OpenWindow::Lift(Object());
        entry = OpenWindow(Object(), engine::Bind(this, [this] { Answer(false); }));
        if (InputMask* mask = InputMask::Existing()) mask->Ask(Object());
    }
    void Show(const std::string& product, const std::string& price, std::function<void(bool)> then) {
        title->SetText(product);
        text->SetText(price + "\nThis is play money: nobody pays.");
        answered = std::move(then);
    }

private:
    void Answer(bool isBought) {
        if (const auto then = std::exchange(answered, nullptr)) then(isBought);
        engine::Destroy(Object());
    }
    PART(engine::Image, page);
    PART(engine::Text, title, "page/");
    PART(engine::Text, text, "page/");
    PART(engine::Button, cancelButton, "page/");
    PART(engine::Button, buyButton, "page/");
    std::function<void(bool)> answered;
    OpenWindow entry;
};

REGISTER_TEMPLATE("Publisher/Board", LocalBoard)
REGISTER_TEMPLATE("Publisher/Checkout", LocalCheckout)

namespace {

/// Over everything, until it goes by itself.
template <class Page>
Page* Open(const char* name) {
    [[maybe_unused]] static const bool isArranged = [] {
        engine::AddTemplateData(R"({"Publisher/Board": {"covers": true, "blocks": true,
            "page": {"size": [688, 1140], "color": [1, 1, 1, 1]},
            "title": {"at": "top", "size": [656, 52], "place": [0, -16], "fontSize": 28, "look": "band"},
            "text": {"covers": [32, 32, 96, 112], "align": 0, "fontSize": 22},
            "closeButton": {"at": "bottom", "size": [300, 72], "place": [0, 20], "label": "Close"}},
            "Publisher/Checkout": {"covers": true, "blocks": true,
            "page": {"at": "bottom", "size": [720, 420], "color": [1, 1, 1, 1]},
            "title": {"size": [640, 60], "place": [0, 140], "fontSize": 32},
            "text": {"size": [640, 120], "place": [0, 30]},
            "cancelButton": {"size": [300, 80], "place": [-170, -120], "label": "Cancel"},
            "buyButton": {"size": [300, 80], "place": [170, -120], "label": "Buy"}}})",
                                "the publisher's pages");
        return true;
    }();
    Page* page = engine::Resources::Load<engine::Template>(name)->Make<Page>();
    page->Object()->KeepAcrossScenes();
    return page;
}

}  // namespace

void OpenBoard(const std::string& title, const std::string& text) {
    static engine::Ref<LocalBoard> open;
    if (open) engine::Destroy(open->Object());
    open = Open<LocalBoard>("Publisher/Board");
    open->Show(title, text);
}

void OpenCheckout(const std::string& product, const std::string& price, std::function<void(bool)> answered) {
    Open<LocalCheckout>("Publisher/Checkout")->Show(product, price, std::move(answered));
}

}  // namespace localworld
