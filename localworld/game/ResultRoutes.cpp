// How a battle begins and what it brings.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

namespace localworld {

using namespace Ostravins::WebApi::Quest;
using namespace Ostravins::WebApi::World;

namespace {

enum QuestState : std::uint32_t { Open = 1, Started = 2 };

/// Experience, and the levels and skill points that come of it.
Container::ResultRewardParameter Learn(Account& player, std::uint32_t experience, std::uint32_t gold) {
    auto* job = Find(player.jobs, [&](const auto& one) { return one.jID == player.user.jID; });
    player.golds.goldF += gold;
    if (!job) return {.gold = gold};
    const std::uint32_t before = job->sPoint;
    const auto level = [&](const char* column) { return SheetNumber("JobLevelTable", {job->jID, job->jLV}, column); };
    job->jExp += experience;
    for (std::int64_t needed = level("RequestExp"); needed > 0 && job->jExp >= needed; needed = level("RequestExp")) {
        ++job->jLV;
        job->sPoint += static_cast<std::uint32_t>(level("SPointAtLvup"));
    }
    return {.jExp = experience, .jLV = job->jLV, .sPoint = job->sPoint - before, .gold = gold};
}

List<Container::ResultRewardItem> GiveRewards(Account& player, std::int64_t box) {
    std::vector<Container::ResultRewardItem> given;
    for (std::int64_t number = 1; box != 0; ++number) {
        const auto cell = [&](const char* column) {
            return static_cast<std::uint32_t>(SheetNumber("RewardData", {box, number}, column));
        };
        const std::uint32_t category = cell("CategoryID");
        if (category == 0) break;
        player.Give(category, cell("ValueID"), cell("Quantity"));
        given.push_back({.cID = category, .iID = cell("ValueID"), .num = cell("Quantity")});
    }
    return given;
}

}  // namespace

void Routes::AddResults() {
    Add<QuestStartRequest, QuestStartResponse>("quest/start", [](Visit& visit, const auto& request, auto&) {
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        quest.qState = Started;
        ++quest.starts;
    });
    Add<QuestEndRequest, QuestEndResponse>("quest/end", [](Visit& visit, const auto& request, auto& answer) {
        Container::QuestBody& quest = QuestOf(visit, request.qID);
        if (quest.qState != Started) throw Refusal(notPossible);  // a battle is paid once
        const bool isFirst = quest.clears++ == 0;
        quest.qState = Open;
        const auto cell = [&](const char* column) {
            return static_cast<std::uint32_t>(SheetNumber("QuestBattleList", {request.qID}, column));
        };
        const auto first = SheetNumbers("QuestBattleList", {request.qID}, "FirstClearReward"),
                   boxes = SheetNumbers("QuestBattleList", {request.qID}, "RewardboxG");
        const auto points = SheetNumbers("QuestBattleList", {request.qID}, "GrPoint");
        const std::uint32_t gPoint = points.empty() ? 0 : static_cast<std::uint32_t>(points[0]);
        visit.player->user.gPoint += gPoint;
        answer.resultP = Learn(*visit.player, 50 * std::max(cell("Difficulty"), 1u), 0);
        answer.resultQC = {.gold = cell("ClearReward"), .gPoint = gPoint, .endState = 1, .nu = isFirst};
        visit.player->golds.goldF += answer.resultQC.gold;
        answer.resultHM = GiveRewards(*visit.player, boxes.empty() ? 0 : boxes[0]);
        if (isFirst) answer.resultF = GiveRewards(*visit.player, first.empty() ? 0 : first[0]);
        for (auto& mission : visit.player->missions)
            if (mission.msState == 0 && SheetNumber("MissionList", {mission.msID}, "CheckX") == request.qID &&
                ++mission.num >= mission.nummax)
                mission.msState = 1;
    });
    Add<WorldEndRequest, WorldEndResponse>("world/end", [](Visit& visit, const auto& request, auto& answer) {
        std::uint32_t& members = visit.town.worldMembers[request.wID];
        if (members == 0) throw Refusal(notPossible);
        --members;
        answer.resultP = Learn(*visit.player, 50, 100);
    });
}

}  // namespace localworld
