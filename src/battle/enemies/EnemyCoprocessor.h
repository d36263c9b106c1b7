#pragma once

#include <span>
#include <vector>

#include "battle/enemies/Enemy.h"

class EnemyTimeLinePlayer;
namespace engine {
struct ClipEvent;
}
enum class EnemyAnimationController_AnimatorState : int;
namespace timeline {
struct EnemyActionToHoldPlayer;
struct EnemyBossLockTargetToPlayer;
}  // namespace timeline
namespace Ostravins::Master {
struct StAilmentMasterData;
}

/// What an enemy does within each of its main states, and how it takes what happens to it. This is how all of them
/// behave; a species overrides single hooks. It sits on the enemy's model. The hooks of the main states return what the
/// state returns.
class EnemyCoprocessor : public Tavro::CustomBehaviour {
public:
    const EnemyTimeLinePlayer* TimeLine() const { return timeLine.Get(); }
    using Vec3 = engine::Vec3;
    using Signal = Quon::BattleFSM::Signal;
    static constexpr std::uint32_t SubStateAttackStandard = 1;
    static constexpr float EscapeTime = 2;

    struct HitAttackData {
        std::uint32_t ActionId = 0;
        Ostravins::ActorType DefenseActorType{};
        std::uint32_t DefenseActorId = 0;
    };

    ~EnemyCoprocessor() override;
    void Setup(Enemy& owner);

    // --- what happens to it (EnemyCoprocessor.cpp)
    virtual void OnHitAttack(DamageCommand& command);
    virtual void OnEventStart() {}
    virtual void OnEventDeath() {}
    virtual void OnEventDamage(std::int32_t damage, std::int32_t remainHp, bool isHeal) {
        (void)damage, (void)remainHp, (void)isHeal;
    }
    virtual void OnEventWince();
    virtual void OnEventBlow(Vec3 hitPosition, float power);
    virtual void OnEventKnockBack(Vec3 hitPosition, float power, bool isGuard);
    virtual void OnEventHitStop(std::int32_t hitStopFrame, std::int32_t delayFrame);
    virtual void OnEventFaint();
    virtual void OnEventDown(float time);
    virtual void OnEventParalysis();
    /// It has summoned that one.
    virtual void OnEventSpawnEnemy(Enemy& newEnemy) { (void)newEnemy; }
    virtual void OnEventStAilment(const Ostravins::Master::StAilmentMasterData&) {}
    virtual void OnEventBuff(std::span<BuffController_BuffData>) {}
    virtual void OnEventSetMusou() {}
    virtual void OnEventDestroy();
    virtual void OnEventUpdate();
    virtual void OnEventEscape();
    virtual void OnEventEscapeFinish();
    virtual void OnEventFinishTimeLine();
    virtual std::uint32_t OnEventPlayEffect(std::uint32_t reqNo);
    virtual std::uint32_t OnEventPlaySound(std::uint32_t reqNo);
    virtual void OnTimeLineEvent(std::uint32_t eventId) { (void)eventId; }
    virtual void OnSupportersTargetLockToPlayer(std::uint32_t originId,
                                                std::uint32_t time);  // (EnemyCoprocessor_Grab.cpp)
    virtual std::int32_t GetAiConditionValue(std::int32_t conditionId) { return (void)conditionId, 0; }

    // --- its main states (EnemyCoprocessor.cpp)
    virtual void OnFinishedMainState(Enemy::State state);
    virtual bool OnEnterMainStateIdle();
    virtual bool OnExecuteMainStateIdle();
    virtual bool OnExitMainStateIdle() { return true; }
    virtual bool OnEnterMainStateDemo();
    virtual bool OnExecuteMainStateDemo() { return true; }
    virtual bool OnExitMainStateDemo() { return true; }
    virtual bool OnEnterMainStateAction() { return true; }
    virtual bool OnExecuteMainStateAction() { return true; }
    virtual bool OnExitMainStateAction() { return true; }
    virtual bool OnEnterMainStateMove();
    virtual bool OnExecuteMainStateMove();
    virtual bool OnExitMainStateMove();
    virtual bool OnEnterMainStateAreaEnter();
    virtual bool OnExecuteMainStateAreaEnter();
    virtual bool OnExitMainStateAreaEnter();
    virtual bool OnEnterMainStateAreaExit();
    virtual bool OnExecuteMainStateAreaExit() { return true; }
    virtual bool OnExitMainStateAreaExit();
    virtual void ChangeEnableAllCollisions(bool isEnable);
    virtual void TeleportReady();
    virtual void Teleport(std::uint8_t areaNo, std::uint8_t pointNo);
    virtual bool OnEnterMainStateCast();
    virtual bool OnExecuteMainStateCast() { return true; }
    virtual bool OnExitMainStateCast() { return true; }
    virtual bool OnEnterMainStateAttack();
    virtual bool OnExecuteMainStateAttack();
    virtual bool OnExitMainStateAttack();
    virtual bool OnEnterMainStateDamaged();
    virtual bool OnExecuteMainStateDamaged();
    virtual bool OnExitMainStateDamaged();
    virtual bool OnEnterMainStateFaint() { return true; }
    virtual bool OnExecuteMainStateFaint() { return true; }
    virtual bool OnExitMainStateFaint() { return true; }
    virtual bool OnEnterMainStateDowned() { return true; }
    virtual bool OnExecuteMainStateDowned() { return true; }
    virtual bool OnExitMainStateDowned() { return true; }
    virtual bool OnEnterMainStateDead() { return true; }
    virtual bool OnExecuteMainStateDead();
    virtual bool OnExitMainStateDead();
    virtual bool OnSuicide();
    virtual bool OnGoOutSide();
    virtual bool OnBackFromOutSide(Vec3 position);
    virtual bool OnEnterMainStateEscape() { return true; }
    virtual bool OnExecuteMainStateEscape() { return true; }
    virtual bool OnExitMainStateEscape() { return true; }
    virtual bool OnEnterMainStateHidden() { return true; }
    virtual bool OnExecuteMainStateHidden() { return true; }
    virtual bool OnExitMainStateHidden() { return true; }
    /// Unless `isIgnoreState`, it goes into the state that plays it.
    virtual void PlayTimeLineState(std::uint8_t timelineId, bool isIgnoreState);
    virtual bool OnEnterMainStatePlayTimeLine();
    virtual bool OnExecuteMainStatePlayTimeLine();
    virtual bool OnExitMainStatePlayTimeLine();
    virtual void OnReceivedEscapeOutRange();
    virtual bool OnEnterEscapeOutRange();
    /// False once it has faded.
    virtual bool OnExecuteEscapeOutRange();
    virtual bool OnExitEscapeOutRange() { return true; }
    virtual bool OnEnterMainStateTest() { return true; }
    virtual bool OnExecuteMainStateTest() { return true; }
    virtual bool OnExitMainStateTest() { return true; }

    /// Whether the present attack has hit its target with it. Who else was hit doesn't count.
    bool IsHitAttack(std::uint32_t damageParamId) const;

    // --- holds, throws, marks and what clips tell (EnemyCoprocessor_Grab.cpp)
    void OnEventToHoldPlayer(const timeline::EnemyActionToHoldPlayer& eventData);
    void HoldPlayer();
    Player* HeldPlayer() const { return holdPlayer; }
    void RaiseDamageToHoldPlayer(std::uint32_t damageParamId);
    void ThrowPlayer(std::uint32_t damageParamId, float power, float speed);
    void CreateLookAtCamera();
    void DestroyLookAtCamera();
    void OnLockonEvent(const timeline::EnemyBossLockTargetToPlayer& targetEvent);
    void OnAreaChangeExitEvent();
    void OnAreaChangeEnterEvent();
    void OnFootStepEvent();
    void OnClipEvent(const engine::ClipEvent& event);

protected:
    // --- attacks (EnemyCoprocessor.cpp)
    void CommonEnterMoveAttack(std::int32_t actionId, ActorBase* targetActor);
    void CommonEnterStandAttack(std::int32_t actionId, ActorBase* targetActor);
    void TryStartMeleeAttack(std::int32_t actionId);
    void TryStartMeleeSimpleAttack(std::int32_t actionId);
    bool ProcSubStateAttackStandard(Signal signal);
    void SetDeadAnimationFinishState();
    void AskForRoute(const ActorBase& target);
    // What actions take from it
    void SetLeaping(bool isLeaping);
    void SetOutside(bool isOutside);
    void SetHolding(bool isHolding);
    void SetMarking(bool isMarking);
    void StartTimeLine();
    void Present(std::uint32_t effect, std::uint32_t sound, std::uint8_t shake);

    // --- short ways (EnemyCoprocessor.cpp)
    BattleSceneManager& Hub() const;
    float Now() const;  // seconds of the battle's real time
    ActorBase* Target() const;
    void Play(EnemyAnimationController_AnimatorState state, float speed);
    template <class F>
    void PlayAndThen(EnemyAnimationController_AnimatorState state, F then);
    void ForgetAnimationEnd();
    void SetCanBeHit(bool canBeHit);

    engine::Ref<Enemy> enemy;
    engine::Own<EnemyTimeLinePlayer> timeLine;
    std::uint32_t areaChangeStep = 0;  // 1: has entered, 3: has left
    bool isMeleeAttack = false;        // the way to the target is over
    EnemyMisc::Timer idleTimer, routeTimer;
    Vec3 targetDestPosition{0, 0, 0};
    std::uint32_t tmpActionId = 0;  // of the timeline
    engine::Ref<Player> holdPlayer;
    engine::Ref<engine::SceneObject> cameraLookAtTarget, holdNode;
    engine::Ref<ActorBase> lockedPlayer;
    std::uint32_t lockEffectHandle = 0;
    float curEscapeTime = 0;
    std::vector<HitAttackData> hitAttackHistory;
};

/// For models that bring no behaviour of their own.
class EnemyBlank : public EnemyCoprocessor {};
