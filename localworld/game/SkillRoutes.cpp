// Skills and runes.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Skill.h"
#include "webapi/Srune.h"

namespace localworld {

using namespace Ostravins::WebApi::Skill;
using namespace Ostravins::WebApi::Srune;

namespace {

std::uint32_t SkillPrice(bool isPassive, std::uint32_t sID, std::uint32_t level) {
    return Price(isPassive ? "PassiveUpgradeData" : "SkillUpgradeData", {sID, level}, "RequireSkillPoints");
}

}  // namespace

void Routes::AddSkills() {
    Add<SkillUpgradeRequest, SkillUpgradeResponse>(
        "skill/upgrade", [](Visit& visit, const auto& request, auto& answer) {
            const bool isPassive = request.tID == 2;
            Container::Job& job = JobOf(*visit.player, request.jID);
            // A job's level brings its skills, to be learned from there.
            auto* skill = Find(isPassive ? visit.player->pskills : visit.player->askills,
                               [&](const auto& one) { return one.jID == request.jID && one.sID == request.sID; });
            if (!skill) throw Refusal(notPossible);
            const std::uint32_t price = SkillPrice(isPassive, skill->sID, skill->sLV + 1);
            if (job.sPoint < price) throw Refusal(notPossible);
            job.sPoint -= price;
            ++skill->sLV, skill->nu = 0;
            answer.skills = {*skill};  // alone, as with equipment
            answer.updatedskills = 1;
        });
    Add<SkillResetRequest, SkillResetResponse>("skill/reset", [](Visit& visit, const auto& request, auto&) {
        Account& player = *visit.player;
        Container::Job& job = JobOf(player, request.jID);
        auto& resets = Get(player.histories, [](const auto& one) { return one.hiID == 1; }, {.hiID = 1});
        if (resets.num++ > 0) PayGems(player, Price("SystemDefinesMaster", {1}, "SkillResetGemCost"));
        // Active skills keep their first level, and so do the passive ones that a job begins with.
        const auto first = SheetNumbers("JobInitialDefineList", {request.jID}, "InitPassiveSkills");
        for (const bool isPassive : {false, true})
            for (Container::Skill& skill : isPassive ? player.pskills : player.askills) {
                if (skill.jID != request.jID) continue;
                const bool isKept = !isPassive || std::ranges::find(first, skill.sID) != first.end();
                for (; skill.sLV > (isKept ? 1u : 0u); --skill.sLV)
                    job.sPoint += SkillPrice(isPassive, skill.sID, skill.sLV);
            }
    });
    Add<SruneSellRequest, SruneSellResponse>("srune/sell", [](Visit& visit, const auto& request, auto& answer) {
        const auto isSold = [&](std::int64_t id) {
            return std::ranges::find(request.srAid, id) != request.srAid.end();
        };
        for (const auto& rune : visit.player->srunes)
            if (isSold(rune.srAid)) {
                if (rune.IsLock()) throw Refusal(notPossible);
                visit.player->golds.goldF += Price("SkillRuneList", {rune.iID}, "SellBasePrice");
            }
        Remove(visit.player->srunes, [&](const auto& rune) { return isSold(rune.srAid); });
        for (auto& entry : visit.player->decksrunes)
            for (std::int64_t* rune : {&entry.sr1, &entry.sr2, &entry.sr3})
                if (isSold(*rune)) *rune = 0;
        answer.deletedsrunes = request.srAid;
    });
    Add<SruneLockRequest, SruneLockResponse>("srune/lock", [](Visit& visit, const auto& request, auto& answer) {
        auto* rune = Find(visit.player->srunes, [&](const auto& one) { return one.srAid == request.srAid; });
        if (!rune) throw Refusal(notPossible);
        rune->flags = request.flag ? rune->flags | 1u : rune->flags & ~1u;
        answer.srunes = {*rune};
        answer.updatedsrunes = 1;
    });
}

}  // namespace localworld
