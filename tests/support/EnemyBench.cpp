#include "tests/support/EnemyBench.h"

#include "app/AssetBundleLoadOperation.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleLogic.h"
#include "battle/world/HitEventManager.h"
#include "engine/TemplateBuilder.h"
#include "framework/AssetFileInfo.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::TableDefines;

namespace {

/// An asset that has come.
class Loaded : public AssetBundles::AssetBundleLoadAssetOperation {
public:
    explicit Loaded(engine::AssetPtr asset) : asset(std::move(asset)) {}
    bool Update() override { return false; }
    bool IsDone() const override { return true; }
    float Progress() const override { return 1; }
    void Dispose() override {}

private:
    engine::AssetPtr LoadedAsset() const override { return asset; }
    engine::AssetPtr asset;
};

}  // namespace

EnemyBench::EnemyBench() {
    const auto set = std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSet::Info>{});
    Quon::MasterManager::Instance()->Attach(set);
    sheets = set->AccessorManager();
    static const auto files = localworld::MakeMasterSheets();
    for (const auto& info : TableDefines::allMasterInfos) {
        const auto file = std::ranges::find(files, Quon::MasterSet::MakeAssetName(info.Name), &localworld::NamedSheet::name);
        sheets->RegisterAccessor(info.ID, Quon::BinarySheet::AccessorManager::CreateAccessorInstance(
                                              std::make_shared<const std::vector<std::uint8_t>>(file->bytes), *info.Type));
    }
    tables.Reload(*sheets);
    bsm.SetTableContainer(&tables);
    BattleDataContainer::BattleSyncSettings = {.EnemySyncNum = 3, .BossSyncNum = 1};

    bsm.SetActionHistoryManager(engine::MakeOwn<ActionHistoryManager>());
    bsm.ActionHistoryManager()->Init();
    bsm.ActionHistoryManager()->SetMyActorNr(1);
    bsm.SetPlayerManager(engine::MakeOwn<PlayerManager>(bsm));
    bsm.PlayerManager()->ActorManagerBase<Player>::Init({}, "players");
    bsm.SetPathFinderManager(engine::MakeOwn<PathFinderManager>());
    bsm.SetBattleLogic(engine::MakeOwn<BattleLogic>(bsm));
    bsm.SetHitEventManager(engine::MakeOwn<HitEventManager>(bsm));
    bsm.HitEventManager()->Init();
    bsm.SetEnemyManager(engine::MakeOwn<EnemyManager>(bsm));

    const std::uint64_t ids[] = {EnemyManager::CreateActionId(Slime, 1), EnemyManager::CreateActionId(KingSlime, 1),
                                 EnemyManager::CreateActionId(Wolf, 1)};
    LoadedAssetBundles loaded = Load(EnemyManager::AssetFileInfos());
    loaded.merge(Load(EnemyManager::GetResourceBundleInfos(ids)));
    Enemies().Init(loaded, "EnemyManager");
    Enemies().SetupEnemyResources(loaded, *sheets, ids, {});
}

LoadedAssetBundles EnemyBench::Load(const std::vector<Quon::AssetFileInfo>& infos) {
    LoadedAssetBundles loaded;
    for (const auto& info : infos)
        loaded[info.AssetName] = std::make_shared<Loaded>(engine::FindTemplate(info.AssetName, "EnemyModel"));
    return loaded;
}

EnemyBench::~EnemyBench() {
    Quon::MasterManager::Instance()->Dispose();
    BattleDataContainer::BattleSyncSettings = {};
}

Enemy* EnemyBench::Spawn(std::uint32_t actorId, std::uint32_t masterId, engine::Vec3 position, std::int32_t hp) {
    return Enemies().SpawnEnemy(bsm, actorId, masterId, 1, position, hp, 1, masterId == KingSlime, true, 1, nullptr, 0, 0,
                                false);
}

BenchPlayer* EnemyBench::Join(std::uint32_t actorId, engine::Vec3 position) {
    auto* player = Make<BenchPlayer>(actorId);
    player->SetAreaId(1);
    player->SetPosition(position);
    player->ActorParameter()->Hp = player->ActorParameter()->MaxHp = 1000;
    bsm.PlayerManager()->TimeLineAddActor(player);
    if (!bsm.ControlPlayer()) bsm.SetControlPlayer(player);
    return player;
}

void EnemyBench::StepBattle(int steps) {
    for (; steps > 0; --steps) {
        bsm.SetGameFrame(bsm.GameFrame() + 1);
        bsm.SetClientRoomFrame(bsm.ClientRoomFrame() + 5);
        bsm.SetGameRealTime(bsm.GameRealTime() + 1.0f / 60);
        bsm.SetGameDeltaTime(1.0f / 60);
        bsm.HitEventManager()->PreUpdateLogic();
        Enemies().PreUpdateLogic();
        bsm.HitEventManager()->UpdateLogic();
        bsm.ActionHistoryManager()->UpdateLogic(bsm.GameFrame(), [this](const ActionCommandData& command) {
            raised.push_back(command);
            return false;
        });
        Enemies().UpdateLogic(bsm.ClientRoomFrame());
        Enemies().FixedUpdateLogic();
        Step();
        bsm.HitEventManager()->LateUpdateLogic();
        Enemies().LateUpdateLogic();
    }
}

std::vector<ActionCommandData> EnemyBench::Sent(ActionType type) {
    std::vector<ActionCommandData> found;
    for (const ActionCommandData& command : bsm.ActionHistoryManager()->GetRelaySendData())
        if (command.ActionType == type) found.push_back(command);
    bsm.ActionHistoryManager()->ClearRelaySendData();
    return found;
}
