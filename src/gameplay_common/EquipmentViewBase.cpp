#include "gameplay_common/EquipmentViewBase.h"

#include <algorithm>

#include "framework/CRC32.h"
#include "gameplay_common/ElementUI.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillItemUI.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

using namespace Ostravins;

namespace {
constexpr std::uint32_t LevelFontMoleculeSize = 20, LevelFontDenominatorSize = 15;
}

void EquipmentViewBase::MakeEquipIcon(const std::shared_ptr<engine::Template>& resource) {
    if (equipIcon || !resource) return;
    equipIcon = resource->Make<EquipmentListItem>(equipIconRoot);
    engine::RectPlace& place = equipIcon->Object()->Place();
    place.anchorMin = place.anchorMax = {0, 1};
    place.anchoredPosition = equipIcon->Object()->Size() * engine::Vec2(0.5f, -0.5f);
}

void EquipmentViewBase::ShowCharacteristic(EquipGroup equipGroup, const BaseParameter& parameter,
                                           const BaseParameter& prevParam, std::uint16_t killerType,
                                           bool isForcedUpdate) {
    characteristicRoot->SetActive(true);
    if (equipGroup == EquipGroup::None) return;
    const bool isWeapon = equipGroup == EquipGroup::Weapon;
    attackRoot->SetActive(isWeapon);
    defenseRoot->SetActive(!isWeapon);
    bool isAny = false;
    if (isWeapon) {
        const bool hasElement = elemAtkUI->Setup(parameter, prevParam, isForcedUpdate),
                   hasKiller = killerUI->Setup(killerType);
        isAny = hasElement || hasKiller;
    } else {
        isAny = elemCtrlUI->SetParamAndActive(parameter, prevParam, false, true, isForcedUpdate);
        if (isAny) elemDescText->SetText(OstravinsSystemUtil::GetElementDefine(parameter));
    }
    if (!isAny) characteristicRoot->SetActive(false);
}

bool EquipmentViewBase::ShowSkills(const TableContainer& container, std::uint32_t id, std::uint32_t lv,
                                   std::uint32_t nextLv, bool isUpDisp, const SpriteTable& sprites,
                                   std::vector<SkillData>& shown) {
    skillTitle->SetText(MessageText("Msg_MyRoom_10015400"));
    skillRoot->SetActive(false);
    Master::EquipList row{};
    Master::EquipUpgradeMaterial now{}, next{};
    if (!container.GetEquipment(id, row) || !container.GetEquipmentUpgradeData(id, lv, now) ||
        !container.GetEquipmentUpgradeData(id, nextLv, next))
        return false;
    const std::vector<std::uint8_t> types = row.SkillTypesValue(container.EquipmentAccessor());
    const std::vector<std::uint32_t> groups = row.SkillGroupIdsValue(container.EquipmentAccessor());
    const std::vector<std::uint16_t> levels = now.SkillLevelsValue(container.EquipmentUpgradeAccessor());
    const std::vector<std::uint16_t> nextLevels = next.SkillLevelsValue(container.EquipmentUpgradeAccessor());
    // Lists of one row may have different lengths: a skill counts as far as all of them go.
    const std::size_t whole = std::min({types.size(), groups.size(), levels.size(), nextLevels.size()});
    for (std::size_t i = 0; i < skillItemUI.size(); ++i) {
        const bool isSkill = i < whole && types[i] != 0 && groups[i] != 0 && levels[i] != 0 && nextLevels[i] != 0;
        skillItemUI[i]->Object()->SetActive(isSkill);
        if (!isSkill) continue;
        const SkillData skill{static_cast<int>(i), groups[i], nextLevels[i], static_cast<SkillKind>(types[i]),
                              isUpDisp && nextLevels[i] > levels[i]};
        skillItemUI[i]->Setup(container, skill.id, skill.lv, skill.skillKind, skill.isUp, sprites);
        shown.push_back(skill);
    }
    skillRoot->SetActive(!shown.empty());
    return true;
}

void EquipmentViewBase::ShowCompositeLevel(const std::string& molecule, std::uint32_t cap) {
    equipCompositeLevel->SetText(MessageText("Msg_Public_10012000") +
                                 GameMessageUtil::GetFractionMessage(
                                     molecule, LevelFontMoleculeSize, std::to_string(cap), LevelFontDenominatorSize));
}
