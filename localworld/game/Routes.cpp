#include "localworld/game/Routes.h"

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

void PayGems(Account& player, const std::string& sheet, std::int64_t id, const char* column) {
    if (!player.PayGems(Number(sheet, {id}, column))) throw Refusal(notPossible);
}

void Pack(Account& player, const List<std::uint32_t>& ids, const std::function<std::uint32_t(std::size_t)>& wanted) {
    for (const auto& packed : player.portables)
        if (packed.iID != 0) player.Give(5, packed.iID, packed.num);
    std::vector<Container::PortableItem> bag;
    for (std::uint32_t i = 0; i < ids.size(); ++i) {
        const std::uint32_t limit = Number("ItemList", {ids[i]}, "BringLimit"),
                            count = std::min({wanted(i), limit, player.Count(ids[i])});
        player.TakeItem(ids[i], count);
        bag.push_back({.slot = i, .iID = count > 0 ? ids[i] : 0, .num = count});
    }
    player.portables = bag;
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
