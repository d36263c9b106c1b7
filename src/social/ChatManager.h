#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/CustomBehaviour.h"
#include "social/ChatMessageData.h"

class ChatLogWindow;
class ChatSlideMsgController;
class ChatUIRoot;
class ChatView;
class SpriteScriptableObject;
enum class ChatBalloon_ArrowPos : int;

/// The chat of a battle, a lobby or the room. It sends nothing itself: its owner does, and feeds it with what arrives.
class ChatManager : public Tavro::CustomBehaviour {
public:
    using MessageData = ChatManager_MessageData;
    using MessageDataPtr = std::shared_ptr<MessageData>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    static constexpr std::size_t MaxLog = 300;
    /// What makes room for the chat's bar, and maybe for its stamps as well.
    struct UpDownObject {
        engine::Ref<engine::SceneObject> obj;
        bool tweenUp = false;
    };

    ChatManager();
    ~ChatManager() override;
    /// Before Init.
    void SetUpObjects(std::vector<UpDownObject> objects) { upObjects = std::move(objects); }

    void Init(SpriteTable stampSprite, SpriteTable jobSprite, engine::Callback<void(const std::string&)> sendMsg,
              engine::Callback<void(std::uint32_t)> sendStamp, engine::Callback<void(std::uint32_t)> profileCallback,
              engine::Action settingBtnCallback, bool settingBtbVisble, bool isWorlddMode,
              engine::Action stampBtnCallback, engine::Action chatLogBtnCallback);
    void UpdateLogic();
    void Finish();

    /// Shows it at the side of the screen; it sends nothing.
    void SendMessage(const std::string& name, const std::string& msg, std::uint16_t relationFlag,
                     std::uint32_t ownMessageId);
    /// Somebody else has said something.
    static void LetHear();
    void StampSprite(std::uint32_t actorId, std::uint32_t stampId, bool isMine);
    void AddStampRoot(std::uint32_t actorId, engine::SceneObject* parent, ChatBalloon_ArrowPos arrowPos,
                      bool isControlPlayer);
    void RemoveStampRoot(std::uint32_t actorId);

    void AddMessageToLog(const MessageDataPtr& data);
    void AddMessageToLogAll(const std::vector<MessageDataPtr>& datas);
    std::vector<MessageDataPtr> GetMsgLog() const { return msgDataList; }
    const std::vector<MessageDataPtr>& MsgDataList() const { return msgDataList; }
    std::uint32_t GetNewOwnMessageId() { return ++ownMessageId; }
    void UpdateOwnMessage(Ostravins::ChatTargetType targetType, std::uint32_t ownMessageId, const std::string& message);
    PROPERTY(Ostravins::ChatTargetType, TargetType, {})
    void SetIsParty(bool isParty);

    void ViewInputArea(bool isResult);
    void HideInputArea();
    void CloseInputArea();
    bool IsChatVisible() const { return isChatVisible; }
    bool IsOpenSomething() const;
    void CloseSomething();
    void SetUIRootParent(engine::SceneObject* parent);
    void SetUIRootActive(bool isActive);
    void OnAgreeChatTerms();
    ::ChatLogWindow* ChatLogWindow() const;

private:
    PART(ChatView, stampRoot);
    PART(engine::SceneObject, slideMsgRoot);
    PART(engine::SceneObject, chatUIRoot);
    engine::Ref<ChatUIRoot> chatUI;
    engine::Ref<::ChatLogWindow> chatLogWindow;
    engine::Own<ChatSlideMsgController> chatSlideMsgController;
    std::vector<UpDownObject> upObjects;
    std::vector<MessageDataPtr> msgDataList;
    std::uint32_t chatLogId = 0, ownMessageId = 0;
    bool isChatVisible = false;
};
