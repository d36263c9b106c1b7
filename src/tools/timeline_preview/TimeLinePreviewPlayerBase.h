/*
 * Declares what the preview players share and holds the state behind it: the manager that says
 * whether attack colliders are to be drawn, and the models now on show. A derived player passes
 * its own kind of actor to ShowCollider, a template because it asks that actor directly for the
 * collider, its centre and its turn. AddColliderModel then builds the model without knowing the
 * actor's type, and HideCollider removes it by the same node type.
 */
#pragma once

#include <map>

#include "battle/actors/TimeLinePlayerBase.h"
#include "tools/timeline_preview/TimeLinePreviewColliderModel.h"

class AnimationControllerBase;
class TimeLinePreviewManager;

/// Plays an action for its looks alone: nobody is hurt or healed, nothing is counted or reported.
class TimeLinePreviewPlayerBase : public TimeLinePlayerBase {
public:
    TimeLinePreviewPlayerBase(TimeLinePreviewManager& manager, ActorBase& actor);
    ~TimeLinePreviewPlayerBase() override;
    /// Finished as soon as its last event has fired.
    void UpdateLogic(RoomFrame battleFrame) override;

protected:
    void EvtMoveStart(const TimeLineData& data) override;
    void EvtMoveFinish(const TimeLineData& data) override;
    void EvtCurveMoveStart(const TimeLineData& data, RoomFrame battleFrame) override;
    void EvtCurveMoveFinish(const TimeLineData& data) override;
    void EvtAttackNoWeapon(const TimeLineData& data) override;
    void EvtTimeLineFinish() override;

    /// `untilFrame` counts as the timeline does.
    void StopMotion(AnimationControllerBase& animation, std::int32_t untilFrame);
    std::uint32_t PlayEffect(Ostravins::GameEffectPlayer* effects, timeline::EffectPlayEvent event,
                             std::uint32_t objectId);
    void KickEffect(Ostravins::GameEffectPlayer* effects, const timeline::EffectKickTriggerEvent& event);
    /// The models hang on the colliders, and go with them.
    template <class Actor>
    void ShowCollider(const Actor& attacker, const timeline::AttackStartEvent& event) {
        engine::SceneObject* collider = nullptr;
        // The order matters: with drawing off, neither the map nor the actor is asked. A node that
        // has a model keeps it, so a repeated start adds no second one, and a node without a
        // collider shows nothing.
        if (!IsShowingColliders() || collisionObjDict[event.NodeType] ||
            !attacker.GetAttackCollisionTransform(event.NodeType, collider))
            return;
        // These hold if the actor leaves them unset: the middle of the collider, unturned.
        engine::Vec3 center{0, 0, 0};
        engine::Quat rotation = engine::NoRotation;
        attacker.GetAttackCollisionCenter(event.NodeType, center);
        attacker.GetAttackCollisionRotation(event.NodeType, rotation);
        AddColliderModel(event, collider, center, rotation, attacker.IsAttackCollisionCapsule(event.NodeType));
    }
    void HideCollider(HitNodeType node);

    engine::Ref<TimeLinePreviewManager> tlpManager;
    std::map<HitNodeType, engine::Ref<engine::SceneObject>> collisionObjDict;
    engine::Ref<engine::SceneObject> noWeaponAttackCollision;

private:
    static constexpr engine::Color colliderColor{0, 0, 0, 0};
    bool IsShowingColliders() const;
    void AddColliderModel(const timeline::AttackStartEvent& event, engine::SceneObject* collider, engine::Vec3 center,
                          engine::Quat rotation, bool isCapsule);
};
