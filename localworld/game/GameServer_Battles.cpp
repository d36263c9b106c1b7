#include "localworld/game/GameServer.h"
#include "localworld/game/Members.h"
#include "localworld/game/SheetNumbers.h"

namespace localworld {

std::uint32_t GameServer::FindBattle(Ostravins::BattleType type, std::uint32_t room, std::int64_t viewerID) {
    const std::lock_guard lock(mutex);
    if (const auto world = town.worldRooms.find(room);
        type == Ostravins::BattleType::World && world != town.worldRooms.end())
        return world->second.wID;
    if (const auto raid = town.raids.find(room); type == Ostravins::BattleType::Raid && raid != town.raids.end())
        return raid->second.raidID;
    if (type != Ostravins::BattleType::Quest) return 0;
    if (const auto party = town.rooms.find(room); party != town.rooms.end()) return party->second.shown.qID;
    const Account* player = accounts.ById(viewerID);
    const auto* quest =
        player ? Find(player->quests, [](const Container::QuestBody& body) { return body.qState == Started; })
               : nullptr;
    return quest ? quest->qID : 0;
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
        std::ranges::stable_partition(party->second.members,
                                      [&](const Room::Member& member) { return member.uID == viewerID; });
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

void GameServer::ReportBoss(std::uint32_t room, std::int64_t hp, std::int64_t maxHp) {
    const std::lock_guard lock(mutex);
    if (const auto raid = town.raids.find(room); raid != town.raids.end() && maxHp > 0)
        raid->second.hp = static_cast<std::int32_t>(hp * RaidRoom::fullHp / maxHp);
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
