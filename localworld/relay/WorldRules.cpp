#include "localworld/relay/WorldRules.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/PlayerRules.h"
#include "localworld/relay/RoomTables.h"
#include "localworld/relay/StatusRules.h"

using namespace Ostravins;

namespace localworld {

namespace {
constexpr std::int32_t travelTime = 450;  // room frames, with the word that he is there
}

WorldRules::WorldRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ActorAreaChangeElementSocketType>([this](std::int32_t member, const auto& change) {
        if (!SpeaksFor(member, change.ChangeActorId)) return;
        if (Fighter* fighter = room.Find(change.ChangeActorId)) fighter->area = change.AreaId;
        if (PlayerFighter* player = room.players->Find(change.ChangeActorId)) player->arrival = room.Now() + travelTime;
        if (change.ChangeActorId == BattleRoom::IdOf(member)) ChangeArea(member, change.AreaId);
        room.Tell(change);
    });
    room.On<WorldRequestSyncActorSocketType>([this](std::int32_t member, const auto& request) {
        Show(member, request.ActorId);
    });
    room.On<WorldPartyOrderSocketType>([this](std::int32_t member, const auto& order) { Order(member, order); });
    room.On<UpdatePartySettingSocketType>([this](std::int32_t member, const auto& setting) {
        styles[member] = setting.PlayStyle;
        room.Tell(setting);
    });
    room.On<BattleChatSocketType>([this](std::int32_t member, const auto& word) {
        if (room.Type() != BattleType::World || word.TargetType != ChatTargetType::Party) return room.Tell(word);
        const std::uint16_t id = PartyOf(member);  // none: he has just left it
        for (const std::int32_t other : id != 0 ? parties[id].members : std::vector{member}) room.Tell(word, other);
    });
}

void WorldRules::OnReady(std::int32_t member, const ActorSocketType& actor) {
    for (const auto& [area, owner] : owners)
        if (owner != 0) TellOwner(area, 0, owner, member);
    ChangeArea(member, room.players->Of(member)->area);
    if (room.Type() != BattleType::World) return;
    const auto& players = room.players->All();
    WorldGetAllPlayerIdsSocketType all;
    all.PlayerNum = static_cast<std::uint8_t>(players.size());
    all.PlayerIds = engine::List<std::uint32_t>(players.size());
    all.ViewerIds = engine::List<std::uint32_t>(players.size());
    all.Levels = engine::List<std::uint8_t>(players.size());
    all.PlayStlyles = engine::List<std::uint8_t>(players.size());
    std::size_t i = 0;
    for (const auto& [number, player] : players) {
        all.PlayerIds[i] = static_cast<std::uint32_t>(number);
        all.ViewerIds[i] = static_cast<std::uint32_t>(player.viewerID);
        all.PlayStlyles[i] = static_cast<std::uint8_t>(styles[number]);
        all.Levels[i++] = static_cast<std::uint8_t>(player.level);
    }
    room.Tell(all, member);
    TellParties(member);
    // Whose visit broke off goes on with his party.
    for (auto& [id, party] : parties)
        if (party.away.erase(actor.ViewerId) > 0 && actor.JoinType == BattleJoinType::WorldRecovery &&
            party.members.size() < static_cast<std::size_t>(RoomConstants().WorldPartyMemberMax))
            Enter(id, {member});
}

void WorldRules::TellParties(std::int32_t receiver) {
    WorldGetAllPartyInfosSocketType formed;
    std::vector<std::uint16_t> ids;
    std::vector<std::uint8_t> sizes;
    std::vector<engine::List<std::uint32_t>> people;
    for (const auto& [id, party] : parties) {
        if (party.members.size() < 2) continue;
        ids.push_back(id);
        sizes.push_back(static_cast<std::uint8_t>(party.members.size()));
        people.push_back(std::vector<std::uint32_t>(party.members.begin(), party.members.end()));
    }
    if (ids.empty()) return;
    formed.PartyNum = static_cast<std::uint8_t>(ids.size());
    formed.PartyIds = std::move(ids), formed.PartyMemberNums = std::move(sizes),
    formed.PartyMemberIds = std::move(people);
    room.Tell(formed, receiver);
}

/// Also of those who are gone: whoever asks waits for it.
void WorldRules::Show(std::int32_t member, std::uint32_t id) {
    if (OstravinsSharedUtil::GetTypeFromActorId(id) == ActorType::Player)
        return room.players->Describe(
            static_cast<std::int32_t>(OstravinsSharedUtil::ConvertActorIdToWithoutType(id)), member);
    const Fighter* enemy = room.Find(id);
    WorldSyncEnemySocketType state;
    state.ActorNr = member;
    state.ActorId = OstravinsSharedUtil::ConvertActorIdToWithoutType(id);
    state.IsActive = enemy && !enemy->IsDead();
    if (state.IsActive) StatusRules::Show(*enemy, state);
    room.Tell(state, member);
}

/// His client thinks for the summoned monsters there.
void WorldRules::TellOwner(std::uint8_t area, std::int32_t before, std::int32_t owner, std::int32_t receiver) {
    AreaOwenerChangeElementSocketType change;
    change.AreaId = area;
    change.PrevOwenerId = static_cast<std::uint32_t>(before);
    change.NextOwenerId = static_cast<std::uint32_t>(owner);
    room.Tell(change, receiver);
}

void WorldRules::ChangeArea(std::int32_t member, std::uint8_t area) {
    for (auto& [left, owner] : owners) {
        if (owner != member || left == area) continue;
        owner = 0;
        for (const auto& [other, player] : room.players->All())
            if (owner == 0 && other != member && player.area == left) owner = other;
        TellOwner(left, member, owner);
    }
    if (area == 0 || (owners[area] != 0 && owners[area] != member)) return;
    // With each way, also one that leads back, his client forgets that it thinks for somebody.
    const std::int32_t before = std::exchange(owners[area], member);
    TellOwner(area, before, member, before);
}

void WorldRules::OnLeave(std::int32_t member) {
    ChangeArea(member, 0);
    styles.erase(member);
    if (const std::uint16_t id = PartyOf(member)) parties[id].away.insert(room.players->Of(member)->viewerID);
    LeaveParty(member);
}

// --- parties

std::uint16_t WorldRules::PartyOf(std::int32_t member) const {
    for (const auto& [id, party] : parties)
        if (std::ranges::find(party.members, member) != party.members.end()) return id;
    return 0;
}

bool WorldRules::StandsBy(std::int32_t member, const std::map<std::int32_t, std::int32_t>& fighters) const {
    const std::uint16_t party = PartyOf(member);
    const Fighter* me = room.players->Of(member);
    const auto sight = room.Script()["sync"]["far"].get<float>();
    return party != 0 && me && std::ranges::any_of(fighters, [&](const auto& one) {
               const Fighter* other = room.players->Of(one.first);
               return other && PartyOf(one.first) == party && engine::Distance(other->position, me->position) < sight;
           });
}

void WorldRules::Tell(std::uint16_t id, PartyUpdateFactor factor) {
    const Party& party = parties[id];
    UpdatePartyConditionSocketType state;
    state.UpdateFactor = factor;
    state.PartyId = id;
    state.LeaderActorId = static_cast<std::uint32_t>(party.members[0]);
    state.PlayerNum = static_cast<std::uint8_t>(party.members.size());
    state.PlayerIds = std::vector<std::uint32_t>(party.members.begin(), party.members.end());
    room.Tell(state);
}

void WorldRules::Order(std::int32_t member, const WorldPartyOrderSocketType& order) {
    if (order.OrderType == PartyOrderType::Join)
        return JoinParty(member, static_cast<std::int32_t>(order.TargetActorId));
    if (order.OrderType == PartyOrderType::Leave) return LeaveParty(member);
    room.Tell(order);
}

void WorldRules::JoinParty(std::int32_t member, std::int32_t host) {
    if (!room.players->Of(host) || host == member) return;
    const std::uint16_t former = PartyOf(member);
    std::uint16_t id = PartyOf(host);
    // A leader brings his party along.
    const bool isLeader = former != 0 && parties[former].members.size() > 1 && parties[former].members[0] == member;
    const std::vector<std::int32_t> comers = isLeader ? parties[former].members : std::vector{member};
    const std::size_t size = comers.size() + (id == 0 ? 1 : parties[id].members.size());
    // Whoever finds it full, or is in it already, stays where he is.
    if ((id != 0 && id == former) || size > static_cast<std::size_t>(RoomConstants().WorldPartyMemberMax)) return;
    if (id == 0) parties[id = ++lastParty].members = {host};
    if (isLeader) parties[id].away.merge(parties[former].away), parties.erase(former);
    else LeaveParty(member);
    Enter(id, comers);
}

void WorldRules::Enter(std::uint16_t id, const std::vector<std::int32_t>& comers) {
    std::vector<std::int32_t>& members = parties[id].members;
    const bool isNew = members.size() < 2;
    members.insert(members.end(), comers.begin(), comers.end());
    if (members.size() > 1)
        Tell(id, comers.size() > 1 ? PartyUpdateFactor::Combine
                 : isNew           ? PartyUpdateFactor::Create
                                   : PartyUpdateFactor::Join);
}

void WorldRules::LeaveParty(std::int32_t member) {
    const std::uint16_t id = PartyOf(member);
    if (id == 0) return;
    Party& party = parties[id];
    std::erase(party.members, member);
    if (!party.members.empty())
        Tell(id, party.members.size() > 1 ? PartyUpdateFactor::Leave : PartyUpdateFactor::Disband);
    if (party.members.size() + party.away.size() < 2) parties.erase(id);
}

}  // namespace localworld
