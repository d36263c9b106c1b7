#pragma once

#include <string>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "realtime/ActionHistoryManager.h"
#include "tests/support/BattleBench.h"
#include "tests/support/MasterTables.h"

/// Stands there to be fought.
class BenchPlayer : public Player {
public:
    bool canHurt = true, isFallen = false;
    void Init(Ostravins::ActorType type, BattleSceneManager& hub) override { ActorBase::Init(type, hub); }
    void UpdateLogic(RoomFrame) override {}
    bool IsDead() const override { return isFallen; }
    bool IsTargetable() const override { return !isFallen; }
    bool CanGiveDamageState() const override { return canHurt; }
};

/// A small battle with the enemies of the sample world, as the game loads them.
class EnemyBench : public BattleBench {
protected:
    static constexpr std::uint32_t Slime = 100010001, KingSlime = 100010002, MotherSlime = 100010003, Wolf = 100020001,
                                   Goblin = 100030001, LurkingVine = 104003000, StormWyvern = 211002000;

    EnemyBench();
    ~EnemyBench() override;

    /// As if these had come from the bundles.
    static LoadedAssetBundles Load(const std::vector<Quon::AssetFileInfo>& infos);
    /// It lives from the next step on.
    Enemy* Spawn(std::uint32_t actorId, std::uint32_t masterId = Slime, engine::Vec3 position = {0, 0, 0},
                 std::int32_t hp = 0);
    /// The first one is the player of this device.
    BenchPlayer* Join(std::uint32_t actorId, engine::Vec3 position = {0, 0, 0});
    /// Steps of the battle, each with its frame.
    void StepBattle(int steps = 1);
    template <class F>
    bool StepUntil(F&& holds, int steps = 600) {
        for (; steps > 0 && !holds(); --steps) StepBattle();
        return holds();
    }
    EnemyManager& Enemies() { return *bsm.EnemyManager(); }
    /// What this client has to tell the room since the last call.
    std::vector<ActionCommandData> Sent(ActionType type);
    /// From now on effects can be seen, each until something ends it.
    void ShowEffects();
    /// The numbers of those that are shown, behind each the triggers that it got: "118", "131 7".
    static std::vector<std::string> Effects();
    /// What is seen of one that is shown, or none.
    static engine::SceneObject* EffectOf(std::uint32_t number);
    /// Instead of the sample world's. `id` is one of TableDefines, `rows` as in its row files.
    template <class Row>
    void SetSheet(std::uint32_t id, std::string_view rows) {
        sheets->UnregisterAccessor(id);
        sheets->RegisterAccessor(id, std::make_shared<Quon::BinarySheet::Accessor<Row>>(
                                         localworld::MakeSheet(Row::Table(), Row::Table().name, rows)));
        tables.Reload(*sheets);
    }

    Quon::BinarySheet::AccessorManager* sheets = nullptr;
    TableContainer tables;
    std::vector<ActionCommandData> raised;  // commands of the battle, in their order
};
