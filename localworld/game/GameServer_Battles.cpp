#include "localworld/game/GameServer.h"
#include "localworld/game/Members.h"
#include "localworld/game/SheetNumbers.h"

namespace localworld {

std::uint32_t GameServer::FindBattle(Ostravins::BattleType type, std::uint32_t room, std::int64_t viewerID) {
    const std::lock_guard lock(mutex);
    // Whoever says that he fights where he isn't would take another's pay.
    const auto isIn = [&](const Room& one) { return viewerID == 0 || one.Has(static_cast<std::uint32_t>(viewerID)); };
    if (type == Ostravins::BattleType::Quest) {
        const auto party = town.rooms.find(room);
        return party != town.rooms.end() && isIn(party->second) ? party->second.shown.qID : 0;
    }
    if (type == Ostravins::BattleType::Raid) {
        const auto raid = town.raids.find(room);
        return raid != town.raids.end() && isIn(raid->second) ? raid->second.raidID : 0;
    }
    if (const auto world = town.worldRooms.find(room); world != town.worldRooms.end() && isIn(world->second))
        return world->second.wID;
    // Rooms are forgotten when this program ends, but not by who was there.
    const Account* player = accounts.ById(viewerID);
    const auto* world =
        player ? Find(player->worlds, [&](const auto& one) { return one.wState == Started && one.rNum == room; })
               : nullptr;
    return world ? world->wID : 0;
}

std::int64_t GameServer::LeaderOf(std::uint32_t room) {
    const std::lock_guard lock(mutex);
    const auto party = town.rooms.find(room);
    return party == town.rooms.end() ? 0 : party->second.Leader();
}

bool GameServer::TakePaidLife(std::int64_t viewerID) {
    const std::lock_guard lock(mutex);
    return town.paidLives.erase(viewerID) > 0;
}

void GameServer::Lead(std::uint32_t room, std::int64_t viewerID) {
    const std::lock_guard lock(mutex);
    if (const auto party = town.rooms.find(room); party != town.rooms.end())
        std::ranges::stable_partition(
            party->second.members, [&](const Room::Member& member) { return member.uID == viewerID; });
}

void GameServer::LeaveRoom(std::uint32_t room, std::int64_t viewerID) {
    const std::lock_guard lock(mutex);
    const auto leave = [&](auto& rooms) {
        const auto at = rooms.find(room);
        if (at == rooms.end()) return;
        auto& members = at->second.members;
        const auto left = std::erase_if(members, [&](const Room::Member& member) { return member.uID == viewerID; });
        if (left > 0 && members.empty()) rooms.erase(at);
    };
    leave(town.rooms), leave(town.worldRooms), leave(town.raids);
}

void GameServer::Rise(std::uint32_t room, std::int64_t viewerID, std::uint32_t level, std::uint32_t power) {
    const std::lock_guard lock(mutex);
    const auto rise = [&](auto& rooms) {
        if (const auto at = rooms.find(room); at != rooms.end())
            for (Room::Member& member : at->second.members)
                if (member.uID == viewerID) member.level = level, member.power = power;
    };
    rise(town.rooms), rise(town.worldRooms);
}

void GameServer::ReportBoss(std::uint32_t room, std::int64_t hp, std::int64_t maxHp) {
    const std::lock_guard lock(mutex);
    if (const auto raid = town.raids.find(room); raid != town.raids.end() && maxHp > 0)
        raid->second.hp = static_cast<std::int32_t>(hp * RaidRoom::fullHp / maxHp);
}

bool GameServer::ReopenRoom(std::uint32_t room) {
    const std::lock_guard lock(mutex);
    const auto party = town.rooms.find(room);
    if (party == town.rooms.end()) return false;
    QuestRoom& open = party->second;
    std::uint32_t& state = open.shown.rState;
    open.isListed = true;
    state |= fromBattle;
    if (open.Count() > 1) return true;
    // Who has begun alone wants no strangers.
    open.isForFriends = true;
    if ((state & forEvent) == 0) state = (state & ~std::uint32_t{forAll}) | forFriends;
    return false;
}

void GameServer::CloseRoom(std::uint32_t room) {
    const std::lock_guard lock(mutex);
    if (const auto party = town.rooms.find(room); party != town.rooms.end()) party->second.isListed = false;
    if (const auto raid = town.raids.find(room); raid != town.raids.end()) raid->second.hp = 0;
}

std::optional<Combatant> GameServer::FindCombatant(std::int64_t viewerID) {
    const std::lock_guard lock(mutex);
    Account* player = accounts.ById(viewerID);
    if (!player) return std::nullopt;
    Combatant combatant{.user = Portrait(*player, nullptr)};
    combatant.isLearning = !HasRead(*player, lastLesson);
    for (const Bond& bond : player->bonds)
        if (StateOf(player, bond.uID) == Friend) combatant.friends[bond.uID] = bond.fPoint;
    for (const auto& world : player->worlds)
        if (world.wState == Started) combatant.maps.assign(world.maps.begin(), world.maps.end());
    const Container::Job* job = player->PresentJob();
    if (!job) return combatant;
    combatant.experience = job->jExp;
    combatant.subEquips = SubEquipsOf(*player);
    combatant.magicKeys = player->Count(Number("SystemDefinesMaster", {1}, "MagicKeyID"));
    combatant.portables = player->portables.Copy();
    combatant.missions = player->dmissions.Copy();
    return combatant;
}

}  // namespace localworld
