#include "battle/hud/palette/BattlePaletteAccessors.h"

#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"

BattlePaletteBattleUIAccessor::BattlePaletteBattleUIAccessor(BattleUI* battleUI) : battleUI(battleUI) {}
BattlePaletteBattleUIAccessor::~BattlePaletteBattleUIAccessor() = default;

void BattlePaletteBattleUIAccessor::OpenSingleTarget(std::int32_t ailmentAttribute, const std::string& spriteName,
                                                     const std::string& skillName, const std::string& skillDesc) {
    battleUI->OpenSingleTarget(ailmentAttribute, spriteName, skillName, skillDesc);
}
void BattlePaletteBattleUIAccessor::CloseSingleTarget() { battleUI->CloseSingleTarget(); }
void BattlePaletteBattleUIAccessor::OpenSkillSelectWindow(
    std::int32_t slotIndex, std::span<const BattleActionShortCutData> skillShortCuts,
    const BattleActionButtonDatas& skillList, const std::shared_ptr<SpriteScriptableObject>& skillSSO) {
    battleUI->OpenSkillSelectWindow(slotIndex, skillShortCuts, skillList, skillSSO);
}

BattlePaletteBSMAccessor::BattlePaletteBSMAccessor(BattleSceneManager* bsm) : bsm(bsm) {}
BattlePaletteBSMAccessor::~BattlePaletteBSMAccessor() = default;

void BattlePaletteBSMAccessor::DeclareUseSkill(const BattleActionButtonData& skillData, std::int32_t slotIndex,
                                               std::uint32_t targetPlayerId) {
    bsm->DeclareUseSkill(skillData, slotIndex, targetPlayerId);
}
bool BattlePaletteBSMAccessor::DeclareUseItem(const BattleActionButtonData& itemData) {
    return bsm->DeclareUseItem(itemData);
}
void BattlePaletteBSMAccessor::DeclareCancelBuilding() { bsm->CallbackBuildingCancel(); }
