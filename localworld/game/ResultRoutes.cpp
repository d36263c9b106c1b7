// How a battle begins and what it brings.

#include "framework/CRC32.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Quest.h"
#include "webapi/Raid.h"
#include "webapi/World.h"

namespace localworld {

using namespace Ostravins::WebApi::Quest;
using namespace Ostravins::WebApi::World;
using Ostravins::WebApi::WebApiError;

namespace {

struct Prize : Container::ResultRewardItem {
    bool isRare = false;
};

/// What comes out of a reward box: each of its things by its own odds.
std::vector<Prize> GiveBox(Visit& visit, std::int64_t box) {
    std::vector<Prize> given;
    for (std::int64_t row = 1; box != 0; ++row) {
        const auto cell = [&](const char* column) { return Number("RewardData", {box, row}, column); };
        const std::uint32_t category = cell("CategoryID");
        if (category == 0) break;
        if (visit.town.random() % 100 >= cell("EmissionRate")) continue;
        const std::int64_t number = visit.player->Give(category, cell("ValueID"), cell("Quantity"));
        given.push_back({{.cID = category, .iID = cell("ValueID"), .num = cell("Quantity"), .tAid = number},
                         cell("RarityType") > 1});
    }
    return given;
}

/// The room's word on that battle, which counts once. Without it nothing was won.
BattleReport TakeReport(Visit& visit, bool isWorld, std::uint32_t battleID) {
    auto report = visit.town.reports.extract(visit.player->viewerID);
    if (report.empty() || report.mapped().isWorld != isWorld || report.mapped().battleID != battleID) return {};
    return std::move(report.mapped());
}

/// Enemies count for missions and for the book of all that was ever met.
void CountBeaten(Account& player, const BattleReport& report) {
    for (const std::uint32_t enemy : report.beaten) {
        player.Did(Deed::EnemyBeaten, enemy);
        ++Get(player.seenEnemies, [&](const auto& one) { return one.enID == enemy; }, {.enID = enemy}).num;
    }
}

/// From his store, once all that was won lies there. What is used up there, too, keeps its place.
void FillPouch(Account& player) {
    for (auto& packed : player.portables) {
        const std::uint32_t limit = std::max(packed.num, Number("ItemList", {packed.iID}, "BringLimit")),
                            added = std::min(limit - packed.num, player.Count(packed.iID));
        player.TakeItem(packed.iID, added);
        packed.num += added;
    }
}

struct Gain {
    Container::ResultRewardParameter parameter;
    std::vector<Container::ResultRewardItem> gathered;
};

/// What was learned and gathered on the way is kept even in a lost battle.
Gain PayWay(Account& player, const BattleReport& report) {
    const auto points = [&] { return player.PresentJob() ? player.PresentJob()->sPoint : 0; };
    const std::uint32_t before = points();
    player.Learn(report.experience);
    player.golds.goldF += report.gold;
    Gain gain{{.jExp = report.experience,
               .jLV = player.PresentJob() ? player.PresentJob()->jLV : 1,
               .sPoint = points() - before,
               .gold = report.gold},
              {}};
    for (const auto& [category, id, count] : report.gathered)
        gain.gathered.push_back({.cID = category, .iID = id, .num = count, .tAid = player.Give(category, id, count)});
    for (const auto& [category, id, count] : report.used)
        if (category == static_cast<std::uint32_t>(Ostravins::RewardCategory::Special))
            player.TakeItem(id, std::min(count, player.Count(id)));
        else if (auto* packed = Find(player.portables, [&](const auto& one) { return one.iID == id && one.num > 0; }))
            packed->num -= std::min(packed->num, count);
    if (report.battleID != 0) player.user.fmID = 0;  // who has never come there hasn't used his meal
    CountBeaten(player, report);
    return gain;
}

/// The faster, the more.
std::uint32_t PointsFor(const BattleReport& report) {
    const auto levels = SheetNumbers("QuestBattleList", {report.battleID}, "ClearTimeLevels"),
               points = SheetNumbers("QuestBattleList", {report.battleID}, "GrPoint");
    std::size_t rank = 0;
    while (rank < levels.size() && report.seconds > levels[rank]) ++rank;
    return points.empty() ? 0 : static_cast<std::uint32_t>(points[std::min(rank, points.size() - 1)]);
}

/// For being fast, for company, and for never having been raised again.
List<Container::ResultRewardBonusNum> GiveBonuses(Visit& visit, const BattleReport& report) {
    constexpr std::uint32_t rareChest = 2;
    const auto levels = SheetNumbers("QuestBattleList", {report.battleID}, "ClearTimeLevels"),
               boxes = SheetNumbers("QuestBattleList", {report.battleID}, "RewardboxN");
    const bool isEarned[] = {
        !levels.empty() && report.seconds <= levels[0], !report.partners.empty(), report.continues == 0};
    std::vector<Container::ResultRewardBonusNum> bonuses;
    for (std::uint32_t i = 0; i < std::min(std::size(isEarned), boxes.size()); ++i)
        if (isEarned[i])
            for (const auto& thing : GiveBox(visit, boxes[i]))
                bonuses.push_back({.boID = i + 1,
                                   .bType = thing.isRare ? rareChest : 0,
                                   .cID = thing.cID,
                                   .iID = thing.iID,
                                   .num = thing.num});
    return bonuses;
}

/// What fighting side by side is worth, a day and a week long: the points, the steps they have reached, and the gifts
/// for those that were reached now.
void Match(Visit& visit, const BattleReport& report, QuestEndResponse& answer) {
    Account& player = *visit.player;
    auto& points = player.resultMP;
    std::vector<Container::Matching> matchings;
    for (const std::int64_t partner : report.partners) {
        matchings.push_back({.uID = static_cast<std::uint32_t>(partner), .mPoint = matchingPoints});
        if (auto* bond = Find(player.bonds, [&](const auto& one) { return one.uID == partner; }))
            bond->fPoint += matchingPoints;
    }
    const auto add = [&](std::uint32_t& sum, const char* sheet, std::int64_t bonuses) {
        const std::uint32_t before = sum;
        sum += matchingPoints * static_cast<std::uint32_t>(matchings.size());
        const auto steps = SheetNumbers(sheet, {bonuses}, "MPoint"),
                   sets = SheetNumbers(sheet, {bonuses}, "ItemSetDataId");
        std::vector<std::uint32_t> reached;
        for (std::size_t i = 0; i < std::min(steps.size(), sets.size()); ++i)
            if (steps[i] > before && steps[i] <= sum) reached.push_back(static_cast<std::uint32_t>(sets[i]));
        for (const std::uint32_t set : reached)
            player.Send(set, visit.now, Tavro::NameId("MsgPresentCompany"), Tavro::NameId("MsgPresentCompanyDesc"));
        return reached;
    };
    points.mIsIDD = add(points.mPointD, "QuestMatchingBonusDaily", points.mBonusIDD);
    points.mIsIDW = add(points.mPointW, "QuestMatchingBonusWeekly", points.mBonusIDW);
    player.lastParty = visit.now;
    answer.matchings = matchings;
}

}  // namespace

std::optional<std::vector<BattleReport::Thing>> PayRaid(Visit& visit, const BattleReport& report) {
    Account& player = *visit.player;
    const std::uint32_t raid = report.battleID;
    if (report.isWorld || Number("RaidBattleList", {raid}, "LimitTime") == 0) return std::nullopt;
    PayWay(player, report);
    std::vector<BattleReport::Thing> prizes;
    if (!report.isWon) return FillPouch(player), prizes;
    const auto give = [&](std::int64_t box) {
        for (const auto& thing : GiveBox(visit, box)) prizes.push_back({thing.cID, thing.iID, thing.num});
    };
    constexpr auto zell = static_cast<std::uint32_t>(Ostravins::RewardCategory::Gold);
    prizes.push_back({zell, 0, Number("RaidBattleList", {raid}, "GoldReward")});
    player.Give(zell, 0, prizes[0].count);
    const auto boxes = SheetNumbers("RaidBattleList", {raid}, "KillRewardList"),
               odds = SheetNumbers("RaidBattleList", {raid}, "KillRatio");
    for (std::size_t i = 0; i < std::min(boxes.size(), odds.size()); ++i)
        if (visit.town.random() % 100 < odds[i]) give(boxes[i]);
    const bool isFirst = !Find(player.deeds, [&](const auto& done) {
        return done.deed == static_cast<std::uint32_t>(Deed::RaidWon) && done.what == raid;
    });
    if (isFirst)
        for (const std::int64_t box : SheetNumbers("RaidBattleList", {raid}, "FirstReward")) give(box);
    player.Did(Deed::RaidWon, raid);
    FillPouch(player);
    return prizes;
}

void Routes::AddResults() {
    Add<QuestStartRequest, QuestStartResponse>("quest/start", [](Visit& visit, const auto& request, auto&) {
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        for (auto& other : visit.player->quests)
            if (other.qState == Started) other.qState = Open;  // given up
        quest.qState = Started;
        ++quest.starts;
        visit.town.reports.erase(visit.player->viewerID);
        visit.town.paidLives.erase(visit.player->viewerID);
        // Its leader's start takes a room off the lists. Once he fights, his friends find it again, and all whom he
        // calls for help.
        for (auto& [rNum, room] : visit.town.rooms)
            if (room.members.front().uID == visit.player->Id()) room.isListed = false;
    });
    Add<QuestEndRequest, QuestEndResponse>("quest/end", [](Visit& visit, const auto& request, auto& answer) {
        Account& player = *visit.player;
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        if (quest.qState != Started) throw Refusal(notPossible);  // a battle is paid once
        quest.qState = Open;
        LeaveRooms(visit.town, player.Id());
        const BattleReport report = TakeReport(visit, false, request.qID);
        const Gain gain = PayWay(player, report);
        answer.resultP = gain.parameter, answer.resultHM = gain.gathered;
        Match(visit, report, answer);
        answer.resultQC.clearTime = report.seconds;
        if (!report.isWon) return FillPouch(player);

        const bool isFirst = quest.clears++ == 0, isFastest = quest.bTime == 0 || report.seconds < quest.bTime;
        if (isFastest) quest.bTime = report.seconds;
        const std::uint32_t gPoint = PointsFor(report);
        player.user.gPoint += gPoint;
        std::uint32_t gold = 0;
        for (const auto& thing : GiveBox(visit, Number("QuestBattleList", {request.qID}, "ClearReward")))
            if (thing.cID == static_cast<std::uint32_t>(Ostravins::RewardCategory::Gold)) gold += thing.num;
        answer.resultQC = {
            .clearTime = report.seconds,
            .bTimeUpdated = isFastest,
            .gold = gold,
            .gPoint = gPoint,
            .endState = 1,
            .nu = isFirst};
        answer.resultBN = GiveBonuses(visit, report);
        std::vector<Container::ResultRewardItem> first;
        if (isFirst)
            for (const std::int64_t box : SheetNumbers("QuestBattleList", {request.qID}, "FirstClearReward"))
                std::ranges::copy(GiveBox(visit, box), std::back_inserter(first));
        answer.resultF = first;
        player.Did(Deed::QuestWon, request.qID);
        FillPouch(player);
    });
    Add<WorldEndRequest, WorldEndResponse>("world/end", [](Visit& visit, const auto& request, auto& answer) {
        Account& player = *visit.player;
        auto* world = Find(player.worlds, [&](const auto& one) { return one.wID == request.wID; });
        if (!world || world->wState != Started) throw Refusal(notPossible);
        world->wState = Open, world->rNum = 0;
        LeaveRooms(visit.town, player.Id());
        const BattleReport report = TakeReport(visit, true, request.wID);
        // A program that ended as it was told of them has never asked for their rewards.
        for (auto& mission : player.dmissions)
            if (mission.dmState == Done) PayMission(player, mission);
        const Gain gain = PayWay(player, report);
        answer.resultP = gain.parameter;
        for (std::size_t i = 0; i < std::min(report.maps.size(), world->maps.size()); ++i)
            world->maps[i] |= report.maps[i];  // reports of an earlier version hold only new ground
        for (const auto& [dmID, num] : report.missions)
            if (auto* mission = Find(player.dmissions, [&](const auto& one) { return one.dmID == dmID; });
                mission && mission->dmState == Running && mission->tEnd == report.missionsEnd)
                mission->num = num;
        std::vector<Container::ResultRewardItem> gathered = gain.gathered;
        for (const std::uint32_t box : report.boxes) {
            if (std::ranges::find(world->rewards, box) == world->rewards.end()) continue;  // each is there once
            Remove(world->rewards, [&](std::uint32_t one) { return one == box; });
            std::ranges::copy(GiveBox(visit, box), std::back_inserter(gathered));
        }
        answer.resultHM = gathered;
        player.Did(Deed::WorldPlayed, request.wID);
        FillPouch(player);
    });
    using namespace Ostravins::WebApi::Raid;
    Add<End::Request, End::Response>("raid/end", [](Visit& visit, const auto& request, auto& answer) {
        const auto raid = visit.town.raids.find(request.rNum);
        if (raid == visit.town.raids.end() || !raid->second.Has(visit.player->Id()))
            throw Refusal(WebApiError::Supported::RoomNone);
        answer.members = raid->second.Count() - 1;
        LeaveRooms(visit.town, visit.player->Id());
    });
}

}  // namespace localworld
