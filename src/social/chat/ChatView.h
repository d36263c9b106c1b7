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
    void EraseStamp();
    /// Seconds that it has shown the same.
    PROPERTY(float, Timer, 0)

private:
    static constexpr float tweenDuration = 0.2f;
    PART(engine::Image, ballonImage);
    PART(engine::Image, stampImage, "ballonImage/");
    PART(engine::Image, arrowImage);
    engine::TweenHandle tweener;
    bool isLeaving = false;
};

/// The balloons of a few actors. Each shows stamp after stamp.
class ChatView : public Tavro::CustomBehaviour {
public:
    void Init(std::shared_ptr<const ChatStampTable> stampTable, std::size_t balloonCount);
    void AddActorBalloon(std::uint32_t actorId, engine::SceneObject* parent, ChatBalloon::ArrowPos arrowPos);
    void RemoveActorBalloon(std::uint32_t actorId);
    void Stamp(std::uint32_t actorId, std::uint32_t stampId);
    void UpdateLogic(float delta);

private:
    struct ActorBalloon {
        std::uint32_t actorId = 0;  // 0: free
        engine::Ref<ChatBalloon> balloon;
        std::deque<std::uint32_t> dataQueue;
    };
    ActorBalloon* Find(std::uint32_t actorId);
    void StampNext(ActorBalloon& slot);

    FIELD(float, duration, 3);  // seconds that a stamp shows; another replaces it after half of them
    std::shared_ptr<const ChatStampTable> stamps;
    std::vector<ActorBalloon> balloons;
};
