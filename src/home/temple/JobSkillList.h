#pragma once

#include <vector>

#include "webapi/PlayerRecords.h"

class TableContainer;
namespace Ostravins {
enum class SkillKind : int;
}

/// A skill that a job has or will have.
struct JobSkillData {
    std::uint32_t JobLevel = 0;  // that brings it
    Ostravins::SkillKind SkillType{};
    Ostravins::WebApi::Container::Skill Skill;
    bool IsLearning = false;     // it is still to be learned
    bool IslevelCap = false;     // and can't be yet
    bool IsCommonSkill = false;  // it was learned in another job
};

/// All skills of a job: those it begins with, those its levels bring, and those of other jobs that it can use as well.
struct JobSkillList {
    using Skills = engine::List<Ostravins::WebApi::Container::Skill>;
    JobSkillList(const TableContainer& tables, const Skills& learned, std::uint32_t jID, std::uint32_t jobLv);

    std::vector<JobSkillData> Rows;
    bool IsReset = false;  // whether skill points were spent in this job

private:
    void SetInitialSkill(const std::vector<std::uint32_t>& ids, Ostravins::SkillKind kind);
    void AddOfLevel(std::uint32_t level, std::uint32_t jobLv);
    void SetCommonSkill();

    const TableContainer& tables;
    const Skills& learned;
    const std::uint32_t jID;
};
