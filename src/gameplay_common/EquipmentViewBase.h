#pragma once

#include <memory>
#include <vector>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class ElementAttackUI;
class ElementUIController;
class EquipAwakeningIcon;
class EquipmentListItem;
class FlipButton;
class KillerUI;
class ParameterUI;
class SkillItemUI;
class SkillRuneSlotManager;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
struct BaseParameter;
enum class EquipGroup : int;
enum class SkillKind : int;
}  // namespace Ostravins

/// What the views of one piece of equipment have in common: icon, values, characteristics and skills.
class EquipmentViewBase : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

protected:
    struct SkillData {
        int index = 0;
        std::uint32_t id = 0, lv = 0;
        Ostravins::SkillKind skillKind{};
        bool isUp = false;
    };

    /// The cell with its upper left corner on its root; made once.
    void MakeEquipIcon(const std::shared_ptr<engine::Template>& resource);
    void ShowCharacteristic(Ostravins::EquipGroup equipGroup, const Ostravins::BaseParameter& parameter,
                            const Ostravins::BaseParameter& prevParam, std::uint16_t killerType, bool isForcedUpdate);
    /// Fills the rows with the skills at `nextLv`, and tells which there are. False, and nothing shown, without master
    /// data.
    bool ShowSkills(const TableContainer& container, std::uint32_t id, std::uint32_t lv, std::uint32_t nextLv,
                    bool isUpDisp, const SpriteTable& sprites, std::vector<SkillData>& shown);
    void ShowCompositeLevel(const std::string& molecule, std::uint32_t cap);

    PART(engine::Text, equipName);
    PART(engine::SceneObject, equipIconRoot);
    PARTS(ParameterUI, equipmentParams);
    PART(engine::Text, upgradeName, "upgradeRoot/");
    PART(engine::Text, upgradeLv, "upgradeRoot/");
    PART(engine::Text, awakeName, "awakeRoot/");
    PART(EquipAwakeningIcon, awakeIcon, "awakeRoot/");
    PART(engine::Text, equipCompositeLevel, "expGaugeRoot/");
    PART(engine::Text, statusText, "expGaugeRoot/");
    PART(engine::SceneObject, characteristicRoot);
    PART(engine::SceneObject, attackRoot, "characteristicRoot/");
    PART(ElementAttackUI, elemAtkUI, "attackRoot/");
    PART(KillerUI, killerUI, "attackRoot/");
    PART(engine::SceneObject, defenseRoot, "characteristicRoot/");
    PART(ElementUIController, elemCtrlUI, "defenseRoot/");
    PART(engine::Text, elemDescText, "defenseRoot/");
    PART(engine::SceneObject, skillRoot);
    PART(engine::Text, skillTitle, "skillRoot/");
    PARTS(SkillItemUI, skillItemUI, "skillRoot/");
    PART(FlipButton, infoBtn);
    engine::Ref<EquipmentListItem> equipIcon;
    engine::Ref<SkillRuneSlotManager> slotMng;
};
