// How a battle begins and what it brings.

#include "engine/Crypto.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

namespace localworld {

using namespace Ostravins::WebApi::Quest;
using namespace Ostravins::WebApi::World;

namespace {

enum QuestState : std::uint32_t { Open = 1, Started = 2 };

/// What comes out of a reward box: each of its things by its own odds.
std::vector<Container::ResultRewardItem> GiveBox(Account& player, std::int64_t box) {
    std::vector<Container::ResultRewardItem> given;
    for (std::int64_t row = 1; box != 0; ++row) {
        const auto cell = [&](const char* column) { return Number("RewardData", {box, row}, column); };
        const std::uint32_t category = cell("CategoryID");
        if (category == 0) break;
        if (engine::RandomNumber() % 100 >= cell("EmissionRate")) continue;
        const std::int64_t number = player.Give(category, cell("ValueID"), cell("Quantity"));
        given.push_back({.cID = category, .iID = cell("ValueID"), .num = cell("Quantity"), .tAid = number});
    }
    return given;
}

/// The room's word on that battle, which counts once. Without it nothing was won.
BattleReport TakeReport(Visit& visit, bool isWorld, std::uint32_t battleID) {
    auto report = visit.town.reports.extract(visit.player->viewerID);
    if (report.empty() || report.mapped().isWorld != isWorld || report.mapped().battleID != battleID) return {};
    return std::move(report.mapped());
}

/// What was learned and gathered on the way is kept even in a lost battle.
template <class Answer>
void PayWay(Account& player, const BattleReport& report, Answer& answer) {
    const auto points = [&] { return player.PresentJob() ? player.PresentJob()->sPoint : 0; };
    const std::uint32_t before = points();
    player.Learn(report.experience);
    player.golds.goldF += report.gold;
    answer.resultP = {.jExp = report.experience,
                      .jLV = player.PresentJob() ? player.PresentJob()->jLV : 1,
                      .sPoint = points() - before,
                      .gold = report.gold};
    std::vector<Container::ResultRewardItem> gathered;
    for (const auto& [category, id, count] : report.gathered)
        gathered.push_back({.cID = category, .iID = id, .num = count, .tAid = player.Give(category, id, count)});
    answer.resultHM = gathered;
    player.user.fmID = 0;  // the meal before the battle has done its work
}

/// For being fast, for company, and for never having been raised again.
List<Container::ResultRewardBonusNum> GiveBonuses(Account& player, const BattleReport& report) {
    const auto levels = SheetNumbers("QuestBattleList", {report.battleID}, "ClearTimeLevels"),
               boxes = SheetNumbers("QuestBattleList", {report.battleID}, "RewardboxN");
    const bool isEarned[] = {!levels.empty() && report.seconds <= levels[0], !report.partners.empty(),
                             report.continues == 0};
    std::vector<Container::ResultRewardBonusNum> bonuses;
    for (std::uint32_t i = 0; i < std::min(std::size(isEarned), boxes.size()); ++i)
        if (isEarned[i])
            for (const auto& thing : GiveBox(player, boxes[i]))
                bonuses.push_back({.boID = i + 1, .cID = thing.cID, .iID = thing.iID, .num = thing.num});
    return bonuses;
}

}  // namespace

void Routes::AddResults() {
    Add<QuestStartRequest, QuestStartResponse>("quest/start", [](Visit& visit, const auto& request, auto&) {
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        quest.qState = Started;
        ++quest.starts;
        visit.town.reports.erase(visit.player->viewerID);
    });
    Add<QuestEndRequest, QuestEndResponse>("quest/end", [](Visit& visit, const auto& request, auto& answer) {
        Account& player = *visit.player;
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        if (quest.qState != Started) throw Refusal(notPossible);  // a battle is paid once
        quest.qState = Open;
        const BattleReport report = TakeReport(visit, false, request.qID);
        PayWay(player, report, answer);
        answer.resultQC.clearTime = report.seconds;
        if (!report.isWon) return;

        const bool isFirst = quest.clears++ == 0, isFastest = quest.bTime == 0 || report.seconds < quest.bTime;
        if (isFastest) quest.bTime = report.seconds;
        const auto points = SheetNumbers("QuestBattleList", {request.qID}, "GrPoint");
        const std::uint32_t gPoint = points.empty() ? 0 : static_cast<std::uint32_t>(points[0]);
        player.user.gPoint += gPoint;
        std::uint32_t gold = 0;
        for (const auto& thing : GiveBox(player, Number("QuestBattleList", {request.qID}, "ClearReward")))
            if (thing.cID == static_cast<std::uint32_t>(Ostravins::RewardCategory::Gold)) gold += thing.num;
        answer.resultQC = {.clearTime = report.seconds,
                           .bTimeUpdated = isFastest,
                           .gold = gold,
                           .gPoint = gPoint,
                           .endState = 1,
                           .nu = isFirst};
        answer.resultBN = GiveBonuses(player, report);
        std::vector<Container::ResultRewardItem> first;
        if (isFirst)
            for (const std::int64_t box : SheetNumbers("QuestBattleList", {request.qID}, "FirstClearReward"))
                std::ranges::copy(GiveBox(player, box), std::back_inserter(first));
        answer.resultF = first;
        for (auto& mission : player.missions)
            if (mission.msState == 0 && SheetNumber("MissionList", {mission.msID}, "CheckX") == request.qID &&
                ++mission.num >= mission.nummax)
                mission.msState = 1;
    });
    Add<WorldEndRequest, WorldEndResponse>("world/end", [](Visit& visit, const auto& request, auto& answer) {
        std::uint32_t& members = visit.town.worldMembers[request.wID];
        if (members == 0) throw Refusal(notPossible);
        --members;
        PayWay(*visit.player, TakeReport(visit, true, request.wID), answer);
    });
}

}  // namespace localworld
