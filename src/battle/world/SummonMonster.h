#pragma once

#include "battle/actors/ActorBase.h"

namespace Ostravins::Master {
struct SummonMonsterMasterData;
struct SummonMonsterTuningData;
}  // namespace Ostravins::Master

/// A monster that fights for the players. The client that owns its area decides for it.
class SummonMonster : public ActorBase {
public:
    enum class State : int { Idle, Plan, Spawn, Attack, Dead, Move, PathFinding, None };
    using BehaviorActionType = Ostravins::AIShared::BehaviorActionType;

    SummonMonster();
    ~SummonMonster() override;
    bool IsDead() const override { return CurState() == State::Dead; }
    void Init(::Ostravins::ActorType actorType, BattleSceneManager& hub) override;
    using ActorBase::SetupModel;
    void SetupModel(engine::SceneObject* model) override;
    void UpdateLogic(RoomFrame battleFrame) override;
    void ReceivedDamage(DamageCommand cmd) override;
    void ReceiveDestroyCommand(std::uint8_t attribute) override;

    void Setup(BattleSceneManager& hub, const command::SpawnActorCommand& spawnData, Vec3 initEuler, bool isUseAI,
               bool isOutSide, const Ostravins::Master::SummonMonsterMasterData& masterData,
               const Ostravins::Master::SummonMonsterTuningData& tuningData, ::Ostravins::ActorType owenerActorType,
               std::uint32_t owenerActorId, std::uint8_t areaId);
    /// Whether it can be hit here.
    void SetupCollision(bool isAutonomy);
    void SetUseAIMode(bool isUseAI);
    void SetAI(::Ostravins::ActorType targetType, std::uint32_t targetActorId, BehaviorActionType actionType,
               std::int32_t actionId);
    void ToIdle();
    void PlayMotion(std::uint32_t actionId, float fadeDuration);
    void ExecuteDestroy();
    void SetupPreview(BattleSceneManager& previewMng, engine::SceneObject* model);
    void UpdatePreview(RoomFrame battleFrame);
    PROPERTY(State, CurState, State::Idle)

private:
    engine::Ref<BattleSceneManager> bsm;
};
