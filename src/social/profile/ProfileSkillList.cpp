/*
 * Collects a player's skills of one kind and shows them in one list per source. Gather sorts them
 * into places: his own job, all jobs, jobs in common, equipment and skill runes. The job skills
 * are filtered by what the current job can use, those of equipment and runes are read from the
 * master tables. Init then turns each place into a list object, which is created once and filled
 * anew on later calls.
 */
#include "social/profile/ProfileSkillList.h"

#include <algorithm>

#include "battle/menus/SkillListItem.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "social/profile/UserSlot.h"
#include "ui/UIScrollRectEx.h"

REGISTER_COMPONENT(ProfileSkillList)

using namespace Ostravins;

namespace {

using Skill = ProfileSkillList::Skill;
using Skills = std::vector<Skill>;

// The enum value serves as the index, which Init relies on when it casts the index back to a
// place.
Skills& At(ProfileSkillList::Places& places, SkillPlaceType place) { return places[static_cast<std::size_t>(place)]; }

/// What he has learned in this job and in others, as far as this one can use it. Several jobs teach the same.
void AddJobSkill(ProfileSkillList::Places& places, const TableContainer& tables, SkillKind kind, std::uint32_t jobId,
                 const ProfileSkillList::UserSkills& learned, bool isOwn) {
    Master::JobList job{};
    tables.GetJobList(jobId, job);
    for (const auto& one : learned) {
        // Level 0 means not learned, and skills of the other kind are left to a call for that
        // kind.
        if (one.sLV == 0 || OstravinsSystemUtil::IsSkillKindCheck(tables, one.sID) != kind) continue;
        const Skill skill{.jID = one.jID, .sID = one.sID, .sLV = one.sLV};
        Master::PassiveMasterData passive{};
        Master::SkillMasterData active{};
        if (kind == SkillKind::Passive) tables.GetPassive(one.sID, passive);
        // For a passive skill, a TargetJobs of 0 means every job.
        const bool isForAll = kind == SkillKind::Passive && passive.TargetJobs == 0;
        // Such a passive from the current job lands here only if isOwn is false; with isOwn it
        // goes to JobAll instead. A passive of another job that isn't for all matches no branch
        // and is dropped.
        if (one.jID == jobId && !(isOwn && isForAll)) {
            At(places, SkillPlaceType::Job).push_back(skill);
        } else if (isForAll) {
            At(places, SkillPlaceType::JobAll).push_back(skill);
        } else if (kind == SkillKind::Active && tables.GetSkill(one.sID, active) &&
                   (active.TargetJobs >> (job.JobNumber % 32) & 1) != 0) {
            // TargetJobs is a bit mask over job numbers, and the remainder keeps the shift below
            // 32. For JobNumber 5, a mask of 40 shifted by 5 gives 1 and the skill counts, while
            // 16 gives 0 and it doesn't.
            Skills& common = At(places, SkillPlaceType::CommonJob);
            if (std::ranges::find(common, one.sID, &Skill::sID) == common.end()) common.push_back(skill);
        }
    }
    // Done after the loop, since the own job's entry for a skill may come later in the list than
    // another job's.
    const Skills& own = At(places, SkillPlaceType::Job);
    std::erase_if(At(places, SkillPlaceType::CommonJob),
                  [&](const Skill& skill) { return std::ranges::find(own, skill.sID, &Skill::sID) != own.end(); });
}

/// Of the same active skill only the highest level counts.
void AddEquipmentSkills(Skills& skills, const TableContainer& tables, SkillKind kind, std::uint32_t id,
                        std::uint32_t level) {
    Master::EquipList row{};
    Master::EquipUpgradeMaterial upgrade{};
    // An ID of 0 is an empty slot. A piece without a row for this very level adds nothing either.
    if (id == 0 || !tables.GetEquipment(id, row) || !tables.GetEquipmentUpgradeData(id, level, upgrade)) return;
    const auto types = row.SkillTypesValue(tables.EquipmentAccessor());
    const auto groups = row.SkillGroupIdsValue(tables.EquipmentAccessor());
    const auto levels = upgrade.SkillLevelsValue(tables.EquipmentUpgradeAccessor());
    // The three lists belong together by index, so the shortest sets the limit: with 3 types, 3
    // groups and 2 levels, two skills are read.
    for (std::size_t i = 0; i < std::min({types.size(), groups.size(), levels.size()}); ++i) {
        if (groups[i] == 0 || levels[i] == 0 || static_cast<SkillKind>(types[i]) != kind) continue;
        // Passive skills skip the search and are always appended. Skill 7 at levels 2 and 4
        // becomes one entry at level 4 if active, but two entries if passive.
        const auto same = kind == SkillKind::Active ? std::ranges::find(skills, groups[i], &Skill::sID) : skills.end();
        if (same == skills.end()) skills.push_back({.sID = groups[i], .sLV = levels[i]});
        else same->sLV = std::max<std::uint32_t>(same->sLV, levels[i]);
    }
}

void AddSruneSkills(Skills& skills, const TableContainer& tables, SkillKind kind,
                    const engine::List<std::uint32_t>& runes) {
    // Runes aren't merged, so the same rune worn twice gives two entries.
    for (const std::uint32_t rune : runes)
        if (Master::SkillRuneList row{}; rune != 0 && tables.GetSkillRune(rune, row) && row.UniqueSkill != 0 &&
                                         row.SkillLevel != 0 && static_cast<SkillKind>(row.SkillType) == kind)
            skills.push_back({.sID = row.UniqueSkill, .sLV = row.SkillLevel});
}

}  // namespace

ProfileSkillList::Places ProfileSkillList::Gather(const TableContainer& container, SkillKind skillKind,
                                                  const User& userData, const UserSkills& userSkills, bool isOwn) {
    Places places;
    AddJobSkill(places, container, skillKind, userData.jID, userSkills, isOwn);
    Skills& equipment = At(places, SkillPlaceType::Equipment);
    // All seven pieces share one list, so an active skill is merged across weapons, armour and
    // accessories alike.
    for (const auto* slot : {&userData.slot1, &userData.slot2, &userData.slot3, &userData.slot4})
        AddEquipmentSkills(equipment, container, skillKind, UserSlot(*slot).iID, UserSlot(*slot).eLV);
    for (const auto* slot : {&userData.ac1, &userData.ac2, &userData.ac3})  // these grow by awakening alone
        AddEquipmentSkills(equipment, container, skillKind, UserSlot(*slot).iID, UserSlot(*slot).syLV);
    for (const auto* runes : {&userData.srunes1, &userData.srunes2, &userData.srunes3, &userData.srunes4})
        AddSruneSkills(At(places, SkillPlaceType::SkillRune), container, skillKind, *runes);
    return places;
}

void ProfileSkillList::Init(SkillKind skillKind, TableContainer& container,
                            const std::shared_ptr<SpriteScriptableObject>& skillIconSprite, const User& userData,
                            const UserSkills& userSkills, const SkillListItem* baseSkillIcon,
                            const engine::SceneObject* listObj, HomeUIDialog* uiDialog) {
    titleText->SetText(MessageText(skillKind == SkillKind::Passive ? "Msg_Guild_10024500" : "Msg_Guild_10024400"));
    const Places places = Gather(container, skillKind, userData, userSkills);
    for (std::size_t i = 0; i < places.size(); ++i) {
        auto& list = skillDataList[i];
        // A list is kept even when its place is empty; it is only hidden, and a later call shows
        // it again.
        if (!list) list = engine::Instantiate(listObj, content->Object())->Get<HomeSkillDataList>();
        list->Object()->SetActive(!places[i].empty());
        if (places[i].empty()) continue;
        list->Set(
            container, skillIconSprite, static_cast<SkillPlaceType>(i), skillKind, places[i], baseSkillIcon, uiDialog);
    }
}

// The position is a share of the scroll range, so it holds however many lists are shown.
void ProfileSkillList::FixScrollPosition() { scrollRectEx->SetNormalized({0, 1}); }
