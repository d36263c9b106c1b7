#include "home/blacksmith/materials/CompositeMaterialSelectMenuUI.h"

#include "app/UserDataContainer.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(CompositeMaterialSelectMenuUI)

using namespace Ostravins;

void CompositeMaterialSelectMenuUI::Init(SceneHome* homeScene, engine::Action toOkCallback,
                                         engine::Action toResetCallback) {
    home = homeScene;
    gainExp->SetText(MessageText("Msg_Blacksmith_10011200"));
    HomeBlacksmithWorkUI::ShowPriceTitle(home, *needGold, *needGoldImg);
    okBtn->SetButtonText(MessageText("Msg_Public_10000100"));
    okBtn->Setup(engine::Bind(this, [toOkCallback] { toOkCallback(); }));
    resetBtn->SetButtonText(MessageText("Msg_Blacksmith_10011300"));
    resetBtn->Setup(engine::Bind(this, [toResetCallback] { toResetCallback(); }));
}

void CompositeMaterialSelectMenuUI::SetAmount(EquipGroup equipGroup, std::uint32_t amount) {
    const bool isWeapon = equipGroup == EquipGroup::Weapon;
    std::uint32_t capacity = 0;
    if (isWeapon || equipGroup == EquipGroup::Armor) {
        title->SetText(MessageText(isWeapon ? "Msg_Blacksmith_10011000" : "Msg_Blacksmith_10011100"));
        storageName->SetText(MessageText(isWeapon ? "Msg_Public_10008100" : "Msg_Public_10008200"));
        capacity = OstravinsSystemUtil::GetNowBoxStorage(isWeapon ? BoxCategory::Weapon : BoxCategory::Armor);
    }
    const std::string text =
        GameMessageUtil::GetFractionMessage(std::to_string(amount), 18, std::to_string(capacity), 16);
    storageValue->SetText(amount > capacity ? GameMessageUtil::FormatColorMessage(MsgColorCode::Red, text) : text);
}

void CompositeMaterialSelectMenuUI::Set(const EquipCompositeData& data, const EquipCompositeData::Result& result,
                                        std::uint32_t maxLevel, bool isAnim) {
    const auto colored = [](bool isColored, MsgColorCode color, const std::string& text) {
        return isColored ? GameMessageUtil::FormatColorMessage(color, text) : text;
    };
    gainExpValue->SetText(colored(data.IsExpOver(), MsgColorCode::Red, std::to_string(result.materialExp)));
    const bool isLesson = UserDataContainer::Instance()->IsTutorialSequencing();  // at the smith's own cost
    HomeBlacksmithWorkUI::ShowPrice(*needGoldValue, isLesson ? 0 : result.requireGold);
    const std::string level =
        colored(data.IsLevelUp(), MsgColorCode::Green,
                colored(result.level >= maxLevel, MsgColorCode::Yellow, std::to_string(result.level)));
    levelText->SetText(MessageText("Msg_Blacksmith_10013200", 15, level, 18, maxLevel));
    expGauge->SetValue(
        result.nextNeed == 0 ? 0 : static_cast<float>(result.impound) / static_cast<float>(result.nextNeed));
    statusText->SetText(MessageText("Msg_MyRoom_10011800", 14, result.nextNeed - result.impound));
    Master::EquipList row;
    HomeShare::Tables()->GetEquipment(data.BaseEquip().iID, row);
    OstravinsSystemUtil::SetEquipParam(
        static_cast<EquipGroup>(row.EquipGroup), static_cast<EquipmentType>(row.EquipType),
        data.BaseParam().BaseParameter, data.AfterParam().BaseParameter, paramList, isAnim);
}

void CompositeMaterialSelectMenuUI::SetButton(bool isEnable) {
    CommonUIHeader::SetButtonEnable(okBtn, isEnable);
    CommonUIHeader::SetButtonEnable(resetBtn, isEnable);
}
