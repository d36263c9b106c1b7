#pragma once

#include "battle/actors/ActorBase.h"

class PlayerAnimationController;
struct AvatarPartsContainer;

/// The guard at the base of a world: greets the player and removes enemies that come too near.
class GateOstravin : public ActorBase {
public:
    enum class State : int { Idle, Chase, Attack, Return };
    static constexpr float messageViewTime = 10;  // seconds
    static constexpr std::uint32_t AttackMotionId = 10;

    GateOstravin();
    ~GateOstravin() override;
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void SetUp(BattleSceneManager& hub);
    void SetupInitPos(Vec3 initPos, std::uint8_t areaId);
    void SetAvatarParts(engine::SceneObject* model, const AvatarPartsContainer& avatarParts);
    /// The nearest enemy within the zone around the base, from now on the one it goes for.
    bool CheckTarget();
    void Chase();

    PlayerAnimationController* AnimationController() const { return animationController; }
    State CurState() const { return curState; }

private:
    using Signal = Quon::BattleFSM::Signal;
    bool IdleLogic(Signal signal);
    bool ChaseLogic(Signal signal);
    bool AttackLogic(Signal signal);
    bool ReturnLogic(Signal signal);
    void To(bool (GateOstravin::*state)(Signal)) { stateMachine.Transition({this, state}); }
    bool LookOut();
    void RunTo(Vec3 place);
    void Greet();
    void ShowMessage(bool isShown);
    Vec3 Post() const;

    engine::Ref<BattleSceneManager> bsm;
    State curState = State::Idle;
    std::uint32_t targetActorId = 0;
    float checkInterval = 0, messageElapsedTime = 0;
    bool isMessageOpened = false, isHitPlayerLast = false;
    RoomFrame attackEnd{};
    PART(PlayerAnimationController, animationController, ".");
};
