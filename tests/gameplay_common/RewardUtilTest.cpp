/*
 * Checks what GetRewardData fills in for different kinds of reward, and the small helpers that
 * convert categories, cap counters and break lines. The fixture holds one piece of equipment with
 * its two messages. A test asks for a reward by category, id and amount and looks at the name,
 * amount and level that come back.
 */
#include "gameplay_common/RewardUtil.h"

#include "app/AppDelegator.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"

namespace {

using namespace Ostravins;

class RewardUtilTest : public WorldTest {
protected:
    // The same sheets serve the tables passed to GetRewardData and the app's own container. Reload
    // comes last, when all three are set.
    RewardUtilTest() {
        AppDelegator* app = AppDelegator::Create(false);
        app->SetEnabled(false);
        tables.Set<Master::EquipList>(
            TableDefines::EquipmentListNameCrc32, R"([{ "Id": 5, "NameMsgId": 50, "DescMsgId": 51, "Rarity": 3 }])");
        tables.Set<Master::Message>(TableDefines::MessageNameEquipmentCrc32, R"([{ "ID": 50, "ja": "Sword" }])");
        tables.Set<Master::Message>(TableDefines::MessageDescEquipmentCrc32, R"([{ "ID": 51, "ja": "Sharp" }])");
        app->TableContainer()->Reload(*tables.Sheets());
    }
    RewardUtil::RewardData Get(RewardCategory category, std::uint32_t id, std::uint32_t amount) {
        RewardUtil::RewardData data;
        // The level is always 4 here, which lets the test tell it from the amount and the rarity.
        RewardUtil::GetRewardData(tables, id, amount, category, 4, false, false, data);
        return data;
    }
    MasterTables tables;
};

TEST_F(RewardUtilTest, EachKindTellsWhatItHas) {
    const auto sword = Get(RewardCategory::Weapon, 5, 9);
    EXPECT_EQ(sword.Name + "/" + sword.Desc, "Sword/Sharp");
    // Equipment counts as a single piece, so the 9 asked for becomes 1.
    EXPECT_EQ(sword.Amount, 1u);
    EXPECT_EQ(sword.Level, 4u);
    EXPECT_EQ(sword.Rarity, 3);
    const auto gold = Get(RewardCategory::Gold, 5, 9);
    EXPECT_EQ(gold.Amount, 9u);
    // Gold keeps its amount but has no item behind it, so the id 5 is dropped.
    EXPECT_EQ(gold.ItemId, 0u);
    const auto orb = Get(RewardCategory::Orb, 5, 9);
    // An orb leaves the amount at 0 even though 9 were asked for, and its message is empty.
    EXPECT_EQ(orb.Amount, 0u);
    EXPECT_EQ(RewardUtil::GetRewardMessage(orb), "");
    EXPECT_EQ(Get(RewardCategory::Armor, 404, 1).Name, "");  // there is none
}

TEST(OstravinsSystemUtil, CategoriesAndLines) {
    EXPECT_EQ(OstravinsSystemUtil::ConvertToDataFromReward(RewardCategory::Exp), DataCategory::Accessory);
    EXPECT_EQ(OstravinsSystemUtil::ConvertToIconFromReward(RewardCategory::Orb), IconCategory::ConsumptionItem);
    EXPECT_EQ(OstravinsSystemUtil::CounterStopCheck(9999, 4), 9999u);
    // The second argument is a number of digits: with 4 the count stops at 9999.
    EXPECT_EQ(OstravinsSystemUtil::CounterStopCheck(10000, 4), 9999u);
    // Indent takes the line breaks out and None leaves them. NewLine adds one after each 5
    // characters and starts counting anew at a break already there, so "cdefgh" is split after
    // "cdefg".
    const std::tuple<const char*, MsgAttribute, int, const char*> lines[] = {
        {"a\nb\nc", MsgAttribute::Indent, 0, "abc"},
        {"a\nb", MsgAttribute::None, 0, "a\nb"},
        {"abcdefghij", MsgAttribute::NewLine, 5, "abcde\nfghij"},
        {"ab\ncdefgh", MsgAttribute::NewLine, 5, "ab\ncdefg\nh"}};
    for (const auto& [text, attribute, limit, result] : lines)
        EXPECT_EQ(OstravinsSystemUtil::Attibute(text, attribute, limit), result) << text;
}

}  // namespace
