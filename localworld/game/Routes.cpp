#include "localworld/game/Routes.h"

#include "engine/Log.h"
#include "localworld/game/SheetNumbers.h"

namespace localworld {

using Ostravins::WebApi::WebApiError;

Routes::Routes() {
    AddAccount();
    AddHome();
    AddStories();
    AddMissions();
    AddCollection();
    AddPresents();
    AddShop();
    AddGacha();
    AddPurchase();
    AddQuests();
    AddRooms();
    AddResults();
    AddWorlds();
    AddEquipment();
    AddDecks();
    AddSkills();
    AddItems();
    AddPlayers();
    AddClans();
}

const Route* Routes::Named(const std::string& name) const {
    const auto route = all.find(name);
    return route == all.end() ? nullptr : &route->second;
}

void Pay(Account& player, std::uint32_t gold, const std::vector<std::int64_t>& items,
         const std::vector<std::int64_t>& counts) {
    if (!player.PayGold(gold)) throw Refusal(notPossible);
    for (std::size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        if (!player.TakeItem(static_cast<std::uint32_t>(items[i]), static_cast<std::uint32_t>(counts[i])))
            throw Refusal(notPossible);
}

std::uint32_t Price(const std::string& sheet, const std::vector<std::int64_t>& row, const char* column) {
    if (const std::int64_t price = SheetNumber(sheet, row, column, -1); price >= 0)
        return static_cast<std::uint32_t>(price);
    engine::LogError("the game server finds no price in " + sheet + " for " + std::to_string(row.front()));
    throw Refusal(notPossible);
}

void PayGems(Account& player, std::uint32_t price) {
    if (!player.PayGems(price)) throw Refusal(notPossible);
}

void Pack(Account& player, const List<std::uint32_t>& ids, const std::function<std::uint32_t(std::size_t)>& wanted) {
    constexpr std::uint32_t consumption = 5;  // a reward category
    for (std::uint32_t slot = 0; slot < ids.size(); ++slot) {
        auto& packed = Get(player.portables, [&](const auto& one) { return one.slot == slot; }, {.slot = slot});
        if (packed.num != 0) player.Give(consumption, packed.iID, packed.num);
    }
    for (std::uint32_t slot = 0; slot < ids.size(); ++slot) {
        const std::uint32_t limit = Number("ItemList", {ids[slot]}, "BringLimit"),
                            count = std::min({wanted(slot), limit, player.Count(ids[slot])});
        player.TakeItem(ids[slot], count);
        auto& packed = *Find(player.portables, [&](const auto& one) { return one.slot == slot; });
        packed.iID = ids[slot], packed.num = count;
    }
}

const Room::Member* Room::Find(std::uint32_t uID) const {
    const auto member = std::ranges::find(members, uID, &Member::uID);
    return member == members.end() ? nullptr : &*member;
}

void EnterRoom(Visit& visit, Room& room, std::size_t limit, WebApiError::Supported whenFull) {
    const std::uint32_t uID = visit.player->Id();
    LeaveRooms(visit.town, uID, &room);
    if (room.Has(uID)) return;  // he comes back
    if (room.members.size() >= limit) throw Refusal(whenFull);
    std::uint32_t slot = 0;
    while (std::ranges::find(room.members, slot, &Room::Member::slot) != room.members.end()) ++slot;
    room.members.push_back({uID, slot, visit.now});
}

template <class Rooms>
static void Leave(Rooms& rooms, std::uint32_t uID, const Room* stays) {
    for (auto at = rooms.begin(); at != rooms.end();) {
        Room& room = at->second;
        const bool hasLeft =
            &room != stays && std::erase_if(room.members, [&](const auto& one) { return one.uID == uID; }) > 0;
        at = hasLeft && room.members.empty() ? rooms.erase(at) : std::next(at);
    }
}

void LeaveRooms(Town& town, std::uint32_t uID, const Room* stays) {
    Leave(town.rooms, uID, stays), Leave(town.worldRooms, uID, stays), Leave(town.raids, uID, stays);
}

void LeaveLobby(Visit& visit) {
    const auto isStarted = [](const auto& quest) { return quest.qState == Started; };
    if (!Find(visit.player->quests, isStarted)) Leave(visit.town.rooms, visit.player->Id(), nullptr);
}

Container::Job& JobOf(Account& player, std::uint32_t jID) {
    auto* job = Find(player.jobs, [&](const auto& one) { return one.jID == jID; });
    if (!job) throw Refusal(notPossible);
    return *job;
}

Container::QuestBody& QuestOf(Visit& visit, std::uint32_t qID) {
    auto* quest = Find(visit.player->quests, [&](const auto& body) { return body.qID == qID; });
    if (!quest || quest->qState == 0) throw Refusal(WebApiError::Supported::NotQuestRelease);
    return *quest;
}

}  // namespace localworld
