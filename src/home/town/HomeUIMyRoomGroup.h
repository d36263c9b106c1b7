#pragma once

#include <memory>
#include <string>
#include <vector>

#include "home/town/TownPlace.h"

class HomeMyRoomSimpleStatus;
class MyRoomChatManager;
class SpriteScriptableObject;
class UserStatusDetailDialog;
struct ChatManager_MessageData;
namespace engine {
class Template;
}

/// The player's own room, with the panel of what he is worth, and the chat of the lobby that he came from.
class HomeUIMyRoomGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomTop, ZoomAvatar, ZoomMixer };
    enum class UIMoveType : int { Normal, Chat };
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    HomeUIMyRoomGroup();
    ~HomeUIMyRoomGroup() override;

    MyRoomChatManager* ChatUI() const { return chatUI; }
    bool IsChatUI() const { return chatUI != nullptr; }
    void SetChatUI(const engine::Template& prefab, const std::string& roomName, std::uint32_t roomNumber,
                   std::uint32_t chatNumber, const std::vector<std::shared_ptr<ChatManager_MessageData>>& messageLog,
                   const SpriteTable& stampSprites, const SpriteTable& jobIconSprites);
    bool GetChatUIActive() const;
    void SetChatUIActive(bool isActive);
    void DestroyChatUI();

    void SetSimpleStatusUI(bool isActive);
    void UpdateSimpleStatusParam(bool animate);
    void DialogOpen();
    bool IsOpenDialog() const;
    void OnBackKeyForDialog();
    void SetStatusButtonEnable(bool enable);
    void DestroyInstance();

    void OnLoadStart() override;
    void OnLoadFinish() override;
    void OnMain() override;
    void OnExitConnectStart() override;
    bool OnExitConnecting() override { return isWaitApiResponse; }
    void OnFinalize() override;

private:
    engine::Ref<HomeMyRoomSimpleStatus> statusUI;
    engine::Ref<UserStatusDetailDialog> dialogUI;
    engine::Ref<MyRoomChatManager> chatUI;
    bool isWaitApiResponse = false;
};
