#include "localworld/game/Progress.h"

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"

namespace localworld {

namespace {

constexpr std::uint32_t dailyQuest = 11, eventQuest = 12;  // of QuestType
constexpr std::int64_t missionsOfADay = 3;

/// All the quests that the row names, each as often as it asks.
bool HasCleared(const Account& player, const std::string& sheet, std::int64_t id, const char* quests,
                const char* numbers) {
    const auto ids = SheetNumbers(sheet, {id}, quests), counts = SheetNumbers(sheet, {id}, numbers);
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const std::int64_t needed = i < counts.size() ? std::max<std::int64_t>(counts[i], 1) : 1;
        if (player.Times(Deed::QuestWon, static_cast<std::uint32_t>(ids[i])) < needed) return false;
    }
    return true;
}

void OpenQuests(Account& player, std::uint32_t now) {
    for (const std::int64_t id : SheetKeys("QuestBattleList")) {
        const auto qID = static_cast<std::uint32_t>(id);
        const auto cell = [&](const char* column) { return Number("QuestBattleList", {id}, column); };
        const bool isErased = !SheetNumbers("QuestBattleList", {id}, "EraseClearQuests").empty() &&
                              HasCleared(player, "QuestBattleList", id, "EraseClearQuests", "EraseClearNumber");
        const bool isOpen =
            !isErased && IsRunning("QuestBattleList", id, now) && player.user.gPoint >= cell("RequireGrPoint") &&
            HasCleared(player, "QuestBattleList", id, "RequireClearQuests", "RequireClearNumber");
        auto* quest = Find(player.quests, [&](const auto& one) { return one.qID == qID; });
        if (!isOpen) {
            // A battle that began in time may be ended.
            if (quest && quest->qState != Started)
                Remove(player.quests, [&](const auto& one) { return one.qID == qID; });
            continue;
        }
        if (!quest) {
            Append(player.quests, {.qID = qID, .qState = Open, .clears = player.Times(Deed::QuestWon, qID)});
            quest = &player.quests.back();
        }
        const std::uint32_t type = cell("QuestType");
        quest->tEnd = type == dailyQuest ? Midnight(now) : type == eventQuest ? cell("EndTime") : 0;
    }
}

void OpenWorlds(Account& player) {
    for (const std::int64_t id : SheetKeys("WorldBattleList")) {
        const auto wID = static_cast<std::uint32_t>(id);
        if (Find(player.worlds, [&](const auto& world) { return world.wID == wID; }) ||
            !HasCleared(player, "WorldBattleList", id, "RequireClearQuests", ""))
            continue;
        std::vector<std::uint32_t> boxes;
        for (const std::int64_t box : SheetNumbers("WorldBattleList", {id}, "TreasureList"))
            boxes.push_back(static_cast<std::uint32_t>(box));
        Append(player.worlds, {.wID = wID, .wState = Open, .rewards = boxes, .maps = List<std::int64_t>(4)});
    }
}

void OpenMissions(Account& player) {
    const auto isTaken = [&](std::int64_t id) {
        return Find(player.missions, [&](const auto& one) { return one.msID == id && one.msState == Taken; }) !=
               nullptr;
    };
    for (const std::int64_t id : SheetKeys("MissionList")) {
        if (Find(player.missions, [&](const auto& mission) { return mission.msID == id; }) ||
            !std::ranges::all_of(SheetNumbers("MissionList", {id}, "MissionToOpen"), isTaken))
            continue;
        const auto cell = [&](const char* column) { return Number("MissionList", {id}, column); };
        // What he did before it opened counts: nobody wins a quest again to hear that he has won it.
        const std::uint32_t needed = std::max(cell("CheckY"), 1u);
        const std::uint32_t did = player.Times(static_cast<Deed>(cell("CheckType")), cell("CheckX"));
        Append(player.missions,
               {.msID = static_cast<std::uint8_t>(id),
                .msState = did < needed ? Running : Done,
                .num = std::min(did, needed),
                .nummax = needed,
                .nu = 1});
    }
    for (const std::int64_t id : SheetKeys("AchievementList"))
        if (!Find(player.achievements, [&](const auto& one) { return one.acID == id; }))
            Append(player.achievements, {.acID = static_cast<std::uint8_t>(id)});
}

/// Others every day, in turn. A clock that was ahead and is set right begins another day, too.
void RenewDailyMissions(Account& player, std::uint32_t now) {
    if (!player.dmissions.empty() && player.dmissions[0].tEnd == Midnight(now)) return;
    // Whose program ended before it asked for the reward gets it now.
    for (auto& mission : player.dmissions)
        if (mission.dmState == Done) PayMission(player, mission);
    const auto all = SheetKeys("DailyMissionList");
    std::vector<Container::DailyMission> today;
    for (std::int64_t i = 0; i < std::min(missionsOfADay, std::ssize(all)); ++i) {
        const std::int64_t id = all[(now / secondsOfDay + static_cast<std::size_t>(i)) % all.size()];
        today.push_back({.jID = player.user.jID,
                         .dmID = static_cast<std::uint16_t>(id),
                         .nummax = Number("DailyMissionList", {id}, "CheckY"),
                         .tEnd = Midnight(now),
                         .nu = 1});
    }
    player.dmissions = today;
}

/// Points for company count for a day and for a week.
void RenewMatchingPoints(Account& player, std::uint32_t now) {
    constexpr std::uint32_t bonuses = 1;  // the row in both sheets
    auto& points = player.resultMP;
    if (Midnight(player.lastParty) != Midnight(now)) points.mPointD = 0;
    if (WeekOf(player.lastParty) != WeekOf(now)) points.mPointW = 0;
    points.mBonusIDD = points.mBonusIDW = bonuses;
}

/// The menu of the gold shop ends at midnight, that for orbs with the week.
void Restock(Account& player, std::uint32_t now) {
    for (auto& bought : player.purchases)
        if ((Midnight(bought.lastpur) != Midnight(now) && HasRow("ShopMenuListPayInGold", {bought.shID})) ||
            (WeekOf(bought.lastpur) != WeekOf(now) && HasRow("ShopMenuListPayInOrb", {bought.shID})))
            bought.purcnt = 0;
}

/// Each rank takes 100 points more than the one before: 100, 300, 600, ...
void Promote(Account& player) {
    std::uint32_t rank = 0;
    for (std::uint64_t needed = 100; player.user.gPoint >= needed; needed += 100 * (rank + 1)) ++rank;
    player.user.gRank = std::max(player.user.gRank, rank);
}

void RememberOwned(Account& player) {
    for (const auto& piece : player.equipments) {
        auto& seen =
            Get(player.seenEquipments, [&](const auto& one) { return one.iID == piece.iID; }, {.iID = piece.iID});
        seen.syLV = std::max(seen.syLV, piece.syLV), seen.eLV = std::max(seen.eLV, piece.eLV);
    }
    for (const auto& item : player.items) {
        auto& seen = Get(player.seenItems, [&](const auto& one) { return one.iID == item.iID; }, {.iID = item.iID});
        seen.num = std::max(seen.num, item.num);
    }
}

}  // namespace

std::uint32_t Midnight(std::uint32_t now) { return (now / secondsOfDay + 1) * secondsOfDay; }
std::uint32_t WeekOf(std::uint32_t now) { return (now / secondsOfDay + 3) / 7; }  // 1970 began with a Thursday

void BeginWeek(Account& player) {
    constexpr std::uint32_t weekly = 2;  // of MissionType
    for (auto& mission : player.missions) {
        if (mission.msState == Running || Number("MissionList", {mission.msID}, "MissionType") != weekly) continue;
        // Taken later, it would bar the new week's.
        if (mission.msState == Done) player.GiveItemSet(Number("MissionList", {mission.msID}, "ItemSetId"));
        mission.msState = Running, mission.num = 0, mission.nu = 1;
    }
}

bool IsRunning(const std::string& sheet, std::int64_t id, std::uint32_t now, const char* start, const char* end) {
    const std::uint32_t last = Number(sheet, {id}, end);
    return Number(sheet, {id}, start) <= now && (last == 0 || now < last);
}

void CatchUp(Account& player, std::uint32_t now) {
    OpenQuests(player, now);
    OpenWorlds(player);
    OpenMissions(player);
    RenewDailyMissions(player, now);
    RenewMatchingPoints(player, now);
    RememberOwned(player);
    Promote(player);
    Restock(player, now);
    // Some answers hold the skills in one list.
    std::vector<Container::Skill> skills = player.askills.Copy();
    skills.insert(skills.end(), player.pskills.begin(), player.pskills.end());
    player.skills = skills;
}

}  // namespace localworld
