#pragma once

#include "engine/Math.h"
#include "engine/Ref.h"

class Enemy;
class FollowCamera;
class MapEvent;
class Player;

/// What drives a player on this device.
class PlayerAIBase : public engine::Referable {
public:
    explicit PlayerAIBase(::Player& player);
    virtual void UpdateLogic() {}
    virtual void ChangeLockonTarget() {}
    PROPERTY(bool, IsDrag, false)

protected:
    engine::Ref<::Player> player;
};

/// The player's own finger: a drag runs, a tap strikes, or leads to what can be gathered or opened there.
class Player_PlayerManualAI final : public PlayerAIBase {
public:
    static constexpr float TapThreshold = 0.5f, DragThreshold = 0.1f;  // seconds
    static constexpr float MoveThreshold = 10;                         // pixels, squared

    using PlayerAIBase::PlayerAIBase;
    void UpdateLogic() override;
    void ChangeLockonTarget() override;
    bool IsAcceptMove() const;
    bool IsAcceptAttack() const;
    bool IsAcceptAvoid() const;

private:
    void UpdateTouch();
    void Tap();
    bool CanLockOn(const Enemy* enemy, const FollowCamera& camera) const;
    Enemy* PointedAt() const;
    bool IsEnemyNearer(engine::Vec3 place) const;
    MapEvent* PointedFind() const;

    bool isPress = false;
    engine::Vec2 firstPoint{0, 0};
    float prevTime = 0;
};
