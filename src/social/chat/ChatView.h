#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "social/ChatBalloon.h"
#include "social/chat/ChatStampTable.h"

/// What somebody says, beside him.
class ChatBalloon : public Tavro::CustomBehaviour {
public:
    using ArrowPos = ChatBalloon_ArrowPos;

    void SetArrowPos(ArrowPos position);
    void Stamp(const ChatStampTable::Picture& picture);
    /// Long texts are cut.
    void Message(const std::string& text, std::uint32_t ownMsgId);
    void UpdateMessage(const std::string& text);
    void EraseStamp();
    /// Seconds that it has shown the same.
    PROPERTY(float, Timer, 0)
    /// Of a text that the player himself said; else 0.
    PROPERTY(std::uint32_t, OwnMsgId, 0)

private:
    static constexpr float tweenDuration = 0.2f;
    void Show(engine::Vec2 size);
    void SetPivot(engine::Vec2 arrow);
    void ScaleTween(float scale, engine::Action callback);

    PART(engine::Image, ballonImage);
    PART(engine::Image, stampImage, "ballonImage/");
    PART(engine::Text, messageText, "ballonImage/");
    PART(engine::Image, arrowImage);
    engine::TweenHandle tweener;
    bool isLeaving = false;
};

/// The balloons of a few actors. Each shows one thing after the other.
class ChatView : public Tavro::CustomBehaviour {
public:
    void Init(std::shared_ptr<const ChatStampTable> stampTable, std::size_t balloonCount);
    void AddActorBalloon(std::uint32_t actorId, engine::SceneObject* parent, ChatBalloon::ArrowPos arrowPos);
    void RemoveActorBalloon(std::uint32_t actorId);
    void Stamp(std::uint32_t actorId, std::uint32_t stampId) { Queue(actorId, {.stampId = stampId}); }
    void Message(std::uint32_t actorId, const std::string& text, std::uint32_t ownMsgId) {
        Queue(actorId, {.message = text, .ownMsgId = ownMsgId});
    }
    /// Of a text that shows or waits.
    void UpdateOwnMessage(std::uint32_t ownMsgId, const std::string& text);
    void UpdateLogic(float delta);

private:
    struct ChatData {
        std::uint32_t stampId = 0;  // 0: a text
        std::string message;
        std::uint32_t ownMsgId = 0;
    };
    struct ActorBalloon {
        std::uint32_t actorId = 0;  // 0: free
        engine::Ref<ChatBalloon> balloon;
        std::deque<ChatData> dataQueue;
    };
    ChatBalloon* CreateBalloon();
    ActorBalloon* Find(std::uint32_t actorId);
    void Queue(std::uint32_t actorId, ChatData data);
    void StampNext(ActorBalloon& slot);

    FIELD(float, duration, 3);  // seconds that each shows; another replaces it after half of them
    std::shared_ptr<const ChatStampTable> stamps;
    std::vector<ActorBalloon> balloons;
};
