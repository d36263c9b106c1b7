#include "social/chat/ChatSlideMsgController.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlexiblePane.h"

REGISTER_TEMPLATE("UI/ChatSlideMsgObject", ChatSlideMsgObject)

namespace {
constexpr std::int64_t lifeTime = 6 * engine::TicksPerSecond, millisecond = engine::TicksPerSecond / 1000;
std::int64_t Now() { return AppDelegator::Instance()->ServerTime(); }
}  // namespace

// --- one text

float ChatSlideMsgObject::Init(const std::string& text, const std::string& name, int rowCount, std::uint32_t ownMsgId) {
    SetOwnMsgId(ownMsgId);
    stateStartTime = Now();
    isFading = false;
    engine::Stop(fading);
    BgPanel->GetPaneImage()->SetAlpha(1);
    NameText->SetAlpha(1);
    MessageText->SetAlpha(1);
    MessageText->SetText(InsertBreak(text));
    NameText->SetText(name);
    const float height = NameText->PreferredHeight() + MessageText->PreferredHeight() + 2 * UnitMarginSizeH;
    engine::SceneObject* rows = MessageText->Object();
    rows->SetSize({rows->Size().x, MessageText->PreferredHeight()});
    Object()->SetSize({Object()->Size().x, height});
    BgPanel->SetPaneSize({BgPanel->GetPaneImage()->Object()->Size().x, height});
    destY = OffsetPos * static_cast<float>(rowCount);
    Object()->SetLocalPosition({StartPos1, destY, 0});
    Object()->SetActive(true);
    MoveTo(destY);
    return height + gap;
}

void ChatSlideMsgObject::MoveTo(float height) {
    engine::Stop(moving);
    moving = engine::Play(engine::Move(Object(), {0, height, 0}, moveTime));
}

void ChatSlideMsgObject::MoveUp(float height) { MoveTo(destY += height); }

bool ChatSlideMsgObject::UpdateLogic() {
    if (!isFading && Now() >= stateStartTime + lifeTime) {
        isFading = true;
        stateStartTime = Now();
        fading = engine::Play(engine::Sequence()
                                  .Append(engine::Fade(BgPanel->GetPaneImage(), 0, fadeTime))
                                  .Join(engine::Fade(MessageText.Get(), 0, fadeTime))
                                  .Join(engine::Fade(NameText.Get(), 0, fadeTime)));
    }
    return !isFading || Now() < stateStartTime + static_cast<std::int64_t>(fadeTime * engine::TicksPerSecond);
}

void ChatSlideMsgObject::Hide() {
    engine::Stop(moving);
    Object()->SetActive(false);
}

void ChatSlideMsgObject::UpdateMessage(const std::string& text) { MessageText->SetText(InsertBreak(text)); }

/// Rows of so many wide characters, or twice as many letters, which break between words.
std::string ChatSlideMsgObject::InsertBreak(const std::string& text) {
    MessageText->SetText(text);
    std::string broken;
    for (const std::string& row : MessageText->Lines(static_cast<float>(rowLength * MessageText->fontSize)))
        broken += (broken.empty() ? "" : "\n") + row;
    return broken;
}

// --- all of them

void ChatSlideMsgController::Init(engine::SceneObject* parent) {
    while (objectStack.size() + activeObjects.size() < ObjectMax) {
        auto* object = OstravinsBattleUtil::InstantiateObj<ChatSlideMsgObject>("UI/ChatSlideMsgObject", parent, false);
        if (!object) return;
        objectStack.push_back(object);
    }
}

void ChatSlideMsgController::RegisterMessage(const std::string& name, const std::string& message,
                                             std::uint16_t relationFlag, std::uint32_t ownMsgId) {
    const std::string shownName =
        MessageText("Msg_Public_10026200", GameMessageUtil::GetReplaceRichTextString(name, ""));
    messageQueue.push_back({ownMsgId, OstravinsBattleUtil::GetUserNameByRelation(shownName, relationFlag),
                            GameMessageUtil::GetReplaceRichTextString(message, "")});
}

void ChatSlideMsgController::UpdateLogic() {
    const std::int64_t now = Now();
    if (!objectStack.empty() && !messageQueue.empty() && now >= lastPushTime + curInterval * millisecond) ShowNext(now);
    std::erase_if(activeObjects, [this](const auto& object) {
        if (object->UpdateLogic()) return false;
        object->Hide();
        objectStack.push_back(object);
        return true;
    });
}

void ChatSlideMsgController::ShowNext(std::int64_t now) {
    const MessageData data = std::move(messageQueue.front());
    messageQueue.pop_front();
    lastPushTime = now;
    if (data.Message.empty()) {
        curInterval = BlankInterval;
        return MoveUpActiveObjects(MoveUpValue);
    }
    const auto rowCount = std::ranges::count(data.Message, '\n') + 1;
    const engine::Ref<ChatSlideMsgObject> object = objectStack.back();
    objectStack.pop_back();
    curInterval = MsgInterval * rowCount;
    MoveUpActiveObjects(object->Init(data.Message, data.Name, static_cast<int>(rowCount), data.OwnMsgId));
    activeObjects.push_back(object);
}

void ChatSlideMsgController::MoveUpActiveObjects(float height) {
    for (const auto& object : activeObjects) object->MoveUp(height);
}

void ChatSlideMsgController::UpdateOwnMessage(std::uint32_t ownMsgId, const std::string& message) {
    for (const auto& object : activeObjects)
        if (ownMsgId != 0 && object->OwnMsgId() == ownMsgId) return object->UpdateMessage(message);
}

void ChatSlideMsgController::ClearList() {
    messageQueue.clear();
    for (const auto& object : activeObjects) object->Hide();
    objectStack.insert(objectStack.end(), activeObjects.begin(), activeObjects.end());
    activeObjects.clear();
}
