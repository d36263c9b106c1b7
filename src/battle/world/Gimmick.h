/*
 * Declares a breakable object that runs on master data. Setup copies a gimmick row and a tuning
 * row into the object, and the GetBase functions convert the row's integers on each call, so their
 * results mean nothing before Setup has succeeded. The current main state is what the outside sees
 * of the state machine, and IsDead is derived from it.
 */
#pragma once

#include "battle/actors/ActorBase.h"
#include "masterdata/EnemyRows.h"

class EnemyAnimationController;
namespace Ostravins::Master {
struct MasterParameter;
}

/// Something in the field that can be broken. It stands on the enemies' side and does nothing.
class Gimmick : public ActorBase {
public:
    // Written by the state functions on Enter; setting it from elsewhere would not move the state
    // machine.
    enum class State : int { Idle, Inactive };
    static constexpr std::uint32_t SpawnEffectId = 315;

    Gimmick();
    ~Gimmick() override;
    // Goes by the state and not by the HP: with 0 HP the object still counts as alive until Idle
    // has run once more.
    bool IsDead() const override { return CurrentMainState() == State::Inactive; }
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void ReceiveDestroyCommand(std::uint8_t attribute) override;
    /// False when something that it needs is missing.
    bool Setup(BattleSceneManager& hub, std::uint32_t actorId, std::uint32_t masterId, std::uint32_t level,
               Vec3 position, engine::Quat rotation, Vec3 scale, std::int32_t spawnHp, std::uint8_t areaId,
               bool isSpawn, std::uint32_t spawnEffectId);
    float GetBaseHeight() const { return Metres(masterGimmickParam.Height); }
    float GetBaseRadius() const { return Metres(masterGimmickParam.Radius); }
    float GetBaseDefenseHitSize() const { return Metres(masterGimmickParam.DefenseHitSize); }
    std::int32_t GetBaseWeight() const { return masterGimmickParam.Weight; }
    /// Units a second, as all that SetMoveSpeed takes.
    float GetBaseMoveSpeed() const { return static_cast<float>(masterGimmickParam.MoveSpeed) / 1000; }
    // Takes units a second, so a row value of 2500 arrives here as 2.5.
    void SetMoveSpeed(float speed) { SetMoveSpeedBySec(speed); }
    /// Where its plate hangs.
    float GetUIOffsetHeight() const;
    void SetBuildingDestroyerCollisions(bool isEnable);
    PROPERTY(std::string, DevelopName)
    PROPERTY(State, CurrentMainState, State::Idle)
    PROPERTY(std::uint32_t, Level, 0)

private:
    using Signal = Quon::BattleFSM::Signal;
    // Converted before the division, so that 150 becomes 1.5 and not 1.
    static float Metres(std::int32_t centimetres) { return static_cast<float>(centimetres) / 100; }
    bool Idle(Signal signal);
    bool Inactive(Signal signal);
    bool TakeModel(engine::SceneObject* model);
    void TakeParameters(const Ostravins::Master::MasterParameter& row, std::int32_t spawnHp);
    void Stand(Vec3 position, engine::Quat rotation, Vec3 scale);

    engine::Ref<BattleSceneManager> bsm;
    // Copies of the rows, which stay with the object until the next Setup overwrites them.
    Ostravins::Master::GimmickList masterGimmickParam;
    Ostravins::Master::GimmickTuningData masterTuneParam;
    PART(EnemyAnimationController, animationController, ".");
};
