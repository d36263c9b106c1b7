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
    for (std::size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        if (player.Count(static_cast<std::uint32_t>(items[i])) < counts[i]) throw Refusal(notPossible);
    if (!player.PayGold(gold)) throw Refusal(notPossible);
    for (std::size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        player.TakeItem(static_cast<std::uint32_t>(items[i]), static_cast<std::uint32_t>(counts[i]));
}

std::uint32_t Price(const std::string& sheet, const std::vector<std::int64_t>& row, const char* column) {
    if (HasRow(sheet, row)) return Number(sheet, row, column);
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
        if (packed.iID != 0) player.Give(consumption, packed.iID, packed.num);
        packed.iID = packed.num = 0;
    }
    for (std::uint32_t slot = 0; slot < ids.size(); ++slot) {
        const std::uint32_t limit = Number("ItemList", {ids[slot]}, "BringLimit"),
                            count = std::min({wanted(slot), limit, player.Count(ids[slot])});
        player.TakeItem(ids[slot], count);
        auto& packed = *Find(player.portables, [&](const auto& one) { return one.slot == slot; });
        packed.iID = count > 0 ? ids[slot] : 0, packed.num = count;
    }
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
