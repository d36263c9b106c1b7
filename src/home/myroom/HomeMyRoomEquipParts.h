#pragma once
// The panels of the deck screen, one for each part that wears something.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/EquipmentType.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class EquipmentListItem;
class FlipButton;
class SceneHome;
class SkillRuneListItem;
namespace engine {
class Template;
}

/// What the panels ask of their screen.
struct HomeMyRoomEquipPartsActions {
    using PartsAction = engine::Callback<void(Ostravins::EquipParts)>;
    PartsAction toEquipSelect, runeReset;
    engine::Action hacsChange;
};

/// Shows what is worn on a part; a press changes it.
class HomeMyRoomEquipPartsButton : public Tavro::CustomBehaviour {
public:
    using EquipParts = Ostravins::EquipParts;
    using Equipment = Ostravins::WebApi::Container::Equipment;

    /// `levelCap`: the job's level from which on the part can be used.
    void Init(SceneHome* home, EquipParts equipParts, const Equipment& equipment, bool isNotUsable,
              const engine::Template& equipListItemObj, HomeMyRoomEquipPartsActions::PartsAction callback,
              std::uint32_t jobLv = 0, std::uint32_t levelCap = 0);
    /// What was locked stays so.
    void SetButtonEnable(bool isEnable);
    void SetHacsChangeBtnCallback(engine::Action action);
    void HacsChangeBtnSetActive(bool isActive);
    void SetHacsChangeImage(bool isHacesEnabled);

private:
    static constexpr int FontSize = 20;
    void SetLockUI(const std::string& text, bool isLocked);

    PART(FlipButton, button, ".");
    PART(engine::Image, background);
    PART(engine::Text, partsName);
    PART(engine::SceneObject, equipIconRoot);
    PART(engine::Image, lockImage);
    PART(engine::Text, lockingText);
    PART(FlipButton, hacsChangeBtn);
    PART(ChangeSpriteImage, hacsChangeImage, "hacsChangeBtn/");
    engine::Ref<EquipmentListItem> equipListItem;
    bool isButtonEnable = true;
};

/// Takes all runes out of what is worn on a part.
class HomeMyRoomSkillRuneResetButton : public Tavro::CustomBehaviour {
public:
    using EquipParts = Ostravins::EquipParts;

    void Init(EquipParts part, bool isEquipSrune, HomeMyRoomEquipPartsActions::PartsAction callback);
    void SetRuneResetButton(bool isEquipSrune);
    PROPERTY(EquipParts, Parts, EquipParts::Max)

private:
    PART(FlipButton, resetButton, ".");
};

/// The rune slots of what is worn on a part of the body.
class HomeMyRoomEquipPartsSkillRunes : public Tavro::CustomBehaviour {
public:
    using EquipParts = Ostravins::EquipParts;

    void Init(SceneHome* home, EquipParts equipParts, std::vector<std::int8_t> releaseLevels,
              const engine::Template& skillRuneListItemObj, HomeMyRoomEquipPartsActions::PartsAction reset);
    /// `synthesisLv`: how far what holds them was awakened.
    void SetupSkillRuneIcon(SceneHome* home, std::uint32_t synthesisLv);

private:
    PART(engine::Image, bg);
    PART(engine::SceneObject, iconRoot);
    PART(engine::Image, warningImg);
    PART(engine::Text, extraText);
    PART(HomeMyRoomSkillRuneResetButton, resetBtn);
    FIELD(float, iconInterval, 6);
    FIELD(engine::Vec2, iconSize, 150, 110);
    std::vector<engine::Ref<SkillRuneListItem>> sruneListItems;
    std::vector<std::int8_t> releaseRuneLevels;
    EquipParts parts = EquipParts::Max;
};

/// A part of the body: what it wears, and beside it, when runes are set, their slots.
class HomeMyRoomEquipPartsChangeUI : public Tavro::CustomBehaviour {
public:
    using EquipParts = Ostravins::EquipParts;

    void Init(SceneHome* home, EquipParts equipParts, bool isNotUsable, const engine::Template& equipListItemObj,
              const engine::Template& skillRuneListItemObj, const HomeMyRoomEquipPartsActions& actions,
              bool isHacesEnabled);
    void OpenAddInfo(float duration);
    void CloseAddInfo(float duration);
    /// As the deck holds them now.
    void UpdateSkillRuneIcon(SceneHome* home);
    HomeMyRoomEquipPartsButton* EquipPartsButton() const { return equipPartsButton; }

private:
    void SetWidth(float width, float duration, engine::Action done);

    PART(HomeMyRoomEquipPartsButton, equipPartsButton);
    PART(engine::Mask, addInfoMask);
    PART(HomeMyRoomEquipPartsSkillRunes, skillRuneUI, "addInfoMask/");
    FIELD(float, openWidth, 560);
    FIELD(float, closeWidth, 0);
    EquipParts parts = EquipParts::Max;
    bool hasRunes = false;  // wears something that could hold them
    engine::TweenHandle widening;
};
