#include "home/quest/rooms/HomeQuestSoloLobby.h"

#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Assets.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestType.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "realtime/HomeQuestRelay.h"
#include "social/party/LobbyRoom.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestSoloLobby", HomeQuestSoloLobby)

using Ostravins::OstravinsSystemUtil;
using Ostravins::Database::ClientDatabase;

namespace {
constexpr const char *detailName = "HomeQuestDetail", *rewardName = "HomeQuestRewardItem",
                     *itemSetName = "UI/Item/ItemSetIcon";
}  // namespace

// --- the screen

void HomeQuestSoloLobby::Init(SceneHome* homeScene) {
    isDisconnected = hasBegun = false;
    QuestLobbyBase::Init(homeScene);
    SetUpButton(goButton, "Msg_Guild_10014900", engine::Bind(this, &HomeQuestSoloLobby::StartQuestBattle));
    SetUpButton(releaseButton, "Msg_Public_10002500", engine::Bind(this, [this] { ReturnUI(false); }));
    OstravinsSystemUtil::SetButtonEnabled(*recruitButton, false);
    SetFoodIcon(*playerFloatings.front(), activeFoodId);
    if (std::exchange(away, Away::No) != Away::No) {
        if (activeFoodId != 0) CheckRegistFoodActAppointment(OstravinsSystemUtil::GetUserId());
        if (!IsSeated(0)) seated = 0;  // he went before the server had told of him
        return UpdatePlayers();
    }
    seated = 0;
    OnMyselfChanged();
    SetUpDetail();
    EnterRoom();
}

void HomeQuestSoloLobby::OnMyselfChanged() {
    const auto* account = ClientDatabase::MyAccount();
    Ostravins::WebApi::Container::UserMain user;
    Ostravins::WebApi::Container::Job job;
    if (!account->GetUserMain(user)) return;
    account->GetFittingJob(user.jID, job);
    playerFloatings.front()->SetMyPlayer(user, job);
}

void HomeQuestSoloLobby::UpdateLogic() {
    QuestLobbyBase::UpdateLogic();
    WaitRelayForToQuest();
}

void HomeQuestSoloLobby::OnBackKey() { ReturnUI(false); }

void HomeQuestSoloLobby::Finish(SceneHome* homeScene) {
    QuestLobbyBase::Finish(homeScene);
    if (away != Away::No) return;
    DeleteAllPlayers();
    LeaveRelay();
    sceneHome->SetRoom(nullptr);
    CommonUI::Instance()->SetFooterActive(true);
}

// --- the room

void HomeQuestSoloLobby::EnterRoom() {
    realtime = engine::MakeOwn<HomeQuestRelay>();
    realtime->Setup();
    realtime->RoomUpdateAction = engine::Bind(this, &HomeQuestSoloLobby::UpdatePlayers);
    realtime->SetHostAction = engine::Bind(this, [this] { SendStatus(ReadyType::Done); });
    realtime->ToGameAction = engine::Bind(this, &HomeQuestSoloLobby::ToGame);
    StartRoutine(Connect(false));
    isEntered = true;
}

void HomeQuestSoloLobby::UpdatePlayers() {
    const Socket* socket = Joined();
    if (!socket || socket->LocalRoom()->Players.empty()) return;
    const auto viewerId =
        static_cast<std::uint32_t>(Ostravins::Relay::ViewerIdOf(*socket->LocalRoom()->Players.begin()->second));
    if (viewerId == 0 || (viewerId == seated && !isCreateAvator) || room->IsAskingMembers()) return;
    seated = viewerId;
    CreateAvator();
}

void HomeQuestSoloLobby::CreateAvator() {
    room->AskMembers(engine::Bind(this, [this](const Members* answer, const LobbyRoom::Players&) {
        if (answer) ShowMembers(*answer);
        isCreateAvator = false;
    }));
}

void HomeQuestSoloLobby::ShowMembers(const Members& answer) {
    for (const UserData& user : answer.roommembers) {
        if (user.uID != seated) continue;
        PlayerAvatarData looks = AvatarFactory::CreateAvatarData(user, *sceneHome->TableContainer());
        looks.ClearWeaponData();
        CreatePlayer(0, looks, true);
        HomeQuestLobbyPlayerFloating& plate = *playerFloatings.front();
        plate.SetPlayer(user, OstravinsSystemUtil::FindUserIdJobDatas(user.uID, answer.uJobs),
                        OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, answer.uMedals));
    }
}

void HomeQuestSoloLobby::StartQuestBattle() {
    toQuestScene = InputMask::Lock(InputMask::LockType::ConnectingImage);
    WaitRelayForToQuest();
}

void HomeQuestSoloLobby::WaitRelayForToQuest() {
    if (!toQuestScene.IsHeld() || !Joined()) return;
    toQuestScene.Release();
    sceneHome->OnPusehdToQuestButton();
}

void HomeQuestSoloLobby::ReturnUI(bool) {
    toQuestScene.Release();
    LeaveRoom(engine::Bind(this, [this] {
        CloseAbove(engine::Bind(this, [this] {
            OutObjects(engine::Bind(this, [this] {
                CommonUI::Instance()->Header()->SetToShopButton(true);
                ReturnToQuests();
            }));
        }));
    }));
}

// --- its controller

HomeQuestSoloLobbyCtrl::HomeQuestSoloLobbyCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeQuestSoloLobby",
                      .BgState = 3,
                      .HasReturn = false,
                      .Templates = {detailName, rewardName, itemSetName}}) {}

void HomeQuestSoloLobbyCtrl::SetQuest(const QuestLobbyBase::Quest& questData, const std::string& name,
                                      std::uint32_t number) {
    quest = questData;
    room = engine::MakeOwn<LobbyRoom>(name, number);
}

void HomeQuestSoloLobbyCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    loads.Start(*assetLoadManager);
}

void HomeQuestSoloLobbyCtrl::HandOver(HomeQuestSoloLobby& ui) {
    Home()->SetPlayMode(Ostravins::QuestPlayMode::Solo);
    ui.SetIconPrefab(Template(itemSetName));
    Home()->SetRoom(std::move(room));
    ui.SetQuest(quest, Home()->Room());
    ui.CreateDetail(*Template(detailName), Template(rewardName));
    LobbyLoads::HandOver(*assetLoadManager, ui);
}

void HomeQuestSoloLobbyCtrl::OnDelete() {
    LobbyLoads::GiveBack(*assetLoadManager);
    HomeScreenCtrl::OnDelete();
}
