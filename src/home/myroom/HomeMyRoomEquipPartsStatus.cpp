/*
 * Describes the equipment of one part, or shows a notice in its place. Init takes the first notice
 * that applies and stops there; otherwise it clears the notice, has ShowParameters fill the values
 * and then sets name, description and rune slots. SetExtraUI switches between the two looks, so it
 * is called on either path.
 */
#include "home/myroom/HomeMyRoomEquipPartsStatus.h"

#include <algorithm>

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "home/temple/SkillRuneEquipIconController.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomEquipPartsStatus", HomeMyRoomEquipPartsStatus)

using namespace Ostravins;

void HomeMyRoomEquipPartsStatus::Init(const TableContainer& container, const Equipment& equipment, bool isTwoHand,
                                      bool isNotEquipped, const engine::List<std::int32_t>& sruneStatus) {
    // The order decides which notice wins when several apply: not equipped, then two-handed, then
    // empty.
    if (isNotEquipped) return SetExtraUI(MessageText("Msg_MyRoom_10015201"));
    if (isTwoHand) return SetExtraUI(MessageText("Msg_MyRoom_10015200"));
    if (equipment.eAid <= 0) return SetExtraUI(MessageText("Msg_MyRoom_10014900"));
    SetExtraUI("");
    ShowParameters(container, equipment);

    Master::EquipList row{};
    container.GetEquipment(equipment.iID, row);
    // Name and description are looked up for groups 1 to 3. A row left zeroed has group 0 and
    // gives empty texts.
    const bool hasName = row.EquipGroup >= 1 && row.EquipGroup <= 3;
    const DataCategory category = OstravinsSystemUtil::ConvertToDataFromReward(RewardCategory{row.EquipGroup});
    equipName->SetText(
        hasName ? OstravinsSystemUtil::GetDataName(container, category, row.NameMsgId, MsgAttribute::None) : "");
    equipDesc->SetText(hasName ? OstravinsSystemUtil::GetDataDesc(container, category, row.DescMsgId) : "");
    runeIndexer->Setup(
        OstravinsSystemUtil::GetEquipSruneReleaseLevels(container, equipment.iID, row.EquipGroup, row.Rarity),
        sruneStatus);
}

void HomeMyRoomEquipPartsStatus::ShowParameters(const TableContainer& container, const Equipment& equipment) {
    Master::EquipUpgradeMaterial upgrade{};
    Master::MasterParameter row{};
    // Without an upgrade row for this level the parameters stay 0, fall out below, and no value is
    // shown.
    if (container.GetEquipmentUpgradeData(equipment.iID, equipment.eLV, upgrade))
        container.GetMasterParameter(upgrade.Id, row);
    std::vector<EquipParamData> shown{
        {ParamType::Hp, static_cast<std::int32_t>(row.HP)},
        {ParamType::Str, row.Str},
        {ParamType::Def, row.Def},
        {ParamType::Int, row.Int},
        {ParamType::Mnd, row.Mnd},
        {ParamType::Tec, row.Tec},
        {ParamType::Cri, row.Cri},
        {ParamType::Grd, row.Grd}};
    std::erase_if(shown, [](const EquipParamData& one) { return one.value < 1; });
    // Values of 30, 0 and 12 end up as 12, 30; equal values keep the order of the list above.
    std::ranges::stable_sort(shown, {}, &EquipParamData::value);
    for (std::size_t i = 0; i < paramUiList.size(); ++i) {
        // Widgets left without a value are hidden, or they would still show that of an earlier
        // item.
        paramUiList[i]->Object()->SetActive(i < shown.size());
        if (i < shown.size()) paramUiList[i]->Setup(shown[i].type, shown[i].value, 0, false);
    }
}

void HomeMyRoomEquipPartsStatus::SetExtraUI(const std::string& text) {
    const bool isExtra = !text.empty();
    bg->SetImageSprite(isExtra ? 1 : 0);
    extraText->SetText(text);
    extraText->Object()->SetActive(isExtra);
    statusFeild->SetActive(!isExtra);
}
