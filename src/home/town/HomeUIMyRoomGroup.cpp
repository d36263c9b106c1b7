/*
 * Runs the player's own room as a place of the town: his avatar in the background, a status panel,
 * a status dialog and, once SetChatUI is called, a chat. OnLoadStart requests the panel's prefab,
 * OnLoadFinish builds the panel hidden and ties its button to DialogOpen, and SetSimpleStatusUI
 * shows it later. Panel, dialog and chat are each held in a reference that is null while the
 * object doesn't exist, and the other methods test for that. On the way out the deck is sent, with
 * isWaitApiResponse set until the answer; OnFinalize then destroys the interface and unloads the
 * prefab.
 */
#include "home/town/HomeUIMyRoomGroup.h"

#include "app/AssetLoadManager.h"
#include "app/UserDataContainer.h"
#include "battle/players/AvatarPicture.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/hall/HomeActorPoint.h"
#include "home/myroom/HomeMyRoomBackground.h"
#include "home/myroom/HomeMyRoomSimpleStatus.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "social/chat/MyRoomChatManager.h"
#include "social/profile/UserStatusDetailDialog.h"
#include "ui/CommonUI.h"

namespace {
constexpr const char* statusName = "UI/Home/HomeMyRoomSimpleStatus";
}

HomeUIMyRoomGroup::HomeUIMyRoomGroup() : TownPlace({"5010600", Tavro::NameId("Msg_System_10011000")}) {}
HomeUIMyRoomGroup::~HomeUIMyRoomGroup() = default;

// --- the chat of the lobby that the player came from

void HomeUIMyRoomGroup::SetChatUI(const engine::Template& prefab) {
    // A second call keeps the chat that exists and ignores the prefab, but still runs Setup again.
    if (!chatUI) chatUI = prefab.Make<MyRoomChatManager>(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Back));
    chatUI->Setup(uiManager->GetSceneHome());
}

bool HomeUIMyRoomGroup::GetChatUIActive() const { return chatUI && chatUI->Object()->IsActiveSelf(); }
void HomeUIMyRoomGroup::SetChatUIActive(bool isActive) {
    if (chatUI) chatUI->Object()->SetActive(isActive);
}

void HomeUIMyRoomGroup::DestroyChatUI() {
    if (!chatUI) return;
    chatUI->Finish();
    engine::Destroy(chatUI->Object());
    // From here IsChatUI is false, and the next SetChatUI builds a new chat.
    chatUI = nullptr;
}

// --- what the player is worth

void HomeUIMyRoomGroup::SetSimpleStatusUI(bool isActive) {
    if (!statusUI) return;
    statusUI->Object()->SetActive(isActive);
    // The position depends on whether a chat exists, not on whether it is active. It is chosen
    // just here, so a chat made or destroyed while the panel is up doesn't move it until this is
    // called with true again.
    if (isActive) statusUI->UIMove(static_cast<int>(IsChatUI() ? UIMoveType::Chat : UIMoveType::Normal));
}
void HomeUIMyRoomGroup::UpdateSimpleStatusParam(bool animate) {
    if (statusUI) statusUI->UpdateParam(animate);
}
void HomeUIMyRoomGroup::SetStatusButtonEnable(bool enable) {
    if (statusUI) statusUI->SetButtonEnable(enable);
}
void HomeUIMyRoomGroup::DialogOpen() {
    // Built on first use and kept, so Init runs once for each instance, while SetStatusDialog runs
    // at every opening.
    if (!dialogUI) {
        dialogUI = engine::Resources::Load<engine::Template>("UI/Home/UserStatusDetailDialog")
                       ->Make<UserStatusDetailDialog>(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Front));
        dialogUI->Init(uiManager->GetSceneHome());
    }
    dialogUI->SetStatusDialog();
    dialogUI->StatusOpen();
}

void HomeUIMyRoomGroup::DestroyInstance() {
    DestroyChatUI();
    if (dialogUI) engine::Destroy(dialogUI->Object());
    dialogUI = nullptr;
    // The panel has to stay last because of this return: anything put below it would be skipped
    // when there is no panel. Since each reference is cleared after its object goes, a second call
    // finds nothing left to do.
    if (!statusUI) return;
    statusUI->Finish();
    engine::Destroy(statusUI->Object());
    statusUI = nullptr;
}

// --- the place

void HomeUIMyRoomGroup::OnLoadStart() {
    TownPlace::OnLoadStart();
    assetLoadManager->LoadAsyncFromResources(statusName, true);
}

void HomeUIMyRoomGroup::ShowAvatar(const PlayerAvatarData& avatar, engine::Action callback) {
    auto* room = uiManager->GetBackground<HomeMyRoomBackground>();
    if (!room) return;
    // Beside his name he would wear the old hat until he has left.
    const engine::SceneObject* header = CommonUI::Instance()->Header()->PlayerRoot();
    // The header or the face in it may be missing; then just the avatar in the room changes.
    if (auto* face = header ? header->GetInChildren<AvatarFace>(true) : nullptr) face->Show(avatar);
    room->SetPlayerAvatar(avatar, engine::Bind(room, [room, callback = std::move(callback)] {
                              // The actor is looked up when the callback runs, not captured
                              // beforehand, so the layer goes to whoever stands at the spot by
                              // then.
                              const HomeActorPoint* spot = room->Player();
                              // The room's lights only fall on what stands in that layer.
                              if (spot && spot->ActorObject())
                                  Ostravins::OstravinsSystemUtil::SetLayer(spot->ActorObject(), "Water", true);
                              callback();
                          }));
    uiManager->GetSceneHome()->SetModelLight(true, true);
}

void HomeUIMyRoomGroup::OnLoadFinish() {
    SceneHome* home = uiManager->GetSceneHome();
    ShowAvatar(home->CreateMyAvatarData(), nullptr);
    // The avatar is shown at every load, but a panel that is still there is kept as it is.
    if (statusUI) return;
    statusUI = assetLoadManager->GetResource(statusName)
                   ->Make<HomeMyRoomSimpleStatus>(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Back));
    statusUI->Init(home);
    statusUI->SetStatusButtonCallBack(engine::Bind(this, &HomeUIMyRoomGroup::DialogOpen));
    statusUI->SetShowTapAdvice(!UserDataContainer::Instance()->IsTutorialSequencing());
    statusUI->Object()->SetAsFirstSibling();
    // Starts hidden, because SetSimpleStatusUI(true) both shows it and gives it its position.
    statusUI->Object()->SetActive(false);
}

void HomeUIMyRoomGroup::OnMain() {
    if (GetChatUIActive()) chatUI->UpdateLogic();
}

void HomeUIMyRoomGroup::OnStartBgState(std::uint32_t state) {
    auto* room = uiManager->GetBackground<HomeMyRoomBackground>();
    // Without a room background even Idle does nothing. Idle is the one state left to the base
    // class; the zooms go straight to the room, and a number outside the enum has no effect.
    if (!room) return;
    switch (static_cast<BgState>(state)) {
        case BgState::Idle: return TownPlace::OnStartBgState(state);
        case BgState::ZoomTop: return room->ZoomTop();
        case BgState::ZoomAvatar: return room->ZoomPlayer();
        case BgState::ZoomMixer: return room->ZoomMixing();
    }
}

void HomeUIMyRoomGroup::OnExitConnectStart() {
    // Set before the request is made: if the callback ran within SetDeckApi, setting it afterwards
    // would leave it true and OnExitConnecting would report waiting for ever.
    isWaitApiResponse = true;
    Ostravins::DeckManager* decks = uiManager->GetSceneHome()->DeckManager();
    decks->SetDeckApi(engine::Bind(this,
                                   [this, decks] {
                                       // Cleared first, so that the exit can go on whatever
                                       // becomes of the edits.
                                       isWaitApiResponse = false;
                                       // Refused here as well, it would be refused for ever.
                                       if (decks->HasEdits())
                                           decks->Set(decks->Job().jID, *uiManager->GetSceneHome()->TableContainer());
                                   }),
                      0);
}

void HomeUIMyRoomGroup::OnFinalize() {
    // The panel was made from the prefab at statusName, so it goes before that resource is
    // unloaded.
    DestroyInstance();
    assetLoadManager->UnloadResources(statusName, true);
    TownPlace::OnFinalize();
}
