/*
 * Declares the equipment view of a profile: a container component holds one component for each
 * part of the body and is fed from the user record as a whole. The rune slot template goes in
 * first through Init, then the worn pieces through SetEquipment, as ProfilePlayerStatus does.
 * Within a part, the widgets for a worn piece sit under useRoot and those for an empty or closed
 * part under notUseRoot.
 */
#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/SocialRecords.h"

class ChangeSpriteImage;
class SkillRuneSlotManager;
class SpriteScriptableObject;
class TableContainer;
struct UserSlot;
namespace engine {
class Template;
}
namespace Ostravins {
enum class EquipParts : int;
}

/// What is worn on one part of the body, or why nothing is.
class HomeUserEquipmentParts : public Tavro::CustomBehaviour {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using Runes = engine::List<std::uint32_t>;

    void Init(Ostravins::EquipParts parts, const engine::Template& runeSlots);
    // The runes come as a list beside the slot, since the user record keeps srunes1 to srunes4
    // apart from slot1 to slot4.
    void SetEquipment(const UserSlot& worn, const Runes& runes, const TableContainer& tables, const SpriteTable& icons,
                      bool isLevelActive);
    void SetEmpty();
    /// The other hand's weapon needs this one, too.
    void SetTwoHandNotUse();
    void SetEquipLockUI(int openLevel);
    // Works on the root of the row alone, which itself sits below useRoot.
    void SetActiveRuneSlot(bool isActive) { runeSlotRoot->SetActive(isActive); }

private:
    void SetExtraUI(const std::string& text, bool isLock = false);
    void CreateRuneSlot(const engine::Template& runeSlots);

    PART(ChangeSpriteImage, bg, ".");
    PART(ChangeSpriteImage, partsIcon);
    PART(engine::Text, partsName);
    PART(engine::SceneObject, notUseRoot);
    PART(engine::Text, partsNotUseName, "notUseRoot/");
    PART(engine::Image, levelCapLock, "notUseRoot/");
    PART(engine::SceneObject, useRoot);
    PART(engine::Image, equipTypeIcon, "useRoot/");
    PART(engine::Text, equipName, "useRoot/");
    PART(engine::Text, levelText, "useRoot/");
    PART(engine::Text, levelValue, "useRoot/");
    PART(engine::Image, maxImage, "useRoot/");
    PART(engine::SceneObject, runeSlotRoot, "useRoot/");
    engine::Ref<SkillRuneSlotManager> sruneMng;
};

/// All that a player wears.
class HomeUserEquipments : public Tavro::CustomBehaviour {
public:
    // Can run again on the same object, because ProfilePlayerStatus calls it each time a player is
    // shown.
    void Init(const engine::Template& runeSlots);
    /// With the levels of each piece, for the player himself.
    void SetEquipment(const Ostravins::WebApi::Container::UserData& user, const TableContainer& tables,
                      const HomeUserEquipmentParts::SpriteTable& icons, bool isLevelActive = false);

    void SetActiveRuneSlotAll(bool isActive);

private:
    PARTS(HomeUserEquipmentParts, equipmentParamaters);  // in the order of EquipParts
};
