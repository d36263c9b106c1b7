/*
 * Runs the lobby before an open world, from loading to the handover into battle. The controller
 * loads the assets, then HandOver passes the quest, the room number and the pictures to the
 * screen. The go button starts a chain: the missions' end times are checked, the server is asked
 * to start, its answer names the room, the room is entered, and OnReceivedStartBattle changes the
 * scene. What the battle has to know travels in the static fields of BattleDataContainer. The
 * detail window works beside this chain, and the mission list it fills is the one the first check
 * reads.
 */
#include "home/world/HomeWorldLobbyUI.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/AssetLoadManager.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/menus/BattleMenuWorld.h"
#include "battle/players/PlayerAvatarData.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestType.h"
#include "ui/HomeUIDialog.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "home/world/WorldAreaData.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "story/tutorial/TutorialManager.h"
#include "realtime/OstravinsSocket.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/World.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeWorldLobby", HomeWorldLobbyUI)

using Ostravins::BattleType;
using Ostravins::OstravinsSystemUtil;
using Ostravins::Database::ClientDatabase;
using Ostravins::WebApi::WebApiError;

namespace {
// The bundle and picture names serve to load, to fetch and to unload, so the three calls have to
// keep using the same pair.
constexpr const char *detailName = "UI/Battle/BattleMenuWorld", *iconBundle = "icon", *picturesName = "WorldImageAtlas";
}

void HomeWorldLobbyUI::CreateDetail(const engine::Template& detail, SpriteTable worldPictures) {
    // The pictures are taken over on every call, while the window below is made once and then
    // reused.
    mapSprites = std::move(worldPictures);
    if (menuWorld) return;
    menuWorld = detail.Make<BattleMenuWorld>(menuRoot);
    menuWorld->Object()->SetActive(false);
    menuRoot->SetActive(false);
}

// Sets the screen up both for a fresh visit and for a return from elsewhere. The difference lies
// in `away`, which has to be read before ShowMeal resets it. On a return the mission list
// survives, so an end time passed meanwhile is still noticed when the player goes.
void HomeWorldLobbyUI::Init(SceneHome* homeScene) {
    const bool isBack = away != Away::No;
    if (!isBack) missionDataList.clear();
    isWorld = true;
    SetHeaderInfoActive(true);
    HomeLobbyBase::Init(homeScene);
    SetUpButton(goButton, "Msg_Guild_10014900", engine::Bind(this, &HomeWorldLobbyUI::StartWorldBattle));
    SetUpButton(releaseRoom, "Msg_Public_10002500", engine::Bind(this, &HomeWorldLobbyUI::ReleaseRoom));
    SetUpButton(detailButton, "Msg_Guild_10029100", engine::Bind(this, &HomeWorldLobbyUI::OpenWorldDetail));
    OstravinsSystemUtil::SetButtonEnabled(*recruitButton, false);
    ShowMeal(isBack);
    ShowWorld();

    PlayerAvatarData looks = homeScene->CreateMyAvatarData();
    // The avatar stands here without weapons, so they are taken out of the data before the player
    // is created from it.
    looks.ClearWeaponData();
    // Place 0 is the one place used here, in keeping with GetViewerIdToActorIndex, which answers 0
    // for everybody.
    CreatePlayer(0, looks, true);
    isCreateAvator = false;
    OnMyselfChanged();
}

// Reads user, jobs and medals afresh from the account and puts them on the front name plate. Init
// calls it directly, so the plate is filled without waiting for a change.
void HomeWorldLobbyUI::OnMyselfChanged() {
    const auto* account = ClientDatabase::MyAccount();
    UserData user;
    UserJobs jobs{};
    Medals medals{};
    account->GetMyUserData(user);
    account->GetMyUserJobs(jobs);
    account->GetMedals(medals);
    playerFloatings.front()->SetPlayer(user, jobs, medals);
}

// Restores the sign of a meal already eaten. A fresh visit clears the flag first, whereas a return
// keeps it.
void HomeWorldLobbyUI::ShowMeal(bool isBack) {
    away = Away::No;
    if (!isBack) alreadyFoodEffect = false;
    // The exchange reads the old flag and sets it in one step. With a meal active and the flag
    // false the icon is set; the next pass finds true and skips it. With no meal the exchange
    // isn't reached and the flag stays as it was.
    if (activeFoodId != 0 && !std::exchange(alreadyFoodEffect, true)) {
        SetFoodIcon(*playerFloatings.front(), activeFoodId);
        if (isBack) CheckRegistFoodActAppointment(OstravinsSystemUtil::GetUserId());
    }
    isEntered = true;
}

void HomeWorldLobbyUI::ShowWorld() {
    const TableContainer& tables = *sceneHome->TableContainer();
    std::string area, name;
    // The lookup takes a 16-bit id, so the quest id is narrowed for it; the table search below
    // uses the full value.
    OstravinsSystemUtil::GetWorldAreaName(tables, static_cast<std::uint16_t>(questId), area, name);
    worldName->SetText(OstravinsAccessorUtil::GetWorldBattleQuestName(area, name));
    Ostravins::Master::WorldBattleList world;
    tables.Find(questId, world);
    worldLevel->SetText(StarsText(world.Difficulty) + "  " +
                        MessageText("Msg_Battle_10005502", world.SuggestedMinLevel, world.SuggestedMaxLevel));
}

void HomeWorldLobbyUI::UpdateLogic() {
    room.UpdateLogic();
    HomeLobbyBase::UpdateLogic();
}

void HomeWorldLobbyUI::Finish(SceneHome* homeScene) {
    SetHeaderInfoActive(false);
    HomeLobbyBase::Finish(homeScene);
    // While the player is merely away, the avatars and the footer stay as they are for the return.
    // Only a real departure clears the players and brings the footer back.
    if (away != Away::No) return;
    DeleteAllPlayers();
    CommonUI::Instance()->SetFooterActive(true);
}

void HomeWorldLobbyUI::OnBackKey() { ReleaseRoom(); }

// The common way out, for the back key, the release button and the closing of a refusal message.
// It makes no call to the server.
void HomeWorldLobbyUI::ReleaseRoom() {
    CommonUI::Instance()->Header()->SetToShopButton(true);
    sceneHome->ReturnUILevel();
}

engine::SceneObject* HomeWorldLobbyUI::GoButtonObj() const { return goButton->Object(); }

// --- the world in detail

void HomeWorldLobbyUI::OpenWorldDetail() {
    // The missions must be gathered before InitLobby, which is given the list to show.
    MissionSet();
    menuWorld->InitLobby(questId, missionDataList, mapSprites, engine::Bind(this, &HomeWorldLobbyUI::CloseWorldDetail));
    // The same closing routine goes to the menu and to the window around it, so both ways of
    // closing end alike.
    detailWindow.OpenOver(menuRoot, menuWorld->Object(), engine::Bind(this, &HomeWorldLobbyUI::CloseWorldDetail));
    SetMaskActive(true);
}

// Opening the detail is what fills the list. A player who never opened it has read no goals, so
// CheckTimeEndMission has nothing to object to.
void HomeWorldLobbyUI::MissionSet() {
    engine::List<Ostravins::WebApi::Container::DailyMission> missions{};
    ClientDatabase::MyAccount()->GetDailyMissions(missions);
    missionDataList = DailyMissionManager::MakeDailyMissionDataList(questId, missions, *sceneHome->TableContainer());
}

bool HomeWorldLobbyUI::CheckTimeEndMission() const {
    // Server time is in ticks and a mission's end in Unix seconds, so the epoch is taken off and
    // the rest divided down to seconds. The end second itself still counts as running: with an end
    // of 1000, a clock of 1000 passes and 1001 does not. An empty list gives false.
    const std::int64_t now =
        (AppDelegator::Instance()->ServerTime() - engine::TicksAtUnixEpoch) / engine::TicksPerSecond;
    return std::ranges::any_of(missionDataList, [now](const auto& mission) {
        return mission->IsMissionDataExist() && mission->MissionData().tEnd < now;
    });
}

void HomeWorldLobbyUI::CloseWorldDetail() {
    // The mask is lifted in the callback handed to Close and not right after the call, so the
    // timing is left to the window.
    detailWindow.Close(engine::Bind(this, [this] { SetMaskActive(false); }));
}

// --- into the world

void HomeWorldLobbyUI::StartWorldBattle() {
    using Ostravins::WebApi::World::WorldStartResponse;
    // The guide has done its work once the button is pressed, so its focus is let go before a
    // dialog or the battle follows.
    if (UserDataContainer::Instance()->isGuideWorldMode()) CommonUI::Instance()->ButtonFocusGuide()->ReleaseFucusObj();
    // Checked here before anything is sent. The server can refuse for the same reason, and
    // TellRefusal then opens the same dialog.
    if (CheckTimeEndMission()) return OpenChangeDateDialog();
    startCall.Send<WorldStartResponse>(
        this,
        [this](auto received, auto failed) { Ostravins::WebApi::World::Start(questId, roomNumber, received, failed); },
        [this](const WorldStartResponse* answer) {
            // The answer can be null, and then no room is entered. The room number comes from the
            // answer, not from roomNumber, which may have been 0.
            if (answer) Conect(answer->rNum);
        },
        [this] { return TellRefusal(); });
}

// Turns the reasons known here into a dialog and returns true. For any other reason it returns
// false and shows nothing itself.
bool HomeWorldLobbyUI::TellRefusal() {
    const auto is = WebApiError::WasRefusedFor;
    // The comma opens the dialog first and then yields true as the result.
    if (is(WebApiError::Supported::WorldMissionTimeLimit)) return OpenChangeDateDialog(), true;
    const char* text =
        is(WebApiError::Supported::WorldFriendRoomLimit)  ? "Msg_Guild_10033700"
        : is(WebApiError::Supported::WorldFriendRoomNone) ? "Msg_Guild_10033800"
        : is(WebApiError::Supported::NotQuestRelease)
            ? "Msg_Guild_10019400"
            : nullptr;
    if (!text) return false;
    // Closing the message leaves the lobby, since the start can't go ahead from here.
    sceneHome->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10019300"), MessageText(text), MessageText("Msg_Public_10000100"),
        engine::Bind(this, &HomeWorldLobbyUI::ReleaseRoom));
    return true;
}

/// The day's missions have changed meanwhile.
void HomeWorldLobbyUI::OpenChangeDateDialog() {
    // Closing it leads to the main home screen and not one level back.
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Public_10032500"), MessageText("Msg_Public_10032600"), MessageText("Msg_Public_10000100"),
        engine::Bind(this, [this] { sceneHome->ToHomeMain(true); }));
}

void HomeWorldLobbyUI::Conect(std::uint32_t rNum) {
    constexpr std::uint8_t worldMax = 100;
    const std::string server = AppDelegator::Instance()->ConfigInstance()->ServerName();
    // The room number and the unfinished battle's type are noted before entry begins. The running
    // battle's type and quest follow in OnReceivedStartBattle, once the room has been entered.
    BattleDataContainer::WorldRoomNumber = rNum;
    BattleDataContainer::UnfinishBattleType = BattleType::World;
    // The name is put together from server, battle type and number. Of the three callbacks, the
    // first stays with the room entry, the second carries on into the battle and the last leads
    // back to the title.
    room.Enter(
        OstravinsSharedUtil::MakeRoomName(server, BattleType::World, rNum), worldMax,
        engine::Bind(&room, &BattleRoomEntry::BeginNow), engine::Bind(this, &HomeWorldLobbyUI::OnReceivedStartBattle),
        engine::Bind(this, [] { WebApiError::JumpToTitle(); }));
}

void HomeWorldLobbyUI::OnReceivedStartBattle() {
    // These fields are set before ToWorldBattle, so that the scene change finds them ready.
    BattleDataContainer::battleType = BattleType::World;
    BattleDataContainer::QuestId = questId;
    BattleDataContainer::IsIntermediatePlayer = false;
    CommonUI::Instance()->CommonHeader()->SetInfoButtonActive(false);
    sceneHome->ToWorldBattle();
    // The tutorial is told last, after the change of scene has been asked for, and only while a
    // sequence is running.
    if (UserDataContainer::Instance()->IsTutorialSequencing())
        TutorialManager::Instance()->OnLogicEvent(Tavro::NameId("WorldConnectComplete"));
}

// --- its controller

HomeWorldLobbyCtrl::HomeWorldLobbyCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeWorldLobby",
                      .BgState = 3,
                      .HasReturn = false,
                      .Templates = {detailName}}) {}

// Two sets of loads are started: the world pictures directly and the shared lobby assets through
// `loads`, which IsWaiting asks about. OnDelete gives both back.
void HomeWorldLobbyCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    assetLoadManager->LoadAsyncFromAssetBundle(iconBundle, picturesName, engine::IsA<SpriteScriptableObject>);
    loads.Start(*assetLoadManager);
}

void HomeWorldLobbyCtrl::HandOver(HomeWorldLobbyUI& ui) {
    Home()->SetPlayMode(Ostravins::QuestPlayMode::World);
    // The id has to be in place before the screen's Init, where ShowWorld looks up the name and
    // level by it.
    ui.SetId(WorldBattleId(), rNum());
    ui.CreateDetail(
        *Template(detailName), assetLoadManager->GetResource<SpriteScriptableObject>(iconBundle, picturesName));
    LobbyLoads::HandOver(*assetLoadManager, ui);
}

// In guide mode the focus points at the go button. Pressing it lets the focus go, and so does
// OnDeactivating, for a player who leaves another way.
void HomeWorldLobbyCtrl::OnStartMain() {
    if (UserDataContainer::Instance()->isGuideWorldMode())
        CommonUI::Instance()->ButtonFocusGuide()->PointAt(MainUI()->GoButtonObj());
}

void HomeWorldLobbyCtrl::OnDeactivating() {
    if (UserDataContainer::Instance()->isGuideWorldMode()) CommonUI::Instance()->ButtonFocusGuide()->ReleaseFucusObj();
}

void HomeWorldLobbyCtrl::OnInfo() { OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Party); }

void HomeWorldLobbyCtrl::OnComebackFrontLayer() {
    OnSetupHeader();
    CommonUI::Instance()->CommonHeader()->SetOriginalPosition();
}

void HomeWorldLobbyCtrl::OnDelete() {
    // The controller may be deleted before its screen exists, hence the test.
    if (MainUI()) MainUI()->GiveUpSeat();
    assetLoadManager->UnloadAssetBundle(iconBundle, picturesName);
    LobbyLoads::GiveBack(*assetLoadManager);
    HomeScreenCtrl::OnDelete();
}
