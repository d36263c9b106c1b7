#pragma once

#include <string>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/PlayerRecords.h"

class ChangeImageData;
class ChangeSpriteImage;
class LongPressButton;
namespace Ostravins {
enum class EquipParts : int;
}

/// The cell of a skill rune, or of a slot for one, with its marks.
class SkillRuneListItem : public LimitedScrollItem {
public:
    using SkillRune = Ostravins::WebApi::Container::SkillRune;
    /// Fills the cell of that entry, and tells its rune.
    using FillFunc = engine::Callback<SkillRune(int, SkillRuneListItem*)>;
    using RuneAction = engine::Callback<void(const SkillRune&, SkillRuneListItem*)>;
    enum class UseEquipMarkIndex : int { Main, Other };

    void Init(int maxItemCount) override;
    void UpdateItem(int index) override;
    void SetUseFunc(FillFunc setSkillRune, RuneAction press, RuneAction longPress);
    /// The press does that, whatever the cell shows.
    void SetPushButton(engine::Action callback);
    void SetClickSE(std::uint32_t id, std::uint32_t longId);
    /// Takes no touch at all.
    void SetBottonEnable(bool isNot) { dontTouch->Object()->SetActive(isNot); }

    // --- a rune and its marks
    void SetRune(engine::SpritePtr sprite, engine::MaterialPtr mat, const std::string& iconName, bool isSortDisp,
                 const std::string& value);
    void SetMask(bool isActive);
    void SetTarget(bool isActive) { targetFrame->Object()->SetActive(isActive); }
    void SetLock(bool locked);
    void SetEquipPartsUseMark(bool isUse, Ostravins::EquipParts parts);
    void SetEquipUseMark(bool isUse, bool isMain);
    /// `isEnable`: it does not fit; a press tells more of it then.
    void SetEquipType(const std::string& equip, bool isEnable);
    /// In a slot of a piece, which is small and says the rest: only the icon above its name.
    void ShowInSlot();
    void SetNotSellIcon(bool isActive);
    void SetNotSell();
    void SetSellItem(int value);
    void SetCanselSell();

    // --- a slot instead
    void LevelCap(std::uint32_t lvCap);
    void EmptyIcon();
    void NotEquipped();
    void SetReleaseButton();

    PROPERTY(bool, IsEquip, false)  // set in the current deck
    PROPERTY(bool, IsSelect, false)
    PROPERTY(int, Index, 0)
    PROPERTY(SkillRune, Rune)
    bool IsLock() const { return isLock; }

private:
    enum class SlotImage : int { LevelCap, NotEquipped, Release };
    void SetPressRules();
    void ShowSlot(SlotImage image, const std::string& text, bool isUsable);

    PART(engine::SceneObject, normalRoot);
    PART(LongPressButton, button, ".");
    PART(engine::Image, itemImage, "normalRoot/");
    PART(engine::Text, itemName, "normalRoot/");
    PART(engine::Text, sortValue, "normalRoot/");
    PART(engine::Image, equipTypeImage, "normalRoot/");
    PART(engine::Text, equipText, "equipTypeImage/");
    PART(ChangeSpriteImage, useMark, "normalRoot/");
    PART(engine::Text, useMarkText, "useMark/");
    PART(engine::Image, lockImage, "normalRoot/");
    PART(engine::Image, targetFrame);
    PART(ChangeImageData, extraBg);
    PART(engine::Image, extraLockIcon, "extraBg/");
    PART(engine::Text, extraText, "extraBg/");
    PART(engine::Image, mask);
    PART(engine::Text, notSellText);
    PART(engine::SceneObject, sellValue);
    PART(engine::Text, sellValueText, "sellValue/");
    PART(engine::Image, dontTouch);

    FillFunc setSkillRuneFunc;
    RuneAction buttonAction, buttonLongAction;
    bool isLock = false, isEnableMask = false, isReleaseBtn = false;
};
