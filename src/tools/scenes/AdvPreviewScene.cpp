#include "tools/scenes/AdvPreviewScene.h"

#include <algorithm>
#include <charconv>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "engine/Gui.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/Accessor.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "tools/PreparePreview.h"
#include "ui/CommonUI.h"
#include "webapi/Player.h"

REGISTER_SCENE("StoryPreview", AdvPreviewScene)

using engine::Gui;
namespace Player = Ostravins::WebApi::Player;

namespace {

/// Whether the whole text is an unsigned number; 0 otherwise.
bool ReadNumber(const std::string& text, std::uint32_t& number) {
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool isNumber = failure == std::errc() && end == text.data() + text.size();
    if (!isNumber) number = 0;
    return isNumber;
}

}  // namespace

void AdvPreviewScene::OnMade() { AppDelegator::Create(false); }
void AdvPreviewScene::OnStart() { StartRoutine(StartUp()); }

engine::Routine AdvPreviewScene::StartUp() {
    co_await PreparePreview();
    if (AppDelegator::Instance()->ConfigInstance()->ViewerID() == 0) co_await SignIn();
    // The story tells the player's name and shows his equipment. It plays without them, too.
    auto isCheck = std::make_shared<bool>(false);
    ServerCall::AskAndStore<Player::PlayerCheckResponse>(
        this, Player::CheckAll, [isCheck](const auto*) { *isCheck = true; });
    while (!*isCheck) co_await engine::NextFrame();
    ListStories();
    isInit = true;
}

engine::Routine AdvPreviewScene::SignIn() {
    auto* config = AppDelegator::Instance()->ConfigInstance();
    ServerCall::Ask<Player::PlayerLoginOrCreateResponse>(
        this,
        [config](auto received, auto failed) {
            Player::LoginOrCreate(Ostravins::OstravinsSystemUtil::GetPlatform(), "", "", 0, "", config->PCode(),
                                  config->Pass(), received, failed);
        },
        [config](const auto* answer) {
            if (!answer) return;
            config->SetViewerID(answer->viewerID);
            // Without its code and pass a new account would be lost with the next start.
            if (!answer->pcode.empty() && !answer->pass.empty())
                config->TakeOver(answer->viewerID, answer->installID, answer->pcode, answer->pass);
        });
    while (config->ViewerID() == 0) co_await engine::NextFrame();
}

void AdvPreviewScene::ListStories() {
    const auto& stories = AppDelegator::Instance()->TableContainer()->EventStoryAccessor();
    Ostravins::Master::EventStory story;
    for (int i = 0; stories && stories->GetRow(i, story); ++i)
        if (story.AdvScenarioID != 0 && std::ranges::count(advScenarioIdList, story.AdvScenarioID) == 0)
            advScenarioIdList.push_back(story.AdvScenarioID);
}

void AdvPreviewScene::StartADV(std::uint32_t scenarioId) {
    UserDataContainer* data = UserDataContainer::Instance();
    data->SetAdvId(scenarioId);
    data->SetAdvEndActionType(Ostravins::AdventureEndActionType::None);
    CommonUI::Instance()->FadeCtrl()->FadeOut(1, engine::Bind(AppDelegator::Instance(), [] {
                                                  Quon::Sys::LevelManager::JumpScene("Adventure", false, true, false);
                                              }));
}

void AdvPreviewScene::OnGui() {
    const float top = Gui::Size().y - menuAreaSize.y;
    Gui::Box({menuSpaceSize, top - menuSpaceSize, menuAreaSize.x, menuAreaSize.y});
    const Gui::Area menu({2 * menuSpaceSize, top, menuAreaSize.x - 2 * menuSpaceSize, menuAreaSize.y});
    if (!isInit) return Gui::Label("The stories are looked up...");
    {
        const Gui::ScrollList list("stories", menuAreaSize.y - 100, scrollPosition);
        for (const std::uint32_t id : advScenarioIdList)
            if (Gui::Button(std::to_string(id))) StartADV(id);
    }
    Gui::TextField("inputId", inputId);
    std::uint32_t id = 0;
    const Gui::Enabled enabled(ReadNumber(inputId, id));
    if (Gui::Button("Enter. ID:" + std::to_string(id))) StartADV(id);
}
