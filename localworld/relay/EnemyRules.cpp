#include "localworld/relay/EnemyRules.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "battle/actors/ActorUtility.h"
#include "battle/actors/PassiveController.h"
#include "battle/enemies/EnemyAIData.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/WorldCampaign.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/SheetNumbers.h"
#include "localworld/relay/PlayerRules.h"
#include "localworld/relay/RewardRules.h"
#include "localworld/relay/RoomTables.h"
#include "localworld/relay/WorldRules.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/QuestRows.h"
#include "realtime/SocialMessages.h"
#include "realtime/WorldSyncMessages.h"

using namespace Ostravins;
using AIShared::BehaviorActionType;
using LastAct = Master::EnemySpecialActionType;
using Master::EnemySpecialActionConditionType;

namespace localworld {

namespace {

constexpr std::uint8_t escapes = 255;  // the special action of an enemy that leaves
constexpr int areaWidth = 100;         // they lie beside each other
constexpr std::int32_t firstDecision = 900, noAnswer = 6000, noLeader = 450, pause = 150;  // room frames

std::uint32_t WithType(std::uint32_t id) {
    return OstravinsSharedUtil::ConvertActorIdToWithType(
        OstravinsSharedUtil::ConvertActorIdToWithoutType(id), ActorType::Enemy);
}

float Distance(engine::Vec3 a, engine::Vec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

}  // namespace

EnemyRules::EnemyRules(BattleRoom& battle) : RoomRules(battle) {
    // These name enemies without their type.
    const auto drive = [this](std::int32_t member, std::uint32_t id) {  // away; its nest is not empty for ever
        if (const auto enemy = enemies.find(WithType(id)); enemy != enemies.end()) Leave(enemy->second, member);
    };
    room.On<ElininateActorElementSocketType>([drive](std::int32_t member, const auto& request) {
        drive(member, request.TargetActorID);
    });
    room.On<EnemySpecialActionSocketType>([this, drive](std::int32_t member, const auto& action) {
        room.Tell(action);
        if (action.PlayTimeLineId == escapes) drive(member, action.TargetActorId);
    });
    room.On<ZakoTargetLockSocketType>([this](std::int32_t member, const auto& lock) { Lock(member, lock); });
    room.On<SpawnTutorialEnemySocketType>([this](std::int32_t member, const auto& request) {
        Name(request.PointId, member);
    });
    room.On<BossActionDecideElementSocketType>([this](std::int32_t member, const auto& finished) {
        const auto found = enemies.find(WithType(finished.BossActorId));
        if (found == enemies.end() || finished.ActionNumber != found->second.actionNumber) return;
        Enemy& boss = found->second;
        // All devices tell when it is done and where it stands. The leader's last word counts, any other until he
        // tells.
        const bool isLeader = member == room.Host();
        if (boss.isPlaceSure && !isLeader) return;
        if (!finished.Paths.empty()) boss.position = finished.Paths[0];
        if (finished.ActionType == BehaviorActionType::Routing) {  // its prey has gone elsewhere
            if (const Fighter* prey = room.Find(boss.prey))
                room.Tell(Decision(boss, BehaviorActionType::Routing, prey->position));
            return;
        }
        boss.isPlaceSure = isLeader;
        boss.nextDecision = room.Now() + (isLeader ? pause : noLeader);
    });
    room.On<ModeChangeActionSocketType>([this](std::int32_t member, const auto& change) {
        const auto found = enemies.find(change.TargetActorId);
        if (found == enemies.end() || member != room.Host()) return;
        Enemy& enemy = found->second;
        ActorUtility::ChangeMode(enemy.master, enemy.level, change.ModeId, enemy.mode, *enemy.numbers, RoomTables());
        enemy.rage = change.ModeId != 0 ? enemy.action : std::uint8_t{0};
    });
}

void EnemyRules::OnBegin() {
    switch (room.Type()) {
        case BattleType::Quest: return SpawnOfQuest();
        case BattleType::World: return SpawnOfWorld();
        case BattleType::Raid: return SpawnTargets("RaidBattleList", "RaidClearTarget");
        default: return;
    }
}

void EnemyRules::SpawnOfQuest() {
    const std::int64_t stage = SheetNumber("QuestBattleList", {room.BattleID()}, "QuestStageId"),
                       areas = SheetNumber("QuestStageData", {stage}, "AreaConfigGroupId");
    returnsLeft = static_cast<std::int32_t>(SheetNumber("QuestStageData", {stage}, "EnemyRepopLimit"));
    const nlohmann::json& pauses = room.Script()["returns"];
    for (std::int64_t i = 1; Number("QuestAreaData", {areas, i}, "AreaId") != 0; ++i) {
        const std::int64_t group = Number("QuestAreaData", {areas, i}, "EnemyGroupId");
        for (std::int64_t row = 1; Number("QuestEnemyList", {group, row}, "EnemyId") != 0; ++row) {
            const auto cell = [&](const char* column) { return Number("QuestEnemyList", {group, row}, column); };
            Settle({.master = cell("EnemyId"),
                    .drop = cell("EnemyDropId"),
                    .minLevel = static_cast<std::int32_t>(cell("MinLevel")),
                    .maxLevel = static_cast<std::int32_t>(cell("MaxLevel")),
                    .area = static_cast<std::uint8_t>(Number("QuestAreaData", {areas, i}, "AreaId")),
                    .point = static_cast<std::uint8_t>(cell("PointId")),
                    .minPause = pauses[0],
                    .maxPause = pauses[1]},
                   cell("SpawnMax"));
        }
    }
    SpawnTargets("QuestBattleList", "QuestClearTarget");
}

void EnemyRules::SpawnOfWorld() {
    const std::int64_t group = SheetNumber("WorldBattleList", {room.BattleID()}, "EnemyGroupId"),
                       points = SheetNumber("WorldBattleList", {room.BattleID()}, "EnemyPointNum");
    for (std::int64_t i = 1; i <= points; ++i) {
        const Nest nest = WorldNest(group * 100 + i);
        if (nest.master != 0) Settle(nest, Number("WorldEnemyList", {group * 100 + i}, "SpawnMax"));
    }
    SpawnOfCampaigns();
}

EnemyRules::Nest EnemyRules::WorldNest(std::int64_t row) {
    const auto cell = [&](const char* column) { return Number("WorldEnemyList", {row}, column); };
    return {.master = cell("EnemyId"),
            .drop = cell("EnemyDropId"),
            .minLevel = static_cast<std::int32_t>(cell("MinLevel")),
            .maxLevel = static_cast<std::int32_t>(cell("MaxLevel")),
            .point = static_cast<std::uint8_t>(cell("PointId")),
            .minPause = static_cast<std::int32_t>(cell("SpawnIntervalMin")),
            .maxPause = static_cast<std::int32_t>(cell("SpawnIntervalMax"))};
}

void EnemyRules::SpawnOfCampaigns() {
    constexpr std::int32_t seconds = 10;
    for (const auto& campaign : RoomCampaigns()) {
        const auto rows = GetCampaignEnemies(RoomTables(), campaign, room.BattleID());
        if (!rows.empty()) campaigns.push_back(static_cast<std::int32_t>(campaign.ID));
        for (const std::uint32_t row : rows) {
            Nest& nest = nests.emplace_back(WorldNest(row));
            nest.isAnnounced = campaign.BlockEnemySpawnNotice == 0;
            const std::int64_t count = nest.master == 0 ? 0 : SheetNumber("WorldEnemyList", {row}, "SpawnMax");
            for (std::int64_t i = 1; i <= count; ++i)
                nest.due.push_back(
                    room.Now() + static_cast<std::int32_t>(i) * seconds * OstravinsSharedUtil::FramePerSecond);
        }
    }
}

void EnemyRules::SpawnTargets(const std::string& battles, const std::string& targets) {
    const auto access = SheetNumbers(battles, {room.BattleID()}, "ForBossStageAccessIds");
    std::size_t number = 0;
    for (const std::int64_t target : SheetNumbers(battles, {room.BattleID()}, "ClearTarget")) {
        const auto cell = [&](const char* column) { return Number(targets, {target}, column); };
        const auto places = SheetNumbers(targets, {target}, "InitialAppearAreaNo");
        const auto place = static_cast<std::size_t>(
            places.empty() ? 0 : room.random.RandRange(0, static_cast<std::int32_t>(places.size())));
        Enemy& boss = Add(cell("AppearBossID"), cell("AppearBossLevel"),
                          static_cast<std::uint8_t>(places.empty() ? 1 : places[place]), 1, true, cell("EnemyDropId"));
        boss.isTarget = cell("ClearTargetFlag") != 0;
        if (number < access.size())
            boss.closed = SheetNumbers("QuestStageAccessData", {access[number]}, "NoEntryAreaList");
        ++number;
    }
}

void EnemyRules::Settle(const Nest& nest, std::uint32_t count) {
    nests.push_back(nest);
    for (; count > 0; --count) SpawnAt(static_cast<std::int32_t>(nests.size()) - 1);
}

EnemyRules::Enemy& EnemyRules::SpawnAt(std::int32_t nest) {
    const Nest& home = nests[static_cast<std::size_t>(nest)];
    Enemy& enemy =
        Add(home.master, static_cast<std::uint32_t>(room.random.RandRangeIncludeMax(home.minLevel, home.maxLevel)),
            home.area, home.point, false, home.drop);
    enemy.nest = nest;
    return enemy;
}

void EnemyRules::BringBack() {
    for (std::size_t i = 0; i < nests.size(); ++i)
        std::erase_if(nests[i].due, [&](RoomFrame due) {
            if (room.Now() < due) return false;
            Enemy& enemy = SpawnAt(static_cast<std::int32_t>(i));
            enemy.spawn.SpawnHp = enemy.Hp();
            room.Tell(enemy.spawn);
            if (nests[i].isAnnounced) {
                NoticeEventSocketType notice;
                notice.ParamNum = 1;
                notice.Params = std::vector{static_cast<std::int32_t>(enemy.master)};
                for (const auto& [member, player] : room.players->All())
                    if (!player.who.isLearning) room.Tell(notice, member);
                for (Nest& nest : nests)  // whoever comes back is no news
                    if (nest.master == nests[i].master) nest.isAnnounced = false;
            }
            return true;
        });
}

EnemyRules::Enemy& EnemyRules::Add(std::uint32_t master, std::uint32_t level, std::uint8_t area, std::uint8_t point,
                                   bool isBoss, std::uint32_t drop) {
    const TableContainer& tables = RoomTables();
    const std::uint32_t id = OstravinsSharedUtil::ConvertActorIdToWithType(++lastNumber, ActorType::Enemy);
    Enemy& enemy = enemies[id];
    enemy.id = id;
    enemy.master = master;
    enemy.level = static_cast<std::uint16_t>(level);
    enemy.area = area;
    enemy.drop = drop;

    Master::SystemDefinesMaster system;
    tables.GetSystemDefines(system);
    enemy.numbers = engine::MakeOwn<ActorParamContainer>(false, system.PassivePerMax, 100, 0);
    ActorParamContainer& numbers = *enemy.numbers;
    numbers.SetBaseParameter(ActorType::Enemy, master, level, tables);
    numbers.SetDamageCalcLevel(static_cast<std::int32_t>(level));
    numbers.SetDefenseOption(ActorParamContainer::DamageOption::CriticalWince, !isBoss);
    Master::EnemyTuningData tuning;
    if (tables.GetEnemyTuningData(master, level, tuning)) {
        std::array<std::uint32_t, 64> passives;
        const int count = tuning.HavePassivesValue(tables.EnemyTuningAccessor(), passives);
        for (int i = 0; i < count; ++i)
            if (const std::uint32_t passive = passives[static_cast<std::size_t>(i)])
                numbers.AddPassive(PassiveSourceType::JobSkill, master, i, passive, 1, tables);
        Master::EnemyZakoAIParam mind;
        if (tables.GetEnemyZakoAIData(tuning.ZakoAIId, mind))
            tables.GetEnemyZakoExtraAIData(mind.SpecialActionId, enemy.lastAct);
    }
    numbers.Calculation(false);
    Master::EnemyList kind;
    if (tables.GetEnemyListData(master, kind)) enemy.Total().SpeciesType = static_cast<SpeciesType>(kind.Species);

    // Several enemies of one point stand around it.
    const nlohmann::json& points = room.Script()[room.Type() == BattleType::World ? "worldPoints" : "points"];
    const nlohmann::json& place = points[point % points.size()];
    const auto around = [&](int middle) { return static_cast<float>(middle + room.random.RandRange(-2, 3)); };
    enemy.position = {around(place[0].get<int>() + areaWidth * (area - 1)), 0, around(place[1])};
    if (isBoss && room.Type() != BattleType::World) enemy.position = BossPoint(area);
    enemy.nextDecision = room.Now() + firstDecision;

    SpawnEnemyElementSocketType& spawn = enemy.spawn;
    spawn.SpawnActorId = id;
    spawn.SpawnActorMasterId = master;
    spawn.SpawnActorLevel = enemy.level;
    spawn.AreaId = area;
    spawn.PointId = point;
    spawn.IsBoss = isBoss;
    spawn.SpawnFrame = room.Now();
    spawn.SpawnPosition = {static_cast<std::int16_t>(enemy.position.x), static_cast<std::int16_t>(enemy.position.z)};
    return enemy;
}

engine::Vec3 EnemyRules::BossPoint(std::uint8_t area) const {
    const nlohmann::json &all = room.Script()["bossPoints"], &own = all[(area - 1u) % all.size()];
    return {static_cast<float>(own[0].get<int>() + areaWidth * (area - 1)), 0, own[1].get<float>()};
}

void EnemyRules::OnReady(std::int32_t member, const ActorSocketType&) {
    constexpr std::int32_t untilItBegins = 3 * OstravinsSharedUtil::FramePerSecond;
    Show(member);
    if (room.Type() != BattleType::World) newcomers.push_back({member, room.Now() + untilItBegins});
}

void EnemyRules::Show(std::int32_t member) {
    for (auto& [id, enemy] : enemies) {
        if (enemy.HasBegun()) continue;
        enemy.spawn.SpawnHp = enemy.Hp();
        room.Tell(enemy.spawn, member);
    }
}

/// A boss that fights already doesn't begin anew for whoever comes later. He sees it go on from where it is by now.
void EnemyRules::TellOf(const Enemy& boss, std::int32_t member, bool isNews) {
    const std::int32_t left = boss.arrival - room.Now();
    const bool isWalking = left > OstravinsSharedUtil::FramePerSecond;
    WorldGetAllEnemiesInAreaSocketType known;
    known.ActorNr = member;
    known.AreaId = boss.area;
    known.EnemyNum = 1;
    known.EnemyIds = std::vector{OstravinsSharedUtil::ConvertActorIdToWithoutType(boss.id)};
    known.EnemyMasterIds = std::vector{boss.master};
    known.EnemyLevels = std::vector{boss.level};
    known.EnemyPositions = std::vector{ShortVector2::FromPosition(boss.position)};
    known.EnemyIsBoss = std::vector{std::uint8_t{1}};
    known.EnemyLastActId = std::vector{std::int32_t{isWalking ? boss.rage : boss.action}};
    room.Tell(known, member);
    room.world->Show(member, boss.id);
    if (!isWalking || !isNews) return;
    BossActionDecideElementSocketType rest = boss.walk;
    const engine::Vec3 start = rest.Paths[0], end = rest.Paths[1];
    rest.Paths = {engine::Lerp(end, start, static_cast<float>(left) / static_cast<float>(boss.walkTime)), end};
    room.Tell(rest, member);
}

/// He may still be on his way, or his line away: it is told again.
void EnemyRules::ShowBosses() {
    constexpr int times = 12;
    std::erase_if(newcomers, [this](Newcomer& newcomer) {
        if (room.Now() < newcomer.next) return false;
        if (!room.players->Of(newcomer.member)) return true;
        for (const auto& [id, enemy] : enemies)
            if (enemy.HasBegun()) TellOf(enemy, newcomer.member, newcomer.told == 0);
        newcomer.next = room.Now() + 2 * OstravinsSharedUtil::FramePerSecond;
        return ++newcomer.told == times;
    });
}

void EnemyRules::Name(std::uint8_t point, std::int32_t member) {
    std::vector<std::uint32_t> ids, masters, hps;
    std::vector<std::uint16_t> levels;
    std::vector<ShortVector2> places;
    for (const auto& [id, enemy] : enemies) {
        if (enemy.nest < 0 || nests[static_cast<std::size_t>(enemy.nest)].point != point) continue;
        ids.push_back(OstravinsSharedUtil::ConvertActorIdToWithoutType(id));
        masters.push_back(enemy.master);
        hps.push_back(static_cast<std::uint32_t>(enemy.Hp()));
        levels.push_back(enemy.level);
        places.push_back(ShortVector2::FromPosition(enemy.position));
    }
    ResSpawnTutorialEnemySocketType answer;
    answer.ActorNr = member;
    answer.EnemyNum = static_cast<std::uint8_t>(ids.size());
    answer.EnemyIds = ids, answer.EnemyMasterIds = masters, answer.EnemyHps = hps;
    answer.EnemyLevels = levels, answer.EnemyPositions = places;
    room.Tell(answer, member);
}

Fighter* EnemyRules::Find(std::uint32_t id) {
    for (auto* all : {&enemies, &gone})
        if (const auto enemy = all->find(id); enemy != all->end()) return &enemy->second;
    return nullptr;
}

void EnemyRules::OnHurt(Fighter& fighter, std::int32_t member, std::int32_t damage) {
    Enemy& enemy = static_cast<Enemy&>(fighter);
    enemy.dealt[member] += damage;
    if (room.Type() == BattleType::Raid && enemy.isTarget && room.link.game)
        room.link.game->ReportBoss(
            OstravinsSharedUtil::GetRoomIdFromRoomName(room.link.name), enemy.Total().Hp, enemy.Total().MaxHp);
    const auto& act = enemy.lastAct;
    if (act.TimeLineId == 0 || enemy.isFirm ||
        std::int64_t{enemy.Hp()} * 100 > std::int64_t{enemy.Total().MaxHp} * act.ConditionValue)
        return;
    enemy.foe = member;
    enemy.isFirm = true;
    enemy.lastActFrom = room.Now() + pause;  // when it has taken this blow
}

void EnemyRules::Remove(std::uint32_t id) {
    constexpr std::int32_t longestWay = 3000;  // of a blow, over a line that broke
    auto enemy = enemies.extract(id);
    if (!enemy) return;
    enemy.mapped().Total().Hp = 0;
    enemy.mapped().end = room.Now() + longestWay;
    gone.insert(std::move(enemy));
    DestroyActorElementSocketType end;
    end.DestroyActorID = id;
    room.Tell(end);
}

bool EnemyRules::HasBrood(const Enemy& mother) const {
    return std::ranges::any_of(enemies, [&](const auto& one) { return one.second.mother == mother.id; });
}

void EnemyRules::Reserve(const Enemy& mother) {
    const TableContainer& tables = RoomTables();
    Master::EnemyList kind;
    Master::EnemySummonParam brood;
    if (!tables.GetEnemyListData(mother.master, kind) || !tables.GetEnemySummonData(kind.SummonId, brood) ||
        HasBrood(mother))
        return;
    const auto kinds = brood.SummonIdValue(*tables.EnemySummonAccessor());
    const auto levels = brood.SummonLvValue(*tables.EnemySummonAccessor());
    for (int i = room.random.RandRangeIncludeMax(brood.SummonNumMin, brood.SummonNumMax); i > 0; --i) {
        const auto which = static_cast<std::size_t>(room.random.RandRange(0, static_cast<std::int32_t>(kinds.size())));
        Enemy& child = Add(kinds[which], std::max(1u, mother.level * levels[which] / 100u), mother.area,
                           mother.spawn.PointId, false, 0);
        child.mother = mother.id;
        child.position = mother.position;
        child.spawn.SpawnPosition = ShortVector2::FromPosition(mother.position);
        SpawnEnemyElementSocketType spawn = child.spawn;
        spawn.SpawnHp = child.Hp();
        spawn.TriggerId = OstravinsSharedUtil::ConvertActorIdToWithoutType(mother.id);
        spawn.SpawnPosition = {};  // the clients choose it
        room.Tell(spawn);
    }
}

void EnemyRules::BeginLastAct(Enemy& enemy) {
    if (enemy.lastAct.Condition == EnemySpecialActionConditionType::OnDead) Reserve(enemy);
    enemy.end = room.Now() + enemy.lastAct.Value;
    ZakoTargetLockSocketType& turn = enemy.lock = {};  // from whom it flees
    turn.ActorId = OstravinsSharedUtil::ConvertActorIdToWithoutType(enemy.id);
    turn.TargetActorId = BattleRoom::IdOf(enemy.foe);
    room.Tell(turn);
    EnemySpecialActionSocketType action;
    action.TargetActorId = turn.ActorId;
    action.PlayTimeLineId = static_cast<std::uint8_t>(enemy.lastAct.TimeLineId);
    room.Tell(action);
}

/// A mob that two players meet at once follows the client that told it first, until that one lets go, hands it over or
/// leaves.
void EnemyRules::Lock(std::int32_t member, const ZakoTargetLockSocketType& lock) {
    const auto mob = enemies.find(WithType(lock.ActorId));
    if (mob == enemies.end()) return;
    ZakoTargetLockSocketType& held = mob->second.lock;
    const auto driver = static_cast<std::int32_t>(held.CtrlID);
    if (driver != 0 && driver != member && room.players->Of(driver)) return room.Tell(held, member);
    held = lock;
    room.Tell(lock);
}

void EnemyRules::OnFall(Fighter& fighter, std::int32_t member) {
    const Enemy& enemy = static_cast<Enemy&>(fighter);
    room.rewards->GiveForEnemy(enemy.master, enemy.level, enemy.id, enemy.drop, member, enemy.dealt);
    if (enemy.lastAct.Condition == EnemySpecialActionConditionType::OnDead) Reserve(enemy);
    Leave(enemy, member);
}

void EnemyRules::Leave(const Enemy& enemy, std::int32_t member) {
    if (enemy.nest >= 0 && (room.Type() == BattleType::World || returnsLeft-- > 0)) {
        Nest& home = nests[static_cast<std::size_t>(enemy.nest)];
        home.due.push_back(room.Now() + room.random.RandRangeIncludeMax(home.minPause, home.maxPause) *
                                            OstravinsSharedUtil::FramePerSecond);
    }
    const bool wasTarget = enemy.isTarget;
    const std::uint32_t id = enemy.id;
    Remove(id);
    if (room.Type() == BattleType::World) return;
    const bool isTargetLeft = std::ranges::any_of(enemies, [](const auto& one) { return one.second.isTarget; });
    if (wasTarget ? !isTargetLeft : enemies.empty()) room.End(BattleResultType::Win, id, BattleRoom::IdOf(member));
}

// --- bosses

void EnemyRules::OnStep() {
    BringBack();
    // Clients forget whom they have left behind, and may come back.
    if (room.Type() == BattleType::World && room.Now() >= nextShow) {
        nextShow = room.Now() + 10 * OstravinsSharedUtil::FramePerSecond;
        for (const auto& [member, player] : room.players->All()) Show(member);
    }
    ShowBosses();
    std::erase_if(gone, [this](const auto& one) { return room.Now() >= one.second.end; });
    std::vector<Enemy*> over;
    for (auto& [id, enemy] : enemies) {
        if (enemy.end != RoomFrame{}) {
            if (room.Now() >= enemy.end) over.push_back(&enemy);
        } else if (enemy.isFirm && room.Now() >= enemy.lastActFrom) BeginLastAct(enemy);
        else if (enemy.spawn.IsBoss && room.Now() >= enemy.nextDecision) Decide(enemy);
    }
    for (Enemy* enemy : over)
        enemy->lastAct.Type == LastAct::Escape ? Leave(*enemy, enemy->foe) : OnFall(*enemy, enemy->foe);
}

/// The next of its actions that reaches whoever hurt it most. When none does, it walks up to him for the next one.
void EnemyRules::Decide(Enemy& boss) {
    if (boss.way != Enemy::Way::Stays) return Follow(boss);
    const PlayerFighter* target = nullptr;
    std::int32_t most = -1;
    for (const auto& [member, player] : room.players->All()) {
        if (player.IsDead() || player.area != boss.area || room.Now() < player.arrival) continue;
        const auto dealt = boss.dealt.find(member);
        const std::int32_t damage = dealt == boss.dealt.end() ? 0 : dealt->second;
        if (damage > most) target = &player, most = damage;
    }
    if (!target) return Follow(boss);
    boss.alone = {};
    const std::int64_t group = SheetNumber("enemy/EnemyList", {boss.master}, "TimeLineGroupId");
    std::uint8_t count = 0;
    std::vector<float> ranges{0};
    for (std::uint8_t id = 1; Number("enemy/EnemyActionList", {group, id}, "ActionId") == id; ++id) {
        ranges.push_back(static_cast<float>(Number("enemy/EnemyActionList", {group, id}, "MeleeRange")) / 1000);
        ++count;
    }
    if (count == 0) {
        boss.nextDecision = room.Now() + noAnswer;
        return;
    }
    const float distance = Distance(boss.position, target->position);
    const auto later = [&](int steps) { return static_cast<std::uint8_t>((boss.action + steps) % count + 1); };
    const int call = room.Script()["calls"].value(std::to_string(boss.master), 0);
    const bool isCallInVain = HasBrood(boss);
    std::uint8_t action = later(isCallInVain && later(0) == call ? 1 : 0);
    for (int i = 0; i < count; ++i)
        if (ranges[later(i)] >= distance && !(isCallInVain && later(i) == call)) {
            action = later(i);
            break;
        }
    boss.action = action;
    boss.actionNumber = static_cast<std::uint8_t>(boss.actionNumber % 100 + 1);
    boss.nextDecision = room.Now() + noAnswer;  // its host may be gone
    boss.prey = target->id;
    if (action == call) Reserve(boss);
    boss.arrival = {};
    if (ranges[action] >= distance) return room.Tell(Decision(boss, BehaviorActionType::Attack, target->position));
    // Up to where it reaches him: on its way to his very place it would push him along.
    const float length = distance - ranges[action] * 0.9f;
    const engine::Vec3 end = boss.position + (target->position - boss.position) * (length / distance);
    const std::uint32_t speed = Number("enemy/EnemyList", {boss.master}, "MoveSpeed") * boss.mode.MotionSpeedRatio;
    boss.walkTime = engine::ToInt(length * OstravinsSharedUtil::FramePerSecond * 100'000 / static_cast<float>(speed));
    boss.walk = Decision(boss, BehaviorActionType::AttackAfterMove, end);
    boss.arrival = room.Now() + boss.walkTime;
    room.Tell(boss.walk);
    boss.position = end;  // for whoever comes meanwhile
}

void EnemyRules::Follow(Enemy& boss) {
    constexpr std::int32_t patience = 15 * OstravinsSharedUtil::FramePerSecond, wayTime = 750;
    constexpr std::uint8_t point = 1;  // where it comes in
    const Fighter* prey = room.Find(boss.prey);
    boss.nextDecision = room.Now() + wayTime;
    switch (boss.way) {
        case Enemy::Way::Stays: {
            const bool hasFled = prey && !prey->IsDead() && prey->area != boss.area && !boss.dealt.empty() &&
                                 std::ranges::count(boss.closed, prey->area) == 0;
            if (!hasFled) boss.alone = {};
            else if (boss.alone == RoomFrame{}) boss.alone = room.Now();
            if (!hasFled || room.Now() < boss.alone + patience) {
                boss.nextDecision = room.Now() + pause;
                return;
            }
            boss.alone = {};
            boss.way = Enemy::Way::Leaves;
            boss.goal = prey->area;
            auto decision = Decision(boss, BehaviorActionType::AreaChange, boss.position);
            decision.TargetActorId = boss.goal;
            decision.ActionId = point;
            return room.Tell(decision);
        }
        case Enemy::Way::Leaves: {
            boss.way = Enemy::Way::Arrives;
            boss.area = boss.spawn.AreaId = boss.goal;
            boss.position = BossPoint(boss.goal);
            ActorAreaChangeElementSocketType change;
            change.ChangeActorId = boss.id;
            change.AreaId = boss.goal;
            change.PointId = point;
            return room.Tell(change);
        }
        case Enemy::Way::Arrives:
            boss.way = Enemy::Way::Stays;
            return room.Tell(Decision(boss, BehaviorActionType::Cancel, boss.position));  // it answers where it stands
    }
}

BossActionDecideElementSocketType EnemyRules::Decision(Enemy& boss, BehaviorActionType type, engine::Vec3 destination) {
    boss.isPlaceSure = false;
    BossActionDecideElementSocketType decision;
    decision.BossActorId = boss.id;
    decision.ActionId = boss.action;
    decision.ActionType = type;
    decision.TargetActorId = boss.prey;
    decision.ActionNumber = boss.actionNumber;
    decision.Arg1 = room.random.RandRangeIncludeMax(1, 3);  // the point to which it leaps, if it does
    decision.PathNum = 2;
    decision.Paths = {boss.position, destination};
    return decision;
}

}  // namespace localworld
