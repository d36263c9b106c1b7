#include "app/AssetLoadManager.h"
#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/QuestType.h"
#include "home/lobby/HomeQuestLobbyCtrl.h"
#include "home/myroom/HomeMyRoomBackground.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/quest/rooms/HomeQuestSoloLobby.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "home/world/HomeWorldLobbyUI.h"
#include "realtime/RelayManager.h"
#include "ui/CommonUI.h"

using Ostravins::GameSound, Ostravins::QuestPlayMode;

namespace {
constexpr const char *equipmentName = "HomeEquipListItemObj", *runeName = "HomeSkillRuneListItemObj",
                     *chatName = "UI/Home/MyRoomChatUI";
}

HomeMyRoomEquipCtrl::HomeMyRoomEquipCtrl()
    : HomeScreenCtrl({.Place = GroupType::MyRoom,
                      .MainUI = "HomeMyRoomEquip",
                      .BgState = static_cast<std::uint32_t>(HomeUIMyRoomGroup::BgState::ZoomAvatar),
                      .Title = "Msg_MyRoom_10013800",
                      .Templates = {equipmentName, runeName}}) {}

bool HomeMyRoomEquipCtrl::IsRoomJoined() {
    const auto* client = Quon::Sys::RelayManager::Client();
    return client && client->HasPlace();
}

void HomeMyRoomEquipCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    if (playMode == QuestPlayMode::Multi) assetLoadManager->LoadAsyncFromResources(chatName, true);
}

void HomeMyRoomEquipCtrl::HandOver(HomeMyRoomEquip& ui) {
    ui.SetTemplates(Template(equipmentName), Template(runeName));
    ui.SetIsDispType(IsDispType());
    SetupChat();
    if (UserDataContainer::Instance()->IsTutorialSequencing()) CommonUI::Instance()->Header()->SetToShopButton(false);
}

void HomeMyRoomEquipCtrl::SetupChat() {
    auto* place = UIManager->GetCurGroup<HomeUIMyRoomGroup>();
    if (playMode != QuestPlayMode::Multi || !Home()->Room() || !place) return;
    if (const auto chat = Template(chatName)) place->SetChatUI(*chat);
}

void HomeMyRoomEquipCtrl::OnEnterAnimateStart() {
    HomeScreenCtrl::OnEnterAnimateStart();
    // Whoever comes back from another place finds a new room.
    if (auto* room = UIManager->GetBackground<HomeMyRoomBackground>())
        room->SetPlayerAvaterClickCallback(engine::Bind(this, [this] { PlayerClickAction(); }));
    Home()->SetHeaderGradation(true);
}

void HomeMyRoomEquipCtrl::OnEnterAnimateFinish() {
    if (auto* place = UIManager->GetCurGroup<HomeUIMyRoomGroup>()) place->UpdateSimpleStatusParam(true);
}

void HomeMyRoomEquipCtrl::OnExitAnimateFinish() {
    HomeScreenCtrl::OnExitAnimateFinish();
    Home()->SetHeaderGradation(false);
}

void HomeMyRoomEquipCtrl::OnDelete() {
    if (auto* room = UIManager->GetBackground<HomeMyRoomBackground>()) room->SetPlayerAvaterClickCallback(nullptr);
    HomeScreenCtrl::OnDelete();
}

void HomeMyRoomEquipCtrl::OnTutorialEvent(std::uint32_t eventNo) {
    if (eventNo != 0) return;
    SetHeaderReturnEnable(false);
    if (auto* place = UIManager->GetCurGroup<HomeUIMyRoomGroup>()) place->SetStatusButtonEnable(false);
}

void HomeMyRoomEquipCtrl::PlayerClickAction() {
    constexpr std::uint32_t tapped = 1100120;
    if (!mainUI) return;
    MainUI()->MoveUIAction();
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Common)) player->Request(tapped);
}

// --- leaving: what was changed goes to the server first

void HomeMyRoomEquipCtrl::OnBackKey() {
    constexpr float DispChangeDuration = 0.2f;
    if (UserDataContainer::Instance()->IsTutorialSequencing()) return;
    if (!MainUI()->IsDispType()) {
        MainUI()->SetIsDispType(true);
        return MainUI()->SetDisp(DispChangeDuration);
    }
    auto* decks = Home()->DeckManager();
    if (!IsFromLobby())
        return decks->SetDeckApi(engine::Bind(this, [this] { Home()->ReturnUI<HomeMyRoomTopCtrl>(); }), 0);
    MainUI()->OutObjects(nullptr);
    // Of a room that has ended meanwhile the lobby tells.
    const std::uint32_t room = IsRoomJoined() ? Home()->RoomNumber() : 0;
    decks->SetDeckApi(engine::Bind(this, [this] { ReturnToLobby(); }), room);
}

void HomeMyRoomEquipCtrl::ReturnToLobby() {
    const auto mode = std::exchange(playMode, std::nullopt);
    if (mode == QuestPlayMode::World) return Home()->ReturnUI<HomeWorldLobbyCtrl>();
    if (mode != QuestPlayMode::Multi) return Home()->ReturnUI<HomeQuestSoloLobbyCtrl>();
    if (auto* place = UIManager->GetCurGroup<HomeUIMyRoomGroup>(); place && place->IsChatUI()) place->DestroyChatUI();
    Home()->ReturnUI<HomeQuestLobbyCtrl>();
}
