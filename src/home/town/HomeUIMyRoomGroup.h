#pragma once

#include <cstdint>

#include "engine/Callback.h"
#include "home/town/TownPlace.h"

class HomeMyRoomSimpleStatus;
class MyRoomChatManager;
class UserStatusDetailDialog;
struct PlayerAvatarData;
namespace engine {
class Template;
}

/// The player's own room, with the panel of what he is worth, and the chat of the lobby that he came from.
class HomeUIMyRoomGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomTop, ZoomAvatar, ZoomMixer };
    enum class UIMoveType : int { Normal, Chat };

    HomeUIMyRoomGroup();
    ~HomeUIMyRoomGroup() override;

    MyRoomChatManager* ChatUI() const { return chatUI; }
    bool IsChatUI() const { return chatUI != nullptr; }
    void SetChatUI(const engine::Template& prefab);
    bool GetChatUIActive() const;
    void SetChatUIActive(bool isActive);
    void DestroyChatUI();

    void SetSimpleStatusUI(bool isActive);
    void UpdateSimpleStatusParam(bool animate);
    void DialogOpen();
    void SetStatusButtonEnable(bool enable);
    void DestroyInstance();
    /// The player as he stands in the room, who is dressed anew.
    void ShowAvatar(const PlayerAvatarData& avatar, engine::Action callback);

    void OnLoadStart() override;
    void OnLoadFinish() override;
    void OnMain() override;
    void OnStartBgState(std::uint32_t state) override;
    void OnExitConnectStart() override;
    bool OnExitConnecting() override { return isWaitApiResponse; }
    void OnFinalize() override;

private:
    engine::Ref<HomeMyRoomSimpleStatus> statusUI;
    engine::Ref<UserStatusDetailDialog> dialogUI;
    engine::Ref<MyRoomChatManager> chatUI;
    bool isWaitApiResponse = false;
};
