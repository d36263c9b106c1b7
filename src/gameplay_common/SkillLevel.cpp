/*
 * Reads one level of a skill from the tables and turns it into texts and numbers ready for
 * display. The constructor does all the work, with one branch for passive and one for active
 * skills. Any other kind leaves the defaults, with empty texts and a MaxLevel of 0.
 */
#include "gameplay_common/SkillLevel.h"

#include "battle/menus/SkillListItem.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"

using namespace Ostravins;

SkillLevel::SkillLevel(const TableContainer& tables, SkillKind kind, std::uint32_t id, std::uint32_t lv, bool isUp) {
    constexpr std::uint32_t millisecondsOfOne = 1000;
    // Stays empty unless isUp is set and the row one level below is found; the description
    // functions get it to compare with.
    std::vector<std::int16_t> before;
    if (kind == SkillKind::Passive) {
        Master::PassiveMasterData passive{};
        Master::PassiveUpgradeData row{}, previous{};
        tables.GetPassive(id, passive);
        tables.GetPassiveUpgradeData(id, lv, row);
        if (isUp && tables.GetPassiveUpgradeData(id, lv - 1, previous))
            before = previous.DescValuesValue(tables.PassiveUpgradeAccessor());
        // Passives set no cool time, so CoolTime stays 0 and its text empty.
        Look = Passive;
        Name = OstravinsSystemUtil::GetDataName(tables, DataCategory::Passive, id, MsgAttribute::Indent);
        Desc = OstravinsSystemUtil::GetPassiveDesc(tables, row, before);
        Cost = row.RequireSkillPoints;
        MaxLevel = passive.MaxLevel;
    } else if (kind == SkillKind::Active) {
        Master::SkillMasterData skill{};
        Master::SkillUpgradeData row{}, previous{};
        tables.GetSkill(id, skill);
        tables.GetSkillUpgradeData(id, lv, row);
        // Whole seconds, rounded down: 2500 becomes 2.
        CoolTime = row.CoolTime / millisecondsOfOne;
        CoolTimeText = std::to_string(CoolTime);
        if (isUp && tables.GetSkillUpgradeData(id, lv - 1, previous)) {
            before = previous.DescValuesValue(tables.SkillUpgradeAccessor());
            // Compared in the seconds that are displayed. A drop from 2900 to 2100 shows 2 both
            // times and stays uncoloured; 3000 to 2900 shows 3 and then 2, so it turns green.
            if (CoolTime < previous.CoolTime / millisecondsOfOne)
                CoolTimeText = GameMessageUtil::FormatColorMessage(MsgColorCode::Green, CoolTimeText);
        }
        Look = static_cast<LookType>(SkillListItem::GetActiveSkillFrameType(skill));
        Name = OstravinsSystemUtil::GetDataName(tables, DataCategory::Skill, id, MsgAttribute::Indent);
        Desc = OstravinsSystemUtil::GetSkillDesc(tables, row, before);
        Cost = row.RequireSkillPoints;
        MaxLevel = skill.MaxLevel;
    }
}
