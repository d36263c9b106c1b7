#include "tests/support/EnemyBench.h"

#include <map>

#include <nlohmann/json.hpp>

#include "app/AssetBundleLoadOperation.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleLogic.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/TemplateBuilder.h"
#include "framework/AssetFileInfo.h"
#include "framework/Fx.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/MasterManager.h"
#include "masterdata/SoundRows.h"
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

/// As the rules of the local world's bundles describe it.
engine::AssetPtr Find(const std::string& name) {
    using Json = nlohmann::json;
    // A name that a rule makes of each row counts up to the row's own part.
    static const auto rules = [] {
        std::map<std::string, Json, std::greater<>> all;
        for (const char* file : {"bundles", "bundles_enemies", "bundles_buildings"}) {
            const auto bytes = engine::ReadFile(engine::ProgramFolder() + "/localworld/data/content/" + file + ".json");
            for (const Json& rule : Json::parse(engine::AsText(*bytes), nullptr, true, true))
                for (const std::string asset : rule.value("assets", Json::array()))
                    all[asset.substr(0, asset.find('{'))] = rule.value("about", Json::object());
        }
        return all;
    }();
    const auto rule = std::ranges::find_if(rules, [&](const auto& one) { return name.starts_with(one.first); });
    const Json about = rule == rules.end() ? Json::object() : rule->second;
    if (about.value("class", "") == "TimeLineGroup") return std::make_shared<TimeLineGroup>(name, about.dump());
    return engine::FindTemplate(name, about.value("template", "EnemyModel"));
}

/// What every effect looks like here.
class BenchEffect : public Tavro::CustomBehaviour {
public:
    void OnMade() { emitter->length = 3600; }

private:
    PART(engine::EffectEmitter, emitter, ".");
};

}  // namespace

REGISTER_TEMPLATE("Assets/AssetBundle/effect/Bench", BenchEffect)

EnemyBench::EnemyBench() {
    const auto set = std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSet::Info>{});
    Quon::MasterManager::Instance()->Attach(set);
    sheets = set->AccessorManager();
    static const auto files = localworld::MakeMasterSheets();
    for (const auto& info : TableDefines::allMasterInfos) {
        const auto file =
            std::ranges::find(files, Quon::MasterSet::MakeAssetName(info.Name), &localworld::NamedSheet::name);
        sheets->RegisterAccessor(
            info.ID, Quon::BinarySheet::AccessorManager::CreateAccessorInstance(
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
    bsm.SetBattleBuildingManager(engine::MakeOwn<BattleBuildingManager>(bsm));
    bsm.BattleBuildingManager()->ActorManagerBase<BattleBuilding>::Init({}, "buildings");
    bsm.SetSummonMonsterManager(engine::MakeOwn<SummonMonsterManager>(bsm));
    bsm.SummonMonsterManager()->ActorManagerBase<SummonMonster>::Init({}, "monsters");
    bsm.SetPathFinderManager(engine::MakeOwn<PathFinderManager>());
    bsm.SetBattleLogic(engine::MakeOwn<BattleLogic>(bsm));
    bsm.SetHitEventManager(engine::MakeOwn<HitEventManager>(bsm));
    bsm.HitEventManager()->Init();
    bsm.SetEnemyManager(engine::MakeOwn<EnemyManager>(bsm));

    std::vector<std::uint64_t> ids;
    for (const std::uint32_t kind : {Slime, KingSlime, MotherSlime, Wolf, Goblin, LurkingVine, StormWyvern})
        ids.push_back(EnemyManager::CreateActionId(kind, 1));
    LoadedAssetBundles loaded = Load(EnemyManager::AssetFileInfos());
    loaded.merge(Load(EnemyManager::GetResourceBundleInfos(ids)));
    Enemies().Init(loaded, "EnemyManager");
    Enemies().SetupEnemyResources(loaded, *sheets, ids, {});
}

LoadedAssetBundles EnemyBench::Load(const std::vector<Quon::AssetFileInfo>& infos) {
    LoadedAssetBundles loaded;
    for (const auto& info : infos) loaded[info.AssetName] = std::make_shared<Loaded>(Find(info.AssetName));
    return loaded;
}

EnemyBench::~EnemyBench() {
    if (bsm.EfxPlayerBattle()) bsm.EfxPlayerBattle()->Destroy();
    Quon::MasterManager::Instance()->Dispose();
    BattleDataContainer::BattleSyncSettings = {};
}

Enemy* EnemyBench::Spawn(std::uint32_t actorId, std::uint32_t masterId, engine::Vec3 position, std::int32_t hp) {
    const bool isBoss = masterId == KingSlime || masterId == StormWyvern;
    return Enemies().SpawnEnemy(bsm, actorId, masterId, 1, position, hp, 1, isBoss, true, 1, nullptr, 0, 0, false);
}

BenchPlayer* EnemyBench::Join(std::uint32_t actorId, engine::Vec3 position) {
    auto* player = Make<BenchPlayer>(actorId);
    player->SetAreaId(1);
    player->SetNextAreaId(1);
    player->SetPosition(position);
    player->ActorParameter()->Hp = player->ActorParameter()->MaxHp = 1000;
    bsm.PlayerManager()->TimeLineAddActor(player);
    if (!bsm.ControlPlayer()) bsm.PlayerManager()->SetControlPlayer(player);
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
        if (bsm.EfxPlayerBattle()) bsm.EfxPlayerBattle()->UpdateLogic();
    }
}

void EnemyBench::ShowEffects() {
    using Row = Ostravins::Master::EffectRequest;
    std::string rows;
    const auto known = sheets->GetAccessor<Row>(TableDefines::EffectRequestMainNameCrc32);
    Row row;
    for (int i = 0; known->GetRow(i, row); ++i)
        rows += (rows.empty() ? "[" : ",") + ("{\"ReqNo\": " + std::to_string(row.ReqNo)) +
                ", \"Resource\": \"Bench\", \"Opacity\": 1000, \"PlaySpeed\": 1000}";
    SetSheet<Row>(TableDefines::EffectRequestMainNameCrc32, rows + "]");
    auto* effects = Ostravins::GameEffectPlayer::Instance();
    effects->Init(false);
    effects->AddFxAsync(sheets->GetAccessor<Row>(TableDefines::EffectRequestMainNameCrc32), {});
    bsm.SetEfxPlayerBattle(effects);
}

std::vector<std::string> EnemyBench::Effects() {
    std::vector<std::string> shown;
    for (const engine::SceneObject* root : engine::World::Get().AllRoots())
        for (const Quon::FX::Fx* effect : root->AllInChildren<Quon::FX::Fx>()) {
            if (!effect->FxSource()) continue;
            std::string& line = shown.emplace_back(std::to_string(effect->ReqNo));
            for (const int trigger : effect->FxSource()->Triggers())
                if (trigger != 0) line += " " + std::to_string(trigger);
        }
    std::ranges::sort(shown);
    return shown;
}

engine::SceneObject* EnemyBench::EffectOf(std::uint32_t number) {
    for (const engine::SceneObject* root : engine::World::Get().AllRoots())
        for (const Quon::FX::Fx* effect : root->AllInChildren<Quon::FX::Fx>())
            if (effect->FxSource() && effect->ReqNo == number) return effect->FxSourceObj();
    return nullptr;
}

std::vector<ActionCommandData> EnemyBench::Sent(ActionType type) {
    std::vector<ActionCommandData> found;
    for (const ActionCommandData& command : bsm.ActionHistoryManager()->GetRelaySendData())
        if (command.ActionType == type) found.push_back(command);
    bsm.ActionHistoryManager()->ClearRelaySendData();
    return found;
}
