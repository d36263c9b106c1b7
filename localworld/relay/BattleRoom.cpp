#include "localworld/relay/BattleRoom.h"

#include <nlohmann/json.hpp>
#include <ranges>

#include "battle/actors/Health.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/ServerClock.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/data/JsonFile.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/BuildingRules.h"
#include "localworld/relay/EnemyRules.h"
#include "localworld/relay/GimmickRules.h"
#include "localworld/relay/LobbyRules.h"
#include "localworld/relay/PlayerRules.h"
#include "localworld/relay/RewardRules.h"
#include "localworld/relay/RoomTables.h"
#include "localworld/relay/StatusRules.h"
#include "localworld/relay/WorldRules.h"
#include "masterdata/BattleRows.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocialMessages.h"

using namespace Ostravins;
using Keys = SocketConstants;
using Json = nlohmann::json;
using Result = OstravinsDamageParameter_DamageResult;

namespace localworld {

namespace {

constexpr std::uint32_t takesAll = 0xFFFFFFFF;  // an attack that leaves nothing

}  // namespace

std::shared_ptr<const Json> BattleRoom::LoadScript() {
    const std::string path = engine::ProgramFolder() + "/localworld/data/relay/battle.json";
    auto script = std::make_shared<const Json>(ReadJson(path));
    if (!script->is_object()) throw std::runtime_error(path + " tells no battle");
    return script;
}

BattleRoom::BattleRoom(RoomLink ways)
    : link(std::move(ways)),
      random(static_cast<std::uint32_t>(engine::RandomNumber())),
      script(LoadScript()),
      seed(static_cast<std::uint32_t>(engine::RandomNumber() >> 1)) {
    const auto add = [this]<class Rules>(engine::Own<Rules>& place) {
        place = engine::MakeOwn<Rules>(*this);
        rules.push_back(place.Get());
    };
    add(lobby), add(players), add(enemies), add(gimmicks), add(buildings), add(status), add(rewards), add(world);
}

BattleRoom::~BattleRoom() = default;

void BattleRoom::FindBattle(std::int64_t viewerID) {
    if (battleID != 0) return;
    std::string server, number;
    if (link.game) {
        OstravinsSharedUtil::GetRoomMode(link.name, server, type, number);
        battleID = link.game->FindBattle(type, OstravinsSharedUtil::GetRoomIdFromRoomName(link.name), viewerID);
    } else {
        battleID = Script()["quest"];
    }
}

std::uint32_t BattleRoom::IdOf(std::int32_t member) {
    return OstravinsSharedUtil::ConvertActorIdToWithType(static_cast<std::uint32_t>(member), ActorType::Player);
}

RoomFrame BattleRoom::Now() const {
    const std::int64_t passed = HasBegun() ? engine::ServerTicks() - startTime : 0;
    return RoomFrame{static_cast<std::int32_t>(passed * OstravinsSharedUtil::FramePerSecond / engine::TicksPerSecond)};
}

Fighter* BattleRoom::Find(std::uint32_t id) {
    for (RoomRules* theme : rules)
        if (Fighter* fighter = theme->Find(id)) return fighter;
    return nullptr;
}

void BattleRoom::OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data) {
    switch (code) {
        case Keys::EvReadyBattleScene: return Ready(sender, data);
        case Keys::EvSyncBattleScene: return Sync(sender, data);
        default: return lobby->OnEvent(sender, code, data);
    }
}

void BattleRoom::Ready(std::int32_t member, const Relay::Parameters& data) {
    const auto* record = Relay::Find<Relay::CustomValue>(data, Keys::EvActor);
    // Asked again after a break, he gets the answer that was on its way.
    if (!record || actors.contains(member)) return;
    ActorSocketType actor(record->Bytes);
    Step();  // what came before is part of what stands
    // Whose device took longer to load has to catch up with the party that he came with. Others are shown how it
    // stands.
    auto before = unheard.extract(member);
    if (before && actor.JoinType == BattleJoinType::Normal) blobs[member] = std::move(before.mapped());
    actor.ActorNr = member;
    bool isRecruiting = false;  // still, as in the lobby
    if (!HasBegun()) {
        FindBattle(actor.ViewerId);
        startTime = engine::ServerTicks();
        isRecruiting = link.game && type == BattleType::Quest &&
                       link.game->ReopenRoom(OstravinsSharedUtil::GetRoomIdFromRoomName(link.name));
        for (RoomRules* theme : rules) theme->OnBegin();
    }
    PlayerJoinBattleElementSocketType joined;
    joined.ActorNr = member;
    joined.ViewerId = actor.ViewerId;
    Tell(joined);
    actors[member] = {Keys::ActorSocketType, actor.Serialize()};
    for (RoomRules* theme : rules) theme->OnReady(member, actor);
    if (isRecruiting) {
        WorldPartyOrderSocketType order;
        order.OrderType = PartyOrderType::Recruit;
        Tell(order);
    }
    if (IsOver()) {  // while he was on his way
        GameResultElementSocketType end;
        end.Result = ResultOf(member);
        Tell(end, member);
    }

    std::vector<Relay::CustomValue> all;
    for (const auto& [number, value] : actors) all.push_back(value);
    const std::int64_t createdFrame =
        (startTime - engine::TicksAtUnixEpoch) / engine::TicksPerSecond * OstravinsSharedUtil::FramePerSecond;
    link.send(member, Keys::EvReadyBattleScene,
              {{Keys::EvRoomFrame, Count(Now())},
               {Keys::EvRoomCreatedUtcFrame, createdFrame},
               {Keys::EvActors, std::move(all)},
               {Keys::EvSeed, static_cast<std::int32_t>(seed)},
               {Keys::EvStartTime, startTime},
               {Keys::EvHostActorId, Host()},
               {Keys::EvPartyMemberId, lobby->PlaceOf(member)},
               {Keys::EvCampaigns, enemies->Campaigns()},
               {Keys::EvSyncBlob, std::move(blobs[member])}});
    blobs.erase(member);
}

void BattleRoom::Tell(const ElementSocketType& message, std::int32_t receiver) {
    engine::ByteWriter writer;
    SyncBlob::Add(writer, message);
    const auto add = [&](std::vector<std::uint8_t>& blob) {
        blob.insert(blob.end(), writer.bytes.begin(), writer.bytes.end());
    };
    if (receiver != 0) return add(actors.contains(receiver) ? blobs[receiver] : unheard[receiver]);
    for (const std::int32_t member : members)
        if (actors.contains(member)) add(blobs[member]);
        else if (type == BattleType::Quest) add(unheard[member]);
}

void BattleRoom::Step() {
    if (HasBegun() && !IsOver())
        for (RoomRules* theme : rules) theme->OnStep();
    for (auto& [receiver, blob] : std::exchange(blobs, {}))
        link.send(receiver, Keys::EvSyncBattleScene,
                  {{Keys::EvSyncBlob, std::move(blob)}, {Keys::EvRoomFrame, Count(Now())}});
}

void BattleRoom::Sync(std::int32_t member, const Relay::Parameters& data) {
    const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
    if (!blob || !actors.contains(member)) return;
    SyncBlob::ReadAsRoom(*blob, [&]<class Message>(Message& message) {
        message.ActorNr = member;  // nobody speaks for another
        if constexpr (std::same_as<Message, ActorHitAttackElementSocketType>) {
            return DecideHit(member, message);
        } else {
            if (const auto taken = handlers.find(message.Kind); taken != handlers.end())
                return taken->second(member, message);
                // What clients can't read would hide all that follows it.
#define IS_READ(KindName, Type) || std::same_as<Message, Type>
            if constexpr (false SYNC_KINDS_TO_CLIENTS(IS_READ)) Tell(message);
#undef IS_READ
        }
    });
}

Result BattleRoom::Reckon(const ActorHitAttackElementSocketType& hit, Fighter& reporter, Fighter& offense,
                          Fighter& defense) {
    Result result;
    // The reporting client has drawn its numbers already: the room draws the same ones, and as many.
    OstravinsXorShift& draws = reporter.numbers->CalcDamageRandom();
    const OstravinsXorShift before = draws;
    draws.RecordCount();
    if (hit.IsHeal) {
        Master::HealParamMasterData row;
        HealParameter heal;
        result.RemainHp = defense.Hp();  // what nobody knows heals nothing
        const auto sheet = RoomSheets().GetAccessor<Master::HealParamMasterData>(TableDefines::HealParamDataNameCrc32);
        if (sheet && sheet->FindCompositeKey(hit.ActionId, hit.ActionLevel, row)) {
            heal.SetFromMaster(row);
            result.CalcHeal(offense.numbers->CalcDamageRandom(), *offense.numbers, *defense.numbers, heal, Now());
        }
    } else {
        Master::DamageParamMasterData row;
        AttackParameter attack;
        const auto& sheet = RoomTables().DamageParamAccessor();
        if (sheet && sheet->FindCompositeKey(hit.ActionId, hit.ActionLevel, row)) attack.SetFromMaster(row);
        else attack.Reset();
        attack.RiseId = hit.RiseId;
        result.CalcNormalAttack(hit.CalcTime, draws, *offense.numbers, *defense.numbers, attack, hit.IsBackAttack,
                                RoomConstants(), Now(), hit.UseDamageEquipParamType);
        if (hit.ActionId == takesAll) result.Damage = defense.Hp(), result.RemainHp = 0;
    }
    if (draws.GetRecordCount() != hit.RandCount) {
        draws = before;
        for (int i = 0; i < hit.RandCount; ++i) draws.Rand();
    }
    return result;
}

void BattleRoom::DecideHit(std::int32_t member, const ActorHitAttackElementSocketType& hit) {
    Fighter *reporter = players->Find(IdOf(member)), *offense = Find(hit.OffenseActorNr);
    if (IsOver() || !reporter || !offense) return;
    for (RoomRules* theme : rules) {
        Fighter* defense = theme->Find(hit.DefenseActorNr);
        if (!defense) continue;
        if (defense->IsDead()) return;
        // Players don't hurt each other, and of what hurts one tells his own device.
        if (!hit.IsHeal && theme == players.Get() && defense != reporter) return;
        const Result result = Reckon(hit, *reporter, *offense, *defense);
        defense->Total().ApplyDamage(result.Damage, result.RemainHp, hit.IsHeal, result.MinHp);

        ActorGiveDamageElementSocketType told(hit, result);
        Fighter* owner = buildings->OwnerOf(hit.OffenseActorNr);
        told.OffenseOwnerActorID = owner ? owner->id : 0;
        Tell(told);
        // As each client does when it hears of it.
        ActorParamContainer& drainer = owner ? *owner->numbers : *offense->numbers;
        if (told.DrainHpPercent > 0) Health::Drain(drainer, result.Damage * told.DrainHpPercent / 100);
        if (told.KillDrainHpPercent > 0)
            Health::Drain(drainer, drainer.GetTotalParameter().MaxHp * told.KillDrainHpPercent / 100);
        if (hit.IsHeal) {
            Health::Cure(*defense->numbers, told.HealAttribute);
        } else {
            theme->OnHurt(*defense, member, result.Damage);
            status->OnHit(hit, result, *offense, *defense);
        }
        if (!defense->IsDead()) return;
        Health::Fall(*defense->numbers);
        theme->OnFall(*defense, member);
        return;
    }
}

void BattleRoom::End(BattleResultType how, std::uint32_t lastTarget, std::uint32_t lastAttacker) {
    if (IsOver()) return;
    result = how;
    witnesses = members;
    for (RoomRules* theme : rules) theme->OnEnd(result);
    if (link.game) link.game->CloseRoom(OstravinsSharedUtil::GetRoomIdFromRoomName(link.name));
    GameResultElementSocketType message;
    message.Result = result;
    message.FinalTargetId = lastTarget;
    message.FinalAttackerId = lastAttacker;
    Tell(message);
}

BattleResultType BattleRoom::ResultOf(std::int32_t member) const {
    return IsOver() && !witnesses.contains(member) ? BattleResultType::Failed : result;
}

void BattleRoom::OnJoin(std::int32_t member) { members.insert(member); }

std::int32_t BattleRoom::Ruler() const {
    const std::int64_t viewer = link.party != 0 ? link.game->LeaderOf(link.party) : 0;
    // Who has started the game anew is here twice for a moment.
    const auto ruler = std::find_if(members.rbegin(), members.rend(), [&](std::int32_t member) {
        return viewer != 0 && link.viewerOf(member) == viewer;
    });
    return ruler == members.rend() ? 0 : *ruler;
}

std::int32_t BattleRoom::Host() const {
    if (const std::int32_t ruler = Ruler(); ruler != 0) return ruler;
    if (const std::int32_t told = Told(); members.contains(told) && !HasFinished(told)) return told;
    const auto first = std::ranges::find_if(members, [this](std::int32_t member) { return !HasFinished(member); });
    return first != members.end() ? *first : 0;
}

std::int32_t BattleRoom::Told() const {
    return link.properties ? Relay::FindNumber<std::int32_t>(*link.properties, Relay::OstravinsSocket::SetRoomOwener)
                           : 0;
}

void BattleRoom::OnAway(std::int32_t member) {
    if (finished.contains(member)) return;
    for (RoomRules* theme : rules) theme->OnAway(member);
}

void BattleRoom::OnLeave(std::int32_t member) {
    Dismiss(member);
    finished.erase(member);
    members.erase(member);
    actors.erase(member);
    blobs.erase(member);
    unheard.erase(member);
}

void BattleRoom::OnFinish(std::int32_t member) {
    if (type == BattleType::World) return;  // there he goes at once
    if (const PlayerFighter* player = players->Of(member); player && link.game && type == BattleType::Quest)
        link.game->LeaveRoom(OstravinsSharedUtil::GetRoomIdFromRoomName(link.name), player->viewerID);
    Dismiss(member);
}

void BattleRoom::Dismiss(std::int32_t member) {
    if (HasFinished(member)) return;
    const std::int32_t formerHost = Told() != 0 ? Told() : Host();
    // From the last rules first: they may still ask the first ones who he is.
    for (RoomRules* theme : rules | std::views::reverse) theme->OnLeave(member);
    finished.insert(member);
    const std::int32_t host = Host();
    if (host == 0 || host == formerHost) return;
    if (link.party != 0) link.game->Lead(link.party, link.viewerOf(host));
    link.publish({{Relay::OstravinsSocket::SetRoomOwener, host}});
    lobby->TellHost();
    if (type == BattleType::World || !HasBegun()) return;
    UpdatePartyConditionSocketType message;
    message.UpdateFactor = PartyUpdateFactor::Leave;
    message.LeaderActorId = static_cast<std::uint32_t>(host);
    Tell(message);
}

void BattleRoom::OnLost(std::int64_t viewerID) {
    for (RoomRules* theme : rules) theme->OnLost(viewerID);
}

}  // namespace localworld
