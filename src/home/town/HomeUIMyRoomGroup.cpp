#include "home/town/HomeUIMyRoomGroup.h"

#include "engine/Unbuilt.h"
#include "framework/CRC32.h"
#include "gameplay_common/DeckManager.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"

HomeUIMyRoomGroup::HomeUIMyRoomGroup() : TownPlace({"5010600", Tavro::NameId("Msg_System_10011000")}) {}
HomeUIMyRoomGroup::~HomeUIMyRoomGroup() = default;

void HomeUIMyRoomGroup::SetChatUI(const engine::Template&, const std::string&, std::uint32_t, std::uint32_t,
                                  const std::vector<std::shared_ptr<ChatManager_MessageData>>&, const SpriteTable&,
                                  const SpriteTable&) {
    engine::Unbuilt();
}
bool HomeUIMyRoomGroup::GetChatUIActive() const { return false; }
void HomeUIMyRoomGroup::SetChatUIActive(bool) { engine::Unbuilt(); }
void HomeUIMyRoomGroup::DestroyChatUI() { engine::Unbuilt(); }
void HomeUIMyRoomGroup::SetSimpleStatusUI(bool) { engine::Unbuilt(); }
void HomeUIMyRoomGroup::UpdateSimpleStatusParam(bool) { engine::Unbuilt(); }
void HomeUIMyRoomGroup::DialogOpen() { engine::Unbuilt(); }
bool HomeUIMyRoomGroup::IsOpenDialog() const { return false; }
void HomeUIMyRoomGroup::OnBackKeyForDialog() { engine::Unbuilt(); }
void HomeUIMyRoomGroup::SetStatusButtonEnable(bool) { engine::Unbuilt(); }
void HomeUIMyRoomGroup::DestroyInstance() {}

void HomeUIMyRoomGroup::OnLoadStart() { TownPlace::OnLoadStart(); }
void HomeUIMyRoomGroup::OnLoadFinish() { uiManager->GetSceneHome()->SetModelLight(true, true); }
void HomeUIMyRoomGroup::OnMain() {}

void HomeUIMyRoomGroup::OnExitConnectStart() {
    isWaitApiResponse = true;
    uiManager->GetSceneHome()->DeckManager()->SetDeckApi(engine::Bind(this, [this] { isWaitApiResponse = false; }), 0);
}

void HomeUIMyRoomGroup::OnFinalize() {
    DestroyInstance();
    TownPlace::OnFinalize();
}
