#include "localworld/relay/BattleRoom.h"

#include <nlohmann/json.hpp>

#include "battle/actors/OstravinsDamageParameter.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ActorSocketType.h"
#include "realtime/RoomClient.h"
#include "realtime/SocketConstants.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;
using Keys = SocketConstants;
using Json = nlohmann::json;

namespace localworld {

namespace {

std::uint32_t IdOf(std::int32_t member) {
    return OstravinsSharedUtil::ConvertActorIdToWithType(static_cast<std::uint32_t>(member), ActorType::Player);
}

std::int64_t NowTicks() {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return engine::TicksAtUnixEpoch + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
}

}  // namespace

struct BattleRoom::Script {
    Json data;
    static std::shared_ptr<const Script> Load() {
        const auto bytes = engine::ReadFile(engine::ProgramFolder() + "/localworld/data/relay/battle.json");
        return std::make_shared<Script>(Script{Json::parse(engine::AsText(bytes.value()))});
    }
};

BattleRoom::BattleRoom(Sender sender)
    : send(std::move(sender)), script(Script::Load()), seed(static_cast<std::int32_t>(engine::RandomNumber() >> 1)) {}
BattleRoom::~BattleRoom() = default;

RoomFrame BattleRoom::Now() const {
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(RealClock::now() - created).count();
    return RoomFrame{static_cast<std::int32_t>(milliseconds * OstravinsSharedUtil::FramePerSecond / 1000)};
}

void BattleRoom::OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data) {
    switch (code) {
        case Keys::EvReadyBattleScene: return Ready(sender, data);
        case Keys::EvSyncBattleScene: return Sync(sender, data);
        case Keys::EvStartBattle: {
            const Json& sync = script->data["sync"];
            const auto number = [&](const char* name) { return sync[name].get<std::int32_t>(); };
            return send(0, code,
                        {{Relay::Wire::ActorNr, sender},
                         {Keys::EvActor, 1},
                         {Keys::EvPlayerSyncNum, number("players")},
                         {Keys::EvEnemySyncNum, number("enemies")},
                         {Keys::EvBossSyncNum, number("bosses")},
                         {Keys::EvBuildingSyncNum, number("buildings")},
                         {Keys::EvSMonsterSyncNum, number("summoned")},
                         {Keys::EvOstravinSyncNum, number("gateGuards")},
                         {Keys::EvEnemySyncDistanceIn, number("near")},
                         {Keys::EvEnemySyncDistanceOut, number("far")},
                         {Keys::EvEnemyDesyncDistance, number("outOfSight")}});
        }
        case Keys::EvLobbyAction: {
            const auto* action = Relay::Find<std::uint8_t>(data, Keys::EvLobbyActionType);
            // A heartbeat only tells that its sender lives; the host is the room's to name.
            using Action = Keys::LobbyAction;
            if (!action || *action == static_cast<std::uint8_t>(Action::HeartBeat) ||
                *action == static_cast<std::uint8_t>(Action::HostChange))
                return;
            Relay::Parameters told = data;
            told[Relay::Wire::ActorNr] = sender;
            return send(0, code, told);
        }
        case Keys::EvCheckBattleRecovery:
            return send(sender, code, {{Keys::EvBattleRecoverable, startTime != 0 && !isOver}});
        default: return;
    }
}

void BattleRoom::Ready(std::int32_t member, const Relay::Parameters& data) {
    const auto* record = Relay::Find<Relay::CustomValue>(data, Keys::EvActor);
    if (!record) return;
    ActorSocketType actor(record->Bytes);
    const bool isFirst = startTime == 0;
    if (isFirst) startTime = NowTicks();
    actor.ActorNr = member;
    actors[member] = {Keys::ActorSocketType, actor.Serialize()};
    const std::int32_t hp = script->data["playerHp"];
    players.try_emplace(IdOf(member), Fighter{hp, hp});

    std::vector<Relay::CustomValue> all;
    for (const auto& [number, value] : actors) all.push_back(value);
    const std::int64_t createdFrame =
        (startTime - engine::TicksAtUnixEpoch) / engine::TicksPerSecond * OstravinsSharedUtil::FramePerSecond;
    send(member, Keys::EvReadyBattleScene,
         {{Keys::EvRoomFrame, Count(Now())},
          {Keys::EvRoomCreatedUtcFrame, createdFrame},
          {Keys::EvActors, std::move(all)},
          {Keys::EvSeed, seed},
          {Keys::EvStartTime, startTime},
          {Keys::EvHostActorId, *members.begin()},
          {Keys::EvPartyMemberId, static_cast<std::uint8_t>(actors.size())}});
    PlayerJoinBattleElementSocketType joined;
    joined.ActorNr = member;
    joined.ViewerId = actor.ViewerId;
    Tell(joined);
    if (isFirst) SpawnEnemies();
}

void BattleRoom::SpawnEnemies() {
    std::uint32_t number = 0;
    for (const Json& row : script->data["enemies"]) {
        SpawnEnemyElementSocketType spawn;
        spawn.SpawnActorId = OstravinsSharedUtil::ConvertActorIdToWithType(++number, ActorType::Enemy);
        spawn.SpawnActorMasterId = row["master"];
        spawn.SpawnActorLevel = row["level"];
        spawn.SpawnHp = row["hp"];
        spawn.AreaId = row["area"];
        spawn.PointId = row["point"];
        spawn.IsBoss = row.value("boss", false);
        spawn.SpawnFrame = Now();
        spawn.SpawnPosition = {row["position"][0], row["position"][1]};
        enemies[spawn.SpawnActorId] = {spawn.SpawnHp, spawn.SpawnHp, spawn.SpawnActorMasterId};
        Tell(spawn);
    }
}

void BattleRoom::Tell(const ElementSocketType& element, std::int32_t receiver) {
    engine::ByteWriter writer;
    SyncBlob::Add(writer, element);
    auto& blob = blobs[receiver];
    blob.insert(blob.end(), writer.bytes.begin(), writer.bytes.end());
}

void BattleRoom::Step() {
    for (auto& [receiver, blob] : blobs)
        send(receiver, Keys::EvSyncBattleScene,
             {{Keys::EvSyncBlob, std::move(blob)}, {Keys::EvRoomFrame, Count(Now())}});
    blobs.clear();
}

void BattleRoom::Sync(std::int32_t member, const Relay::Parameters& data) {
    const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
    if (!blob) return;
    SyncBlob::ReadAsRoom(*blob, [&]<class Element>(Element& element) {
        element.ActorNr = member;  // nobody speaks for another
        if constexpr (std::same_as<Element, ActorHitAttackElementSocketType>) {
            DecideHit(member, element);
        } else if constexpr (std::same_as<Element, ActorBuffRequestElementSocketType>) {
            Tell(ActorBuffUpdateElementSocketType(element));
        } else if constexpr (std::same_as<Element, ActorStAilmentRequestElementSocketType>) {
            Tell(ActorStAilmentUpdateElementSocketType(element));
        } else if constexpr (std::same_as<Element, ActorPickingSocketType>) {
            GiveReward(member, "gathering", 0, 0);
        } else if constexpr (std::same_as<Element, ActorTreasureBoxSocketType>) {
            GiveReward(member, "treasure", 0, 0);
        } else if constexpr (std::same_as<Element, ElininateActorElementSocketType>) {
            DestroyActorElementSocketType gone;
            gone.DestroyActorID = element.TargetActorID;
            enemies.erase(element.TargetActorID);
            Tell(gone);
        } else {
            // What clients can't read would hide all that follows it.
#define IS_READ(KindName, Type) || std::same_as<Element, Type>
            if constexpr (false SYNC_KINDS_TO_CLIENTS(IS_READ)) {
                if constexpr (std::same_as<Element, ActorAreaChangeElementSocketType>)
                    ChangeArea(member, element.AreaId);
                if constexpr (std::same_as<Element, ActorReviveSocketType> ||
                              std::same_as<Element, ActorHealAtHomeElementSocketType>)
                    Restore(member);
                // Each receiver of a kick would answer it with one of its own.
                if constexpr (!std::same_as<Element, KickPlayerSocketType>) Tell(element);
            }
#undef IS_READ
        }
    });
}

void BattleRoom::DecideHit(std::int32_t member, const ActorHitAttackElementSocketType& hit) {
    const auto enemy = enemies.find(hit.DefenseActorNr);
    const auto player = players.find(hit.DefenseActorNr);
    if (isOver || (enemy == enemies.end() && player == players.end())) return;
    auto& [hp, mostHp, master] = enemy != enemies.end() ? enemy->second : player->second;
    const auto amount = script->data["damage"][enemy != enemies.end() ? "toEnemies" : "toPlayers"].get<std::int32_t>();
    hp = hit.IsHeal ? std::min(hp + amount, mostHp) : std::max(0, hp - amount);

    OstravinsDamageParameter_DamageResult result;
    result.Damage = amount;
    result.RemainHp = hp;
    if (hit.IsHeal) result.IsHeal = OstravinsDamageParameter::HealAttribute;
    Tell(ActorGiveDamageElementSocketType(hit, result));
    if (hp > 0 || enemy == enemies.end()) return;

    DestroyActorElementSocketType gone;
    gone.DestroyActorID = hit.DefenseActorNr;
    Tell(gone);
    GiveReward(member, "enemy", master, hit.DefenseActorNr);
    enemies.erase(enemy);
    if (!enemies.empty()) return;
    isOver = true;
    GameResultElementSocketType end;
    end.Result = BattleResultType::Win;
    end.FinalTargetId = hit.DefenseActorNr;
    end.FinalAttackerId = hit.OffenseActorNr;
    Tell(end);
}

void BattleRoom::Restore(std::int32_t member) {
    if (const auto player = players.find(IdOf(member)); player != players.end())
        player->second.hp = player->second.mostHp;
}

void BattleRoom::GiveReward(std::int32_t member, const char* kind, std::uint32_t enemyMaster, std::uint32_t enemy) {
    const Json& row = script->data["rewards"][kind];
    const Json& items = row["items"];
    ActorGetRewardSocketType reward;
    reward.ActorNr = member;
    reward.EnemyMasterId = enemyMaster;
    reward.EnemyActorId = enemy;
    reward.Exp = row["exp"];
    reward.Gold = row["gold"];
    reward.FinalAttackerId = IdOf(member);
    reward.ItemNum = static_cast<std::uint8_t>(items.size());
    reward.ItemCategories = engine::List<std::uint8_t>(items.size());
    reward.ItemIds = engine::List<std::uint32_t>(items.size());
    reward.ItemNums = engine::List<std::uint8_t>(items.size());
    for (std::size_t i = 0; i < items.size(); ++i) {
        reward.ItemCategories[i] = items[i][0];
        reward.ItemIds[i] = items[i][1];
        reward.ItemNums[i] = items[i][2];
    }
    Tell(reward, member);
}

void BattleRoom::ChangeArea(std::int32_t member, std::uint8_t area) {
    const auto before = areas.find(member);
    const std::uint8_t left = before == areas.end() ? 0 : before->second;
    areas[member] = area;
    const auto hand = [&](std::uint8_t id, std::int32_t next) {
        AreaOwenerChangeElementSocketType change;
        change.AreaId = id;
        change.PrevOwenerId = static_cast<std::uint32_t>(areaOwners[id]);
        change.NextOwenerId = static_cast<std::uint32_t>(next);
        areaOwners[id] = next;
        Tell(change);
    };
    if (left != 0 && left != area && areaOwners[left] == member) {
        const auto heir = std::ranges::find_if(areas, [&](const auto& place) { return place.second == left; });
        hand(left, heir == areas.end() ? 0 : heir->first);
    }
    if (area != 0 && areaOwners[area] == 0) hand(area, member);
}

void BattleRoom::OnLeave(std::int32_t member) {
    const bool wasHost = !members.empty() && *members.begin() == member;
    ChangeArea(member, 0);
    areas.erase(member);
    members.erase(member);
    actors.erase(member);
    players.erase(IdOf(member));
    blobs.erase(member);
    if (!wasHost || members.empty()) return;
    const std::vector<std::int32_t> host{*members.begin()};
    send(0, Keys::EvLobbyAction,
         {{Keys::EvLobbyActionOwnerId, 0},
          {Keys::EvLobbyActionType, static_cast<std::uint8_t>(Keys::LobbyAction::HostChange)},
          {Keys::EvLobbyActionParam, host}});
}

}  // namespace localworld
