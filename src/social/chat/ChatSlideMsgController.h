#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class FlexiblePane;

/// A text that slides in at the side, is pushed up by those that follow, and fades out.
class ChatSlideMsgObject : public Tavro::CustomBehaviour {
public:
    /// Gives the height by which the older ones must move up.
    float Init(const std::string& text, const std::string& name, int rowCount, std::uint32_t ownMsgId);
    void MoveUp(float height);
    /// False once it has faded out.
    bool UpdateLogic();
    void UpdateMessage(const std::string& text);
    void Hide();
    PROPERTY(std::uint32_t, OwnMsgId, 0)

private:
    static constexpr float UnitMarginSizeH = 8, gap = 3, StartPos1 = 800, OffsetPos = 10, moveTime = 0.3f,
                           fadeTime = 0.5f;
    static constexpr int rowLength = 16;
    std::string InsertBreak(const std::string& text);
    void MoveTo(float height);

    PART(FlexiblePane, BgPanel);
    PART(engine::Text, NameText);
    PART(engine::Text, MessageText);
    engine::TweenHandle moving, fading;
    std::int64_t stateStartTime = 0;
    float destY = 0;
    bool isFading = false;
};

/// What is said, at the side of the screen: one after the other, and a few at a time.
class ChatSlideMsgController : public engine::Referable {
public:
    static constexpr std::size_t ObjectMax = 8;

    void Init(engine::SceneObject* parent);
    void RegisterMessage(const std::string& name, const std::string& message, std::uint16_t relationFlag,
                         std::uint32_t ownMsgId);
    void UpdateLogic();
    void UpdateOwnMessage(std::uint32_t ownMsgId, const std::string& message);
    void ClearList();

private:
    static constexpr std::int64_t MsgInterval = 500, BlankInterval = 1000;  // milliseconds, the first for each row
    static constexpr float MoveUpValue = 40;
    struct MessageData { std::uint32_t OwnMsgId; std::string Name, Message; };
    void ShowNext(std::int64_t now);
    void MoveUpActiveObjects(float height);

    std::vector<engine::Ref<ChatSlideMsgObject>> objectStack, activeObjects;  // free ones, and those that show
    std::deque<MessageData> messageQueue;
    std::int64_t lastPushTime = 0, curInterval = 0;
};
