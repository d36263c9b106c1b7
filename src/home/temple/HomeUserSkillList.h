#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/List.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class LimitedScrollListGrid;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
/// Where a card stands beside what it tells of.
enum class PositionType : int { LeftTop, Top, RightTop, Left, Right, LeftBottom, Bottom, RightBottom };
}  // namespace Ostravins

/// A skill that a player can use, and where he has it from.
struct HomeUserSkillData {
    static constexpr std::uint32_t fromJob = 10;
    static constexpr std::int32_t allWeaponType = 254, twnWeaponType = 128;

    std::uint32_t Id = 0, Level = 0;  // 0: none
    std::uint32_t ActionTypeId = 0;   // the group of the equipment that gives it, or fromJob
    std::string Image, Name, Desc;
    std::uint32_t CooldownTime = 0;  // seconds
    std::uint32_t SkillType = 0;     // 0: passive
    std::int32_t WeaponType = 0;     // with an odd one a shield is needed

    /// They change nothing when the skill isn't known at that level.
    void SetActiveSkill(std::uint32_t skillId, std::uint32_t level, std::uint32_t actionId,
                        const TableContainer& table);
    void SetPassiveSkill(std::uint32_t skillId, std::uint32_t level, std::uint32_t actionId,
                         const TableContainer& table);
    /// What has to be worn for it.
    std::string EquipmentText() const;
};

/// A skill as an entry of a list, or as a card beside a button.
class HomeUserSkillListItem : public LimitedScrollItem {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using GetSkillData = engine::Callback<HomeUserSkillData(int)>;

    using LimitedScrollItem::Init;
    void Init(SpriteTable skillSprite, GetSkillData getData);
    void UpdateItem(int index) override;
    void SetSkillData(const HomeUserSkillData& skillData);
    void SetPosition(engine::SceneObject* parent, Ostravins::PositionType posType);

private:
    PART(engine::Image, bgImage);
    PART(engine::Image, skillImage);
    PART(engine::Text, levelText);
    PART(ChangeSpriteImage, typeImage);
    PART(engine::Text, nameText);
    PART(engine::Text, descText);
    PART(engine::Text, equipmentAttribute);
    PART(engine::Image, coolTimeImage);
    PART(engine::Text, coolTimeText);
    GetSkillData getSkillDataFunc;
    SpriteTable spriteScriptable;
};

/// What a player can do with his job and what he wears: actions on one page, passive skills on the other.
class HomeUserSkillList : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using Skill = Ostravins::WebApi::Container::Skill;
    using Skills = std::vector<HomeUserSkillData>;

    void Init(TableContainer& tableContainer, HomeUserSkillListItem::SpriteTable sprites);
    void SetSkillList(const engine::List<Skill>& jobSkills, const engine::List<Equipment>& equipments);
    void UpdateLogic();
    const Skills& ActiveSkills() const { return activeSkills; }
    const Skills& PassiveSkills() const { return passiveSkills; }

private:
    void AddActive(std::uint32_t id, std::uint32_t level, std::uint32_t actionId);
    void AddPassive(std::uint32_t id, std::uint32_t level, std::uint32_t actionId);
    void AddJobSkills(const engine::List<Skill>& jobSkills);
    void AddEquipmentSkills(const engine::List<Equipment>& equipments);
    void SetPage(engine::Toggle& toggle, engine::SceneObject* root, LimitedScrollListGrid* list);
    void SetList(LimitedScrollListGrid& list, const Skills& skills);

    PART(engine::Toggle, activeToggle);
    PART(engine::Toggle, passiveToggle);
    PART(engine::SceneObject, activeSkillRoot);
    PART(LimitedScrollListGrid, activeSkillScrollList, "activeSkillRoot/");
    PART(engine::SceneObject, passiveSkillRoot);
    PART(LimitedScrollListGrid, passiveSkillScrollList, "passiveSkillRoot/");
    PART(HomeUserSkillListItem, scrollListItemBase);

    engine::Ref<TableContainer> container;
    Skills activeSkills, passiveSkills;
    HomeUserSkillListItem::SpriteTable skillSpriteScriptable;
    engine::Ref<LimitedScrollListGrid> viewList;
};
