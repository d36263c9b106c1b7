#pragma once

#include "gameplay_common/EquipmentViewBase.h"

class EquipSkillDetailDialog;
class SceneHome;
namespace Ostravins {
enum class EquipmentType : int;
}

/// A piece of equipment before and after a change. SetStatus shows what is always there; the screen then adds the
/// sections that belong to its change.
class EquipmentStatusUI : public EquipmentViewBase {
public:
    using BaseParameter = Ostravins::BaseParameter;
    using SkillDialogData = SkillData;

    void SetTitle(bool isActive, const std::string& titleName);
    void SetStatus(SceneHome* home, const Equipment& equipment, const BaseParameter& baseParam,
                   const BaseParameter& afterParam, const std::shared_ptr<engine::Template>& iconTemplate,
                   const std::shared_ptr<engine::Template>& slotTemplate, bool isAwakeRankUp);
    void SetUpgradeLevel(bool isActive, std::uint32_t eLV);
    void SetAwakeLevel(bool isActive, std::uint32_t id, std::uint32_t syLV, Ostravins::EquipmentType equipType,
                       const SpriteTable& equipTypeIcon);
    void SetCompoisteLevelCapRelease(std::uint32_t beforeLv, std::uint32_t afterLv);
    void SetUpgradeLevelCapRelease(std::uint32_t beforeLv, std::uint32_t afterLv);
    void SetCompositeGauge(const Equipment& equipment, std::uint32_t nowCoLv, std::uint32_t coLvMax, float baseGauge,
                           std::uint32_t impound, std::uint32_t nextNeed, bool isMaxLevel);
    void SetCharacteristic(Ostravins::EquipGroup equipGroup, const BaseParameter& parameter,
                           const BaseParameter& prevParam, std::uint16_t killerType) {
        ShowCharacteristic(equipGroup, parameter, prevParam, killerType, false);
    }
    void SetSkill(const TableContainer& container, std::uint32_t id, std::uint32_t lv, std::uint32_t nextLv,
                  const SpriteTable& sprites, EquipSkillDetailDialog* dialog, bool isUpDisp);

private:
    static void ShowRelease(engine::SceneObject* root, engine::Text* text, std::uint32_t msgId, std::uint32_t beforeLv,
                            std::uint32_t afterLv);

    PART(engine::SceneObject, titleRoot);
    PART(engine::Text, title, "titleRoot/");
    PART(engine::SceneObject, runeRoot);
    PART(engine::SceneObject, upLvUIRoot, "upgradeRoot", engine::Optional);
    PART(engine::SceneObject, awakeLvUIRoot, "awakeRoot", engine::Optional);
    PART(engine::SceneObject, coLvCapReleaseUIRoot, engine::Optional);
    PART(engine::Text, coLvCapReleaseText, "coLvCapReleaseUIRoot/");
    PART(engine::SceneObject, eLvCapReleaseUIRoot, engine::Optional);
    PART(engine::Text, eLvCapReleaseText, "eLvCapReleaseUIRoot/");
    PART(engine::SceneObject, expGaugeUIRoot, "expGaugeRoot", engine::Optional);
    PART(engine::Slider, expBaseGauge, "expGaugeUIRoot/");
    PART(engine::Slider, expGauge, "expGaugeUIRoot/");
    std::vector<SkillDialogData> skillDialogDatas;
};
