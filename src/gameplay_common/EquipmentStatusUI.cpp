#include "gameplay_common/EquipmentStatusUI.h"

#include <algorithm>

#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/ElementUI.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipSkillDetailDialog.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "gameplay_common/SkillItemUI.h"
#include "home/temple/SkillRuneSlotManager.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/EquipmentStatusUI", EquipmentStatusUI)

using namespace Ostravins;
using Tavro::NameId;

namespace {

constexpr std::uint32_t CompositeDefineId = 100;
constexpr int LevelFontSize = 20, ChangeFontSize = 18, StatusFontSize = 14;

std::string InGreen(std::uint32_t number) {
    return GameMessageUtil::FormatColorMessage(MsgColorCode::Green, std::to_string(number));
}

}  // namespace

void EquipmentStatusUI::SetTitle(bool isActive, const std::string& titleName) {
    titleRoot->SetActive(isActive);
    if (isActive) title->SetText(titleName);
}

void EquipmentStatusUI::SetStatus(SceneHome* home, const Equipment& equipment, const BaseParameter& baseParam,
                                  const BaseParameter& afterParam,
                                  const std::shared_ptr<engine::Template>& iconTemplate,
                                  const std::shared_ptr<engine::Template>& slotTemplate, bool isAwakeRankUp) {
    for (engine::SceneObject* root :
         {upLvUIRoot.Get(), awakeLvUIRoot.Get(), coLvCapReleaseUIRoot.Get(), eLvCapReleaseUIRoot.Get(),
          expGaugeUIRoot.Get(), characteristicRoot.Get(), skillRoot.Get()})
        if (root) root->SetActive(false);
    infoBtn->Object()->SetActive(false);  // it tells of skills
    const TableContainer& tables = *home->TableContainer();
    Master::EquipList row{};
    Master::EquipCompositeDefine define{};
    if (!tables.GetEquipment(equipment.iID, row) || !tables.GetEquipCompositeDefine(CompositeDefineId, define)) return;
    EquipRarityDefineMng rules;
    rules.Init(tables, row.Rarity);

    const auto type = static_cast<EquipmentType>(row.EquipType);
    const auto group = static_cast<EquipGroup>(row.EquipGroup);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    std::string name;
    if (group != EquipGroup::None) {
        const auto category = static_cast<RewardCategory>(row.EquipGroup);  // counted alike
        name = OstravinsSystemUtil::GetDataName(
            tables, OstravinsSystemUtil::ConvertToDataFromReward(category), row.NameMsgId, MsgAttribute::None);
        OstravinsSystemUtil::GetIcon(
            home, OstravinsSystemUtil::ConvertToIconFromReward(category), equipment.iID, sprite, material);
    }
    equipName->SetText(name);
    MakeEquipIcon(iconTemplate);
    if (equipIcon) {
        equipIcon->SetEquip(
            sprite, material, row.EquipGroup, row.Rarity, equipment.eLV, equipment.coLV,
            rules.GetCompositeMaxLevel(equipment.syLV), rules.GetCompositeMaxLevel(rules.SynthesisLvMax()));
        equipIcon->SetTypeIcon(
            equipment.iID, equipment.syLV, type, home->GetSpriteScriptable(LevelHome::IconScriptableType::EquipType));
        equipIcon->SetButtonEnable(false);  // there is nothing to choose
    }
    OstravinsSystemUtil::SetEquipParam(group, type, baseParam, afterParam, equipmentParams, false);

    if (!slotMng && slotTemplate) slotMng = slotTemplate->Make<SkillRuneSlotManager>(runeRoot);
    if (!slotMng) return;
    const std::uint32_t level =
        isAwakeRankUp ? std::min<std::uint32_t>(equipment.syLV + 1, rules.SynthesisLvMax()) : equipment.syLV;
    slotMng->Setup(
        level, OstravinsSystemUtil::GetEquipSruneReleaseLevels(tables, equipment.iID, row.EquipGroup, row.Rarity),
        home->DeckManager()->GetSruneStatus(equipment.eAid), isAwakeRankUp);
}

void EquipmentStatusUI::SetUpgradeLevel(bool isActive, std::uint32_t eLV) {
    if (!upLvUIRoot) return;
    upLvUIRoot->SetActive(isActive);
    if (equipIcon) equipIcon->SetUpgradeRank(!isActive);
    if (!isActive) return;
    upgradeName->SetText(MessageText("Msg_Blacksmith_10014300"));
    upgradeLv->SetText(InGreen(eLV));
}

void EquipmentStatusUI::SetAwakeLevel(bool isActive, std::uint32_t id, std::uint32_t syLV, EquipmentType equipType,
                                      const SpriteTable& equipTypeIcon) {
    if (!awakeLvUIRoot) return;
    awakeLvUIRoot->SetActive(isActive);
    if (!isActive) return;
    awakeName->SetText(MessageText("Msg_Blacksmith_10016200"));
    awakeIcon->SetTypeIcon(id, syLV, equipType, equipTypeIcon);
}

void EquipmentStatusUI::ShowRelease(engine::SceneObject* root, engine::Text* text, std::uint32_t msgId,
                                    std::uint32_t beforeLv, std::uint32_t afterLv) {
    if (!root || beforeLv >= afterLv) return;
    root->SetActive(true);
    text->SetText(engine::FormatText(
        GameMessageUtil::GetMessage(msgId), LevelFontSize, beforeLv, ChangeFontSize, InGreen(afterLv)));
}

void EquipmentStatusUI::SetCompoisteLevelCapRelease(std::uint32_t beforeLv, std::uint32_t afterLv) {
    ShowRelease(coLvCapReleaseUIRoot, coLvCapReleaseText, NameId("Msg_Blacksmith_10016300"), beforeLv, afterLv);
}

void EquipmentStatusUI::SetUpgradeLevelCapRelease(std::uint32_t beforeLv, std::uint32_t afterLv) {
    ShowRelease(eLvCapReleaseUIRoot, eLvCapReleaseText, NameId("Msg_Blacksmith_10018800"), beforeLv, afterLv);
}

void EquipmentStatusUI::SetCompositeGauge(const Equipment& equipment, std::uint32_t nowCoLv, std::uint32_t coLvMax,
                                          float baseGauge, std::uint32_t impound, std::uint32_t nextNeed,
                                          bool isMaxLevel) {
    if (!expGaugeUIRoot) return;
    expGaugeUIRoot->SetActive(true);
    if (equipIcon) equipIcon->SetLevelActive(false);
    std::string level = std::to_string(nowCoLv);
    if (isMaxLevel) {
        expGauge->SetValue(1);
        level = GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, level);
    } else {
        expBaseGauge->SetValue(baseGauge);
        expGauge->SetValue(nextNeed == 0 ? 0 : static_cast<float>(impound) / static_cast<float>(nextNeed));
        if (equipment.coLV < nowCoLv) level = InGreen(nowCoLv);
    }
    statusText->SetText(MessageText("Msg_MyRoom_10011800", StatusFontSize, isMaxLevel ? 0 : nextNeed - impound));
    ShowCompositeLevel(level, coLvMax);
}

void EquipmentStatusUI::SetSkill(const TableContainer& container, std::uint32_t id, std::uint32_t lv,
                                 std::uint32_t nextLv, const SpriteTable& sprites, EquipSkillDetailDialog* dialog,
                                 bool isUpDisp) {
    std::vector<SkillDialogData> shown;
    if (!ShowSkills(container, id, lv, nextLv, isUpDisp, sprites, shown)) return;
    skillDialogDatas = std::move(shown);
    infoBtn->Object()->SetActive(dialog && !skillDialogDatas.empty());
    if (!dialog) return;
    infoBtn->Setup(engine::Bind(this, [this, dialog = engine::Ref(dialog)] {
        if (!dialog) return;
        dialog->HideSkillDetailListItem();
        for (const SkillDialogData& skill : skillDialogDatas)
            dialog->Setup(skill.index, skill.id, skill.lv, skill.skillKind, skill.isUp);
        dialog->Open(nullptr);
    }));
}
