#include <gtest/gtest.h>

#include "home/myroom/palette/HomePaletteSelectList.h"

TEST(PaletteCandidatesTest, OfTwoRowsWithTheSameSkillOneIsRegistered) {
    using SkillData = HomePaletteEditCtrl::SkillSlotData;
    using From = HomePaletteEditCtrl::SkillTargetType;
    const auto skill = [](std::uint32_t id, From from) {
        SkillData data;
        data.ID = id;
        data.TargetType = from;
        data.IsWeaponMatch = true;
        return data;
    };
    const std::vector<SkillData> all{skill(7, From::Weapon), skill(7, From::Job), skill(8, From::Job)};
    HomePaletteEditCtrl::SkillSlots slots;
    slots[1] = all[0];

    HomePaletteSelectListCtrl list;
    list.SetSkillDatas(0, slots, all);
    std::string rows;
    for (const PaletteCandidate& row : list.Candidates())
        rows += std::to_string(row.data.ID) + (row.inPalette ? "* " : " ");
    EXPECT_EQ(rows, "7 8 7* ") << "what the job teaches first; the weapon's is the one in the palette";
}
