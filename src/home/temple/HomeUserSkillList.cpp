#include "home/temple/HomeUserSkillList.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Translated.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(HomeUserSkillListItem)
REGISTER_COMPONENT(HomeUserSkillList)

using namespace Ostravins;

// --- a skill

void HomeUserSkillData::SetActiveSkill(std::uint32_t skillId, std::uint32_t level, std::uint32_t actionId,
                                       const TableContainer& table) {
    constexpr std::uint32_t millisecondsOfOne = 1000;
    Master::SkillMasterData skill{};
    Master::SkillUpgradeData row{};
    if (!table.GetSkill(skillId, skill) || !table.GetSkillUpgradeData(skillId, level, row)) return;
    Id = skillId;
    Level = level;
    ActionTypeId = actionId;
    Image = row.IconImageNameValue(table.SkillUpgradeAccessor());
    Name = OstravinsSystemUtil::GetDataName(table, DataCategory::Skill, skill.NameId, MsgAttribute::None);
    Desc = OstravinsSystemUtil::GetSkillDesc(table, row);
    CooldownTime = row.CoolTime / millisecondsOfOne;
    SkillType = skill.SkillType;
    WeaponType = skill.MotionType + (skill.IsNeedShd != 0 ? 1 : 0);
}

void HomeUserSkillData::SetPassiveSkill(std::uint32_t skillId, std::uint32_t level, std::uint32_t actionId,
                                        const TableContainer& table) {
    Master::PassiveMasterData passive{};
    Master::PassiveUpgradeData row{};
    if (!table.GetPassive(skillId, passive) || !table.GetPassiveUpgradeData(passive.GroupId, level, row)) return;
    Id = skillId;
    Level = level;
    ActionTypeId = actionId;
    Image = row.IconImageNameValue(table.PassiveUpgradeAccessor());
    Name = OstravinsSystemUtil::GetDataName(table, DataCategory::Passive, skillId, MsgAttribute::None);
    Desc = OstravinsSystemUtil::GetPassiveDesc(table, row);
    CooldownTime = 0;
    SkillType = 0;
    WeaponType = allWeaponType;
}

std::string HomeUserSkillData::EquipmentText() const {
    const bool needsShield = WeaponType % 2 != 0;
    const int weapons = WeaponType - (needsShield ? 1 : 0);
    std::string text;
    if (weapons == twnWeaponType) {
        text = engine::Translated("二刀流時のみ");
    } else if (weapons != allWeaponType) {
        for (int i = 1; i <= 6; ++i)
            if ((weapons >> i & 1) != 0) text += std::to_string(i) + " ";
        text += engine::Translated("装備専用");
    }
    if (needsShield) text += std::string(text.empty() ? "" : "\n") + engine::Translated("盾装備時のみ");
    return text;
}

// --- its entry

void HomeUserSkillListItem::Init(SpriteTable skillSprite, GetSkillData getData) {
    spriteScriptable = std::move(skillSprite);
    getSkillDataFunc = std::move(getData);
}

void HomeUserSkillListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (Object()->IsActiveSelf()) SetSkillData(getSkillDataFunc(index));
}

void HomeUserSkillListItem::SetSkillData(const HomeUserSkillData& skillData) {
    namespace Type = Master::SkillTypeEnumerate;
    if (spriteScriptable) {
        skillImage->SetSprite(spriteScriptable->GetSprite(skillData.Image));
        skillImage->material = spriteScriptable->GetMaterial(skillData.Image);
    }
    nameText->SetText(skillData.Name);
    descText->SetText(skillData.Desc);
    levelText->SetText(std::to_string(skillData.Level));
    coolTimeImage->Object()->SetActive(skillData.CooldownTime != 0);
    coolTimeText->SetText(skillData.CooldownTime != 0 ? std::to_string(skillData.CooldownTime) : "");
    equipmentAttribute->SetText(skillData.EquipmentText());

    const struct {
        std::uint32_t type;
        engine::Color color;
    } colors[] = {{0, engine::White},
                  {Type::Heal, {0.7f, 0.8f, 1, 1}},
                  {Type::Building, {1, 0.95f, 0.6f, 1}},
                  {Type::Attack, {1, 0.75f, 0.7f, 1}},
                  {Type::Buff, {0.75f, 1, 0.75f, 1}}};
    for (const auto& [type, color] : colors)
        if (type == skillData.SkillType) bgImage->SetColor(color);
    switch (skillData.ActionTypeId) {
        case 1:
        case 2:
        case 3: return typeImage->SetImageSprite(0);
        case HomeUserSkillData::fromJob: return typeImage->SetImageSprite(1);
        case 20: return typeImage->SetImageSprite(2);
        default: return;
    }
}

void HomeUserSkillListItem::SetPosition(engine::SceneObject* parent, PositionType posType) {
    const int place = static_cast<int>(posType);
    if (place < 0 || place > static_cast<int>(PositionType::RightBottom)) return;
    Object()->SetParent(parent, false);
    const engine::Vec2 beside = (parent->Size() + Object()->Size()) / 2.0f;
    if (posType == PositionType::Left || posType == PositionType::Right)
        return Object()->SetAnchoredPosition({posType == PositionType::Left ? -beside.x : beside.x, 0});
    const bool isAbove = place <= static_cast<int>(PositionType::RightTop);
    const int column = isAbove ? place - 1 : place - static_cast<int>(PositionType::Bottom);
    Object()->SetAnchoredPosition({static_cast<float>(column) * parent->Size().x / 2, isAbove ? beside.y : -beside.y});
}

// --- all of them

void HomeUserSkillList::Init(TableContainer& tableContainer, HomeUserSkillListItem::SpriteTable sprites) {
    container = &tableContainer;
    skillSpriteScriptable = std::move(sprites);
    scrollListItemBase->Object()->SetActive(false);
    SetPage(*activeToggle, activeSkillRoot, activeSkillScrollList);
    SetPage(*passiveToggle, passiveSkillRoot, passiveSkillScrollList);
}

void HomeUserSkillList::SetPage(engine::Toggle& toggle, engine::SceneObject* root, LimitedScrollListGrid* list) {
    toggle.OnValueChanged().Add(
        engine::Bind(this, [this, root = engine::Ref(root), list = engine::Ref(list)](bool isOn) {
            root->SetActive(isOn);
            if (isOn) viewList = list;
        }));
}

void HomeUserSkillList::SetSkillList(const engine::List<Skill>& jobSkills, const engine::List<Equipment>& equipments) {
    activeSkills.clear();
    passiveSkills.clear();
    AddJobSkills(jobSkills);
    AddEquipmentSkills(equipments);
    SetList(*activeSkillScrollList, activeSkills);
    SetList(*passiveSkillScrollList, passiveSkills);
    viewList = activeSkillScrollList;
    activeToggle->SetIsOn(true);
    passiveToggle->SetIsOn(false);
    activeSkillRoot->SetActive(true);  // a toggle that stood so already tells nobody
    passiveSkillRoot->SetActive(false);
}

void HomeUserSkillList::AddActive(std::uint32_t id, std::uint32_t level, std::uint32_t actionId) {
    HomeUserSkillData skill;
    skill.SetActiveSkill(id, level, actionId, *container);
    if (skill.Id != 0) activeSkills.push_back(std::move(skill));
}

void HomeUserSkillList::AddPassive(std::uint32_t id, std::uint32_t level, std::uint32_t actionId) {
    HomeUserSkillData skill;
    Master::PassiveUpgradeData row{};
    if (container->GetPassiveUpgradeData(id, level, row)) skill.SetPassiveSkill(id, level, actionId, *container);
    if (skill.Id != 0) passiveSkills.push_back(std::move(skill));
}

void HomeUserSkillList::AddJobSkills(const engine::List<Skill>& jobSkills) {
    for (const Skill& skill : jobSkills) {
        if (OstravinsSystemUtil::IsSkillKindCheck(*container, skill.sID) == SkillKind::Active)
            AddActive(skill.sID, skill.sLV, HomeUserSkillData::fromJob);
        else AddPassive(skill.sID, skill.sLV, HomeUserSkillData::fromJob);
    }
}

void HomeUserSkillList::AddEquipmentSkills(const engine::List<Equipment>& equipments) {
    for (const Equipment& equipment : equipments) {
        Master::EquipList row{};
        Master::EquipUpgradeMaterial upgrade{};
        if (!container->GetEquipment(equipment.iID, row) || row.EquipGroup < 1 || row.EquipGroup > 3 ||
            !container->GetEquipmentUpgradeData(equipment.iID, equipment.eLV, upgrade))
            continue;
        const auto types = row.SkillTypesValue(container->EquipmentAccessor());
        const auto groups = row.SkillGroupIdsValue(container->EquipmentAccessor());
        const auto levels = upgrade.SkillLevelsValue(container->EquipmentUpgradeAccessor());
        for (std::size_t i = 0; i < std::min({types.size(), groups.size(), levels.size()}); ++i) {
            if (groups[i] == 0 || levels[i] == 0) continue;
            if (static_cast<SkillKind>(types[i]) == SkillKind::Active) AddActive(groups[i], levels[i], row.EquipGroup);
            else AddPassive(groups[i], levels[i], row.EquipGroup);
        }
    }
}

void HomeUserSkillList::SetList(LimitedScrollListGrid& list, const Skills& skills) {
    list.Init();
    list.Setup(scrollListItemBase, static_cast<int>(skills.size()));
    const auto getData = engine::Bind(this, [&skills](int index) { return skills[static_cast<std::size_t>(index)]; });
    for (std::size_t i = 0; i < list.ScrollItems().size(); ++i) {
        auto* item = static_cast<HomeUserSkillListItem*>(list.ScrollItems()[i].Get());
        item->Init(skillSpriteScriptable, getData);
        item->UpdateItem(static_cast<int>(i));
    }
}

void HomeUserSkillList::UpdateLogic() {
    if (viewList) viewList->UpdateLogic();
}
