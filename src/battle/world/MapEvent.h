/*
 * Gives things that react to a player's touch a common base, and builds the recovery place and the
 * exit on it. Both name their event type in the constructor and switch their trigger through
 * SetTouchable. An exit carries its destination in its fields, while the base point is given its
 * route through SetLinkRoute.
 */
#pragma once

#include "engine/Physics.h"
#include "framework/CustomBehaviour.h"

class GatewayLinePoint;
namespace engine {
class PictureArea;
}

/// Something of a map that happens to players who walk into it. Its object has a trigger collider.
class MapEvent : public Tavro::CustomBehaviour {
public:
    enum class EventType : int { AreaChange, BasePointRecover, Inviolability, Picking, TreasureBox };
    EventType Type() const { return eventType; }

protected:
    // Does nothing if the object has no collider.
    void SetTouchable(bool isTouchable);
    // Starts as an exit's type, so any other kind has to set its own, as BasePoint does.
    FIELD(EventType, eventType, EventType::AreaChange);
};

/// Where players recover.
class BasePoint : public MapEvent {
public:
    static constexpr std::uint32_t BaseEffectId = 95;

    BasePoint() { eventType = EventType::BasePointRecover; }
    void OnGround(engine::PictureArea& area);
    void Enable() { SetTouchable(true); }
    void Disalbe() { SetTouchable(false); }
    engine::Collider* GetCollision() const { return hitCollider; }
    // Both ids are 0 until a route is set.
    void SetLinkRoute(std::uint8_t targetAreaId, std::uint8_t targetPointId) {
        SetToAreaId(targetAreaId), SetToPointId(targetPointId);
    }
    void PlayBaseEffect();
    void StopBaseEffect();
    PROPERTY(std::uint8_t, ToAreaId, 0)
    PROPERTY(std::uint8_t, ToPointId, 0)

private:
    PART(engine::Collider, hitCollider, ".");
    // 0 while nothing plays; otherwise what StopBaseEffect needs to end it.
    std::uint32_t effectHandle = 0;
};

/// An exit to another area.
class AreaChangePoint : public MapEvent {
public:
    AreaChangePoint() { eventType = EventType::AreaChange; }
    void Enable() { SetTouchable(true); }
    void Disalbe() { SetTouchable(false); }
    std::uint8_t PointId() const { return pointId; }
    // At 0 MapArea draws no way to this exit and leaves no gap in the wall.
    std::uint8_t ToAreaId() const { return toAreaId; }
    std::uint8_t ToPointId() const { return toPointId; }
    /// Where one arrives who comes in here.
    engine::SceneObject* AppearPoint() const { return appearPoint; }
    ::GatewayLinePoint* GatewayLinePoint() const { return gateWayLine; }

private:
    FIELD(std::uint8_t, pointId, 0);
    FIELD(std::uint8_t, toAreaId, 0);  // 0: closed
    FIELD(std::uint8_t, toPointId, 0);
    PART(engine::SceneObject, appearPoint);
    PART(::GatewayLinePoint, gateWayLine, engine::Optional);
    PART(engine::Collider, hitCollider, ".");
};
