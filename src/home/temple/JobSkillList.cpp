#include "home/temple/JobSkillList.h"

#include <algorithm>
#include <tuple>

#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"

using namespace Ostravins;
using WebApi::Container::Skill;

namespace {

/// 0 for one that was never learned.
std::uint32_t LevelOf(const JobSkillList::Skills& learned, std::uint32_t jID, std::uint32_t sID) {
    const auto found =
        std::ranges::find_if(learned, [&](const Skill& skill) { return skill.jID == jID && skill.sID == sID; });
    return found == learned.end() ? 0 : found->sLV;
}

}  // namespace

JobSkillList::JobSkillList(const TableContainer& tables, const Skills& learned, std::uint32_t jID, std::uint32_t jobLv)
    : tables(tables), learned(learned), jID(jID) {
    Master::JobInitialDefineList first{};
    if (tables.Find(jID, first)) {
        const auto* sheet = tables.Sheet<Master::JobInitialDefineList>();
        SetInitialSkill(first.InitActiveSkillsValue(sheet), SkillKind::Active);
        SetInitialSkill(first.InitPassiveSkillsValue(sheet), SkillKind::Passive);
    }
    Master::JobList job{};
    tables.GetJobList(jID, job);
    for (std::uint32_t level = 1; level <= job.MaxLevel; ++level) AddOfLevel(level, jobLv);
    SetCommonSkill();
}

void JobSkillList::SetInitialSkill(const std::vector<std::uint32_t>& ids, SkillKind kind) {
    for (const std::uint32_t id : ids) {
        const std::uint32_t level = std::max(LevelOf(learned, jID, id), 1u);
        IsReset = IsReset || level > 1;
        Rows.push_back({.SkillType = kind, .Skill = {.jID = jID, .sID = id, .sLV = level}});
    }
}

void JobSkillList::AddOfLevel(std::uint32_t level, std::uint32_t jobLv) {
    Master::JobLevelTable row{};
    if (!tables.GetJobLevelData(jID, level, row)) return;
    const auto ids = row.LearnSkillIdValue(tables.JobLevelAccessor());
    const auto kinds = row.LearnSkillTypeValue(tables.JobLevelAccessor());
    const auto levels = row.InitialSkillLvValue(tables.JobLevelAccessor());
    for (std::size_t i = 0; i < std::min({ids.size(), kinds.size(), levels.size()}); ++i) {
        const auto kind = static_cast<SkillKind>(kinds[i]);
        const std::uint32_t own = LevelOf(learned, jID, ids[i]);
        IsReset = IsReset || own >= (kind == SkillKind::Passive ? 1u : 2u);
        Rows.push_back({.JobLevel = level,
                        .SkillType = kind,
                        .Skill = {.jID = jID, .sID = ids[i], .sLV = own != 0 ? own : levels[i]},
                        .IsLearning = own == 0,
                        .IslevelCap = level > jobLv});
    }
}

void JobSkillList::SetCommonSkill() {
    using Place = std::tuple<std::uint8_t, std::uint8_t, std::uint32_t>;
    Master::JobList job{};
    tables.GetJobList(jID, job);
    std::vector<std::pair<Place, Skill>> found;
    for (const Skill& skill : learned) {
        Master::SkillMasterData row{};
        Master::JobList from{};
        const bool isOwn = skill.jID == jID || LevelOf(learned, jID, skill.sID) != 0;
        if (!isOwn && skill.sLV != 0 && tables.GetSkill(skill.sID, row) &&
            (row.TargetJobs >> (job.JobNumber % 32) & 1) != 0 && tables.GetJobList(skill.jID, from))
            found.emplace_back(Place{from.DispOrder, row.MotionType, skill.sID}, skill);
    }
    std::ranges::stable_sort(found, {}, &std::pair<Place, Skill>::first);
    for (const auto& [place, skill] : found)
        Rows.push_back({.SkillType = SkillKind::Active, .Skill = skill, .IsCommonSkill = true});
}
