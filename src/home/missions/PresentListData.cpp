/*
 * Prepares presents for display: texts, flags and equipment levels from the server's record, and
 * the summary after receiving everything. For the summary, AllReceiveResultBlend first adds up
 * equal results, and ResultText then makes a line of each. PresentLevels shows the levels that the
 * constructor took from the record, and hides itself for anything but weapons and armor.
 */
#include "home/missions/PresentListData.h"

#include <algorithm>

#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ResultRecords.h"

REGISTER_COMPONENT(PresentLevels)

using namespace Ostravins;

namespace {

// Takes two steps, from the item to the id of its name and from there to the text. Names of
// equipment are asked for without the indent that the others get.
std::string GetDataNameFromDataCategoryType(const TableContainer& tables, DataCategory data, std::uint32_t id) {
    const bool isEquipment =
        data == DataCategory::Weapon || data == DataCategory::Armor || data == DataCategory::Accessory;
    return OstravinsSystemUtil::GetDataName(tables, data, OstravinsSystemUtil::GetDataNameID(tables, data, id),
                                            isEquipment ? MsgAttribute::None : MsgAttribute::Indent);
}

// Categories whose amounts may be added up. Any other, such as a weapon, keeps one entry per
// result, and so does a new category until it is listed here.
bool IsBlendCategory(RewardCategory category) {
    switch (category) {
        case RewardCategory::Material:
        case RewardCategory::ConsumableItem:
        case RewardCategory::Special:
        case RewardCategory::Gold:
        case RewardCategory::FreeCrystal:
        case RewardCategory::Orb: return true;
        default: return false;
    }
}

}  // namespace

PresentListData::PresentListData(const WebApi::Container::PboxBody& present, const TableContainer& tables)
    : PresentId(present.pAid),
      Category(static_cast<RewardCategory>(present.cID)),
      ItemId(present.iID),
      Num(present.num),
      ReceivedTime(present.tRcv),
      IsReceived(present.pState == 2),
      IsNew(present.nu == 1) {
    // Needs Category, ItemId and Num, which the initializers above have already set.
    SetItemNameWithNum(tables);
    // Either texts of the game with something to fill in, or the texts themselves. The server may leave any out.
    const auto given = [&](std::size_t i) { return i < present.msgP.size() ? present.msgP[i].Get() : std::string(); };
    // Without message ids, msgP[0] is the title and msgP[1] the description. With ids, msgID[0]
    // and msgID[1] choose the texts, and both are filled with msgP[0]. Whatever is absent becomes
    // an empty string.
    const auto message = [&](std::size_t i) {
        if (present.msgID.empty()) return given(i);
        return i < present.msgID.size() ? engine::FormatText(GameMessageUtil::GetMessage(present.msgID[i]), given(0))
                                        : std::string();
    };
    Title = message(0);
    Description = message(1);
    // The order of this array is the order of the values in detail. A short list leaves the rest
    // at 1: {3, 5} gives eLV 3, coLV 5 and syLV 1. Values past the third are ignored.
    std::uint32_t* const levels[] = {&eLV, &coLV, &syLV};
    for (std::size_t i = 0; i < std::min(std::size(levels), present.detail.size()); ++i) *levels[i] = present.detail[i];
}

// Gold is shown by its amount alone, so no name is looked up for it.
void PresentListData::SetItemNameWithNum(const TableContainer& tables) {
    ItemNameWithNum =
        Category == RewardCategory::Gold
            ? MessageText("Msg_Guild_10027800", Num)
            : MessageText("Msg_Guild_10027900",
                          GetDataNameFromDataCategoryType(
                              tables, OstravinsSystemUtil::ConvertToDataFromReward(Category), ItemId),
                          Num);
}

std::string PresentListData::ResultText(const TableContainer& tables, const ResultReceivePbox& result) {
    const auto category = static_cast<RewardCategory>(result.cID);
    if (category == RewardCategory::Gold) return MessageText("Msg_Guild_10027600", result.num);
    return MessageText(
        "Msg_Guild_10027700",
        GetDataNameFromDataCategoryType(tables, OstravinsSystemUtil::ConvertToDataFromReward(category), result.iID),
        result.num);
}

// Keeps the order of first appearance. Material 7 twice, with 2 and 3, becomes one entry of 5,
// while two results for the same weapon stay two entries. A result of 0 that matches no earlier
// entry is dropped.
std::vector<PresentListData::ResultReceivePbox> PresentListData::AllReceiveResultBlend(
    const engine::List<ResultReceivePbox>& results) {
    std::vector<ResultReceivePbox> blended;
    for (const ResultReceivePbox& result : results) {
        const auto same = std::ranges::find_if(blended, [&](const ResultReceivePbox& one) {
            return IsBlendCategory(static_cast<RewardCategory>(one.cID)) && one.cID == result.cID &&
                   one.iID == result.iID;
        });
        if (same != blended.end()) same->num += result.num;
        else if (result.num != 0) blended.push_back(result);
    }
    return blended;
}

void PresentLevels::Show(const PresentListData& present, const TableContainer& tables) {
    using Category = PresentListData::RewardCategory;
    constexpr std::uint32_t levelSize = 20;
    const bool isShown = present.Category == Category::Weapon || present.Category == Category::Armor;
    // Switched both ways, since a reused row may have shown another kind of present before.
    Object()->SetActive(isShown);
    if (!isShown) return;
    Master::EquipList equipment;
    EquipRarityDefineMng rarity;
    // Each step needs the one before it, and the chain stops at the first that fails. Equipment
    // whose row or rarity is not found therefore counts as not at its maximum. That maximum
    // depends on syLV.
    const bool isMax = tables.GetEquipment(present.ItemId, equipment) && rarity.Init(tables, equipment.Rarity) &&
                       present.coLV == rarity.GetCompositeMaxLevel(present.syLV);
    // At coLV 0 neither mark is shown. Otherwise exactly one is: the icon at the maximum, the
    // number below it.
    maxIcon->Object()->SetActive(present.coLV != 0 && isMax);
    levelLabel->Object()->SetActive(present.coLV != 0 && !isMax);
    levelLabel->SetText(MessageText(
        "Msg_Public_10001909", GameMessageUtil::GetSizeAdjustMessage(std::to_string(present.coLV), levelSize)));
    // A rank of 1 is the starting value and stays hidden, so the number appears from 2 on.
    upgradeRank->Object()->SetActive(present.eLV >= 2);
    upgradeRank->SetText(std::to_string(present.eLV));
}
