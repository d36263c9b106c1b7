#include "home/quest/raid/HomeRaidPanels.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Translated.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/quest/QuestPicture.h"
#include "home/quest/raid/HomeRaidLists.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/ItemRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputFieldWindow.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"
#include "webapi/Raid.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeRaidConfig", HomeRaidConfigUI)
REGISTER_TEMPLATE("UI/Home/HomeRaidDetail", HomeRaidDetailUI)

using Scene = LevelHomeRaidSelect_Scene;
using namespace Ostravins;

namespace {

constexpr std::uint8_t raidSize = 20;

void SetWay(FlipButton& button, SceneHome* home, const char* text, Scene scene, int index = 0) {
    button.SetButtonText(MessageText(text));
    button.Setup(engine::Bind(home, [home, scene, index] { home->ChangeCurrentUILevel(scene, index); }));
}

}  // namespace

// --- before it is called

void HomeRaidConfigUI::Init(SceneHome* homeScene) {
    SetHeaderProfileActive();
    Object()->SetActive(true);
    title->SetText(MessageText("Msg_Guild_10000800"));
    warningWord->Object()->SetActive(false);  // no jobs are asked for
    commentTitle->SetText(MessageText("Msg_Guild_10000841"));
    defaultComment->SetText(MessageText("Msg_Guild_10000842"));
    SetWay(*returnButton, homeScene, "Msg_Public_10002500", Scene::CreateList);
    SetWay(*recruitButton, homeScene, "Msg_Guild_10000850", Scene::Detail);
    commentButton->Setup(engine::Bind(this, &HomeRaidConfigUI::OpenComment));
}

void HomeRaidConfigUI::OpenComment() {
    constexpr int limit = 26;
    InputFieldWindow* window = CommonUI::Instance()->InputField();
    window->SetCallback(engine::Bind(this,
                                     [this](const std::string& text) {
                                         inputComment->SetText(text);
                                         defaultComment->Object()->SetActive(text.empty());
                                     }),
                        nullptr);
    window->SetButtonText(MessageText("Msg_Public_10013800"), MessageText("Msg_Public_10002500"));
    window->OpenWindow(engine::Translated("募集コメント"), engine::Translated("＊全角２５文字まで"), limit,
                       inputComment->GetText(), "", false);
}

std::string HomeRaidConfigUI::Comment() const {
    return inputComment->GetText().empty() ? defaultComment->GetText() : inputComment->GetText();
}

void HomeRaidConfigUI::Finish(SceneHome*) { Object()->SetActive(false); }

// --- into the battle

void HomeRaidDetailUI::SetCreate(int bossIndex, std::string comment) {
    selectIndex = bossIndex;
    rNum = raidId = 0;
    greeting = std::move(comment);
}

void HomeRaidDetailUI::SetJoin(std::uint32_t room, std::uint32_t raid) {
    selectIndex = -1;
    rNum = room, raidId = raid;
}

void HomeRaidDetailUI::Init(SceneHome* homeScene) {
    home = homeScene;
    SetHeaderProfileActive();
    Object()->SetActive(true);
    const bool isCreate = rNum == 0;
    title->SetText(MessageText("Msg_Guild_10030300"));
    members->SetText(MessageText("MsgRaidPlayers", raidSize));
    timeText->SetText(MessageText("Msg_Public_10002606"));
    Master::RaidItemToID call;
    Master::RaidBattleList raid;
    const TableContainer& tables = *home->TableContainer();
    if (tables.Find(isCreate && tables.Find(CallItem(), call) ? call.RaidId : raidId, raid)) SetQuest(raid);
    SetWay(
        *returnButton, home, "Msg_Public_10002500", isCreate ? Scene::Config : Scene::Entry, std::max(selectIndex, 0));
    goQuestButton->SetButtonText(MessageText("Msg_Guild_10014900"));
    goQuestButton->Setup(engine::Bind(this, &HomeRaidDetailUI::AskAndStart));
    ShowStart();
}

void HomeRaidDetailUI::ShowStart() {
    const std::uint32_t item = CallItem();
    callItem->Object()->SetActive(item != 0);
    callItem->SetText(HomeRaidBossSelectUI::CallText(item, *home->TableContainer()));
    OstravinsSystemUtil::SetButtonEnabled(*goQuestButton, rNum != 0 || HomeRaidBossSelectUI::HeldCalls(item) != 0);
}

void HomeRaidDetailUI::SetQuest(const Master::RaidBattleList& raid) {
    const TableContainer& tables = *home->TableContainer();
    QuestPicture::Show(
        *icon, home->MonsterIconScriptable().get(), raid.ThumbnailValue(tables.Sheet<Master::RaidBattleList>()));
    targetName->SetText(HomeRaidBossSelectUI::BossOf(raid, tables));
    time->SetText(MessageText("Msg_Guild_10008700", raid.LimitTime / 60));
    level = HomeRaidBossSelectUI::LevelOf(raid, tables);
}

std::uint32_t HomeRaidDetailUI::CallItem() const {
    const auto items = home->TableContainer()->All<Master::RaidItemToID>();
    const auto index = static_cast<std::size_t>(selectIndex);
    return rNum == 0 && index < items.size() ? items[index].Id : 0;
}

void HomeRaidDetailUI::Finish(SceneHome*) {
    question.Withdraw();
    Object()->SetActive(false);
}

/// A call is dear: who is no match for its boss yet hears so first.
void HomeRaidDetailUI::AskAndStart() {
    const auto* account = Database::ClientDatabase::MyAccount();
    WebApi::Container::UserMain user;
    WebApi::Container::Job job;
    account->GetUserMain(user);
    account->GetFittingJob(user.jID, job);
    if (rNum != 0 || job.jLV >= level) return Start();
    HomeUIDialog& dialog = *home->Dialog();
    dialog.OpenMessageDoubleDialogAfterCloseMessage(
        targetName->GetText(), MessageText("MsgRaidTooStrong", level), MessageText("Msg_Public_10000200"),
        engine::Bind(this, &HomeRaidDetailUI::Start), MessageText("Msg_Public_10000300"), nullptr);
    question = dialog.Asked();
}

void HomeRaidDetailUI::Start() {
    const std::uint32_t item = CallItem();
    if (rNum == 0 && item == 0) return;
    using Answer = WebApi::Raid::Start::Response;
    starting.Send<Answer>(
        this,
        [&](auto received, auto failed) {
            if (rNum != 0) return WebApi::Raid::Start::JoinRoom(rNum, received, failed);
            WebApi::Raid::Start::CreateJoin(item, greeting, received, failed);
        },
        [this](const Answer* answer) {
            if (answer) EnterRoom(answer->rNum, answer->raidID);
        },
        [this] {
            if (rNum != 0) return TellRefusal(), true;
            if (!WebApi::WebApiError::WasRefusedFor(WebApi::WebApiError::Supported::NgWord)) return false;
            home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
                MessageText("Msg_Public_10024400"), MessageText("Msg_Public_10024500"),
                MessageText("Msg_Public_10000100"), nullptr);
            return true;
        });
}

/// The others have begun without him, or there are enough of them: the list is read anew.
void HomeRaidDetailUI::TellRefusal() {
    using WebApi::WebApiError;
    const bool isFull = WebApiError::WasRefusedFor(WebApiError::Supported::RoomLimit);
    home->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10011000"), MessageText(isFull ? "Msg_Guild_10011100" : "Msg_Battle_10028400"),
        MessageText("Msg_Public_10000100"),
        engine::Bind(home, [home = home.Get()] { home->ChangeCurrentUILevel(Scene::Entry, 0); }));
}

void HomeRaidDetailUI::EnterRoom(std::uint32_t room, std::uint32_t raidID) {
    const std::string roomName = OstravinsSharedUtil::MakeRoomName(
        AppDelegator::Instance()->ConfigInstance()->ServerName(), BattleType::Raid, room);
    battleRoom.Enter(
        roomName, raidSize,
        engine::Bind(this,
                     [this, room, raidID] {
                         BattleDataContainer::battleType = BattleType::Raid;
                         BattleDataContainer::QuestId = raidID;
                         BattleDataContainer::IsIntermediatePlayer = false;
                         BattleDataContainer::QuestRoomNumber = room;
                         battleRoom.BeginNow();
                     }),
        engine::Bind(home, &SceneHome::ToWorldBattle), engine::Bind(this, [this, room] { GiveUpRoom(room); }));
}

void HomeRaidDetailUI::GiveUpRoom(std::uint32_t room) {
    WebApi::Raid::End::Send(room, nullptr, nullptr);
    ServerCall::Ask<WebApi::Player::PlayerCheckResponse>(
        AppDelegator::Instance(), WebApi::Player::CheckAll,
        [panel = engine::Ref<HomeRaidDetailUI>(this)](const auto* answer) {
            if (!answer) return;
            StoreWhole(*answer);
            if (panel && panel->Object()->IsActive()) panel->ShowStart();
        });
}
