#include "social/ChatManager.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "framework/AppManager.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "social/chat/ChatLogWindow.h"
#include "social/chat/ChatSlideMsgController.h"
#include "social/chat/ChatUIRoot.h"
#include "social/chat/ChatView.h"
#include "ui/WidgetSound.h"
#include "webapi/Player.h"

REGISTER_COMPONENT(ChatManager)

using Ostravins::ChatTargetType;

namespace {
constexpr std::size_t balloonCount = 4;
}

ChatManager::ChatManager() : chatSlideMsgController(engine::MakeOwn<ChatSlideMsgController>()) {}
ChatManager::~ChatManager() = default;

void ChatManager::Init(SpriteTable stampSprite, SpriteTable, engine::Callback<void(const std::string&)> sendMsg,
                       engine::Callback<void(std::uint32_t)> sendStamp, engine::Callback<void(std::uint32_t)>,
                       engine::Action, bool, bool isWorlddMode, engine::Action stampBtnCallback,
                       engine::Action chatLogBtnCallback) {
    const auto stamps = std::make_shared<const ChatStampTable>(std::move(stampSprite));
    if (!chatUI) chatUI = OstravinsBattleUtil::InstantiateUIObj<ChatUIRoot>("UI/ChatUIRoot", chatUIRoot, true);
    chatUI->Init(
        stamps, isWorlddMode,
        {.SendMessageCallback = std::move(sendMsg),
         .SendStampCallback = std::move(sendStamp),
         .changeTargetType = engine::Bind(this, &ChatManager::SetTargetType),
         .OnAgreeChatTerms = engine::Bind(this, &ChatManager::OnAgreeChatTerms),
         .Stamp = std::move(stampBtnCallback),
         .LogBtnCallback = engine::Bind(this,
                                        [this, chatLogBtnCallback] {
                                            chatLogBtnCallback();
                                            chatLogWindow->Open();
                                        }),
         .CloseLogCallback = engine::Bind(this, [this] { chatLogWindow->Close(); })},
        upObjects);
    if (!chatLogWindow) {
        chatLogWindow =
            OstravinsBattleUtil::InstantiateUIObj<::ChatLogWindow>("UI/ChatLogWindow", chatUI->LogWindowRoot(), true);
        chatLogWindow->Object()->SetActive(false);
    }
    chatLogWindow->Init(this, stamps);
    chatLogWindow->ClearList();
    stampRoot->Init(stamps, balloonCount);
    chatSlideMsgController->Init(slideMsgRoot);
    isChatVisible = true;
    msgDataList.clear();
}

void ChatManager::UpdateLogic() {
    if (!chatUI) return;
    chatUI->UpdateLogic();
    stampRoot->UpdateLogic(Quon::Sys::AppManager::GetLimitedDeltaTime(2));
    chatSlideMsgController->UpdateLogic();
}

void ChatManager::Finish() {
    if (!chatUI) return;
    chatLogWindow->Hide();
    chatLogWindow->ClearList();
    chatSlideMsgController->ClearList();
    chatUI->OnFinish();
}

// --- what was said

void ChatManager::SendMessage(const std::string& name, const std::string& msg, std::uint16_t relationFlag,
                              std::uint32_t ownMsgId) {
    if (chatLogWindow && !chatLogWindow->IsOpen())
        chatSlideMsgController->RegisterMessage(name, msg, relationFlag, ownMsgId);
}

void ChatManager::LetHear() {
    constexpr std::uint32_t wordSound = 1101020;
    Quon::UI::PlayWidgetSound(wordSound);
}

void ChatManager::StampSprite(std::uint32_t actorId, std::uint32_t stampId, bool) {
    stampRoot->Stamp(actorId, stampId);
}
void ChatManager::AddStampRoot(std::uint32_t actorId, engine::SceneObject* parent, ChatBalloon_ArrowPos arrowPos,
                               bool) {
    stampRoot->AddActorBalloon(actorId, parent, arrowPos);
}
void ChatManager::RemoveStampRoot(std::uint32_t actorId) { stampRoot->RemoveActorBalloon(actorId); }

void ChatManager::AddMessageToLog(const MessageDataPtr& data) {
    data->SetId(++chatLogId);
    msgDataList.push_back(data);
    if (msgDataList.size() > MaxLog) msgDataList.erase(msgDataList.begin());
    if (chatLogWindow) chatLogWindow->AddMessage(data);
}

void ChatManager::AddMessageToLogAll(const std::vector<MessageDataPtr>& datas) {
    for (const auto& data : datas) AddMessageToLog(data);
}

void ChatManager::UpdateOwnMessage(ChatTargetType, std::uint32_t id, const std::string& message) {
    for (const auto& data : msgDataList)
        if (data->OwnMessageId == id) {
            data->UpdateMessage(message);
            break;
        }
    chatSlideMsgController->UpdateOwnMessage(id, message);
    if (chatLogWindow) chatLogWindow->UpdateOwnMessage(id, message);
}

// --- the bar

void ChatManager::SetIsParty(bool isParty) {
    if (chatUI) chatUI->SetIsParty(isParty);
}
void ChatManager::ViewInputArea(bool isResult) {
    isChatVisible = true;
    if (chatUI) chatUI->VisibleChat(isResult);
}
void ChatManager::HideInputArea() {
    isChatVisible = false;
    if (chatUI) chatUI->HideChat();
}
void ChatManager::CloseInputArea() {
    if (chatUI) chatUI->CloseTween(nullptr);
}
bool ChatManager::IsOpenSomething() const { return chatUI && (chatLogWindow->IsOpen() || chatUI->IsOpenList()); }
void ChatManager::CloseSomething() {
    if (!chatUI) return;
    if (chatLogWindow->IsOpen()) chatLogWindow->Close();
    else chatUI->CloseTween(nullptr);
}
void ChatManager::SetUIRootParent(engine::SceneObject* parent) {
    if (!chatUI) return;
    chatUI->Object()->SetParent(parent, false);
    chatUI->Object()->SetLocalPosition({0, 0, 0});
}
void ChatManager::SetUIRootActive(bool isActive) {
    if (chatUI) chatUI->Object()->SetActive(isActive);
}
::ChatLogWindow* ChatManager::ChatLogWindow() const { return chatLogWindow; }

void ChatManager::OnAgreeChatTerms() {
    using namespace Ostravins;
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    ServerCall::AskAndStore<WebApi::Player::PlayerSetReadResponse>([](auto received, auto failed) {
        WebApi::Player::SetRead(OstravinsSystemUtil::ChatTermsEventStoryId, received, failed);
    });
}
