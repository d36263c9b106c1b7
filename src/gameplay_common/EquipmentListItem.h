/*
 * Declares the cell that stands for a piece of equipment in lists and pickers, along with an
 * awakening icon and a plainer list cell. An owner works in one of two ways: it hands over
 * callbacks by index and lets UpdateItem pull the data, or it gives each cell its piece directly.
 * Content setters, marks and press callbacks are separate, so an owner sets the content first and
 * the marks on top. Parts may be missing from some layouts, and the setters skip those declared
 * Optional.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/PlayerRecords.h"

class ChangeImageData;
class ChangeSpriteImage;
class FlipButton;
class LongPressButton;
class SpriteScriptableObject;
// An incomplete type is enough for the shared_ptr in SortData, because the deleter is fixed where
// the object is made. Code that reads the data needs the full definition.
struct HomeEquipSortFilter_EquipData;
namespace Ostravins {
enum class EquipmentType : int;
}

/// The cell for one piece of equipment, wherever equipment is listed or picked. Its marks stay until they are changed.
class EquipmentListItem : public LimitedScrollItem {
public:
    static constexpr engine::Vec2 BareSize{100, 100};
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using CellAction = engine::Callback<void(const Equipment&, EquipmentListItem*)>;
    using EquipmentAction = engine::Callback<void(const Equipment&)>;
    /// What the list sorted it by.
    using SortData = std::shared_ptr<const HomeEquipSortFilter_EquipData>;
    // The values are positions: SetUseMark uses them for both the sprite and the text. Reordering
    // them means reordering both.
    enum class UseMarkType : int { Main, Sub, OtherMain, OtherSub };
    // SetNumbered casts the value to a sprite index, so the order must match the sprites of
    // multiSelectIcon.
    enum class MultiSelectIconType : int { Sell, SubEquip, AwakeMaterial, CompositeMaterial };
    // Also a sprite index, here into extraIconBg: ButtonIcon shows sprite 1.
    enum class ExtraIconBgType : int { UnusedIcon, ButtonIcon, NotUseIcon };

    // --- as the cell of a list
    void Init(int maxItemCount) override;
    void UpdateItem(int index) override;
    // Set these before the first UpdateItem. If equipmentOfIndex is empty, the cell keeps the
    // piece it already has.
    void SetFunc(CellAction select, engine::Callback<Equipment(int)> equipmentOfIndex, CellAction setData,
                 EquipmentAction toDetail);
    void SetSortFunc(engine::Callback<SortData(int)> sortDataOfIndex) { getEquipData = std::move(sortDataOfIndex); }
    /// For cells that their owner fills one by one.
    void SetFunc(const Equipment& equipment, CellAction select, EquipmentAction toDetail);
    // Unlike both forms of SetFunc, this does not make the cell active; its owner has to do that.
    void SetCallback(const Equipment& equipment, EquipmentAction tap, EquipmentAction longPress);
    void SetClickSE(std::uint32_t id, std::uint32_t longId);
    void SetButtonEnable(bool isEnable);

    // --- what it shows
    void SetEquip(engine::SpritePtr sprite, engine::MaterialPtr material, std::uint8_t equipGroup, int rare,
                  std::uint32_t eLv, std::uint32_t coLv, std::uint32_t curMaxCoLv, std::uint32_t maxCoLv);
    /// Without levels and marks.
    void SetSimpleEquipIcon(engine::SpritePtr sprite, engine::MaterialPtr material, int rare);
    void SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material);
    void SetRare(int rare);
    void SetTypeIcon(std::uint32_t id, std::uint32_t syLv, Ostravins::EquipmentType equipType,
                     const SpriteTable& equipTypeIcon);
    void SetTypeIcon(engine::SpritePtr sprite, engine::MaterialPtr material, Ostravins::EquipmentType equipType);
    void SetLevelActive(bool isActive);
    void SetUpgradeRank(bool isActive);
    // Writes the number even when isDisp is false, but then keeps it hidden.
    void SetSortValue(bool isDisp, int value);

    // --- marks
    void SetSelect(bool isActive);
    void SetLock(bool isLocked);
    /// Dims the cell, with a reason.
    void SetUseData(bool isActive, const std::string& text);
    // isUse shows the badge and isMask dims the cell, independently: a piece can be marked as used
    // and still look selectable.
    void SetUseMark(bool isUse, bool isMask, int spriteNum, std::uint32_t msgId);
    void SetEquipUseMark(bool isUse, bool isMask);
    void SetSubEquipUseMark(bool isUse, bool isMask);
    void SetOtherEquipUseMark(bool isUse, bool isMask);
    void SetOtherSubEquipUseMark(bool isUse, bool isMask);
    void ResetUseMark();
    // Changes the number but not the sprite, so it keeps the one from the last SetSelect call with
    // a type. Use those four to choose the sprite as well.
    void SetMultipleSelect(int value);
    void SetSelectSell(int value) { SetNumbered(MultiSelectIconType::Sell, value); }
    void SetSelectSubEquip(int value) { SetNumbered(MultiSelectIconType::SubEquip, value); }
    void SetSelectAwakeMaterial(int value) { SetNumbered(MultiSelectIconType::AwakeMaterial, value); }
    void SetSelectCompositeSelect(int value) { SetNumbered(MultiSelectIconType::CompositeMaterial, value); }
    // Also sets IsSelect to false when no number is showing.
    void SetCanselMultiSelect();
    /// In the place of the icon.
    void SetExtraIcon(bool isActive, ExtraIconBgType type, engine::Color color, const std::string& msg);
    void SetLockKey(bool isActive, engine::Color color, const std::string& msg);
    void SetTakeOff();
    void SetUnusedEquip();
    void SetAccessoryLevelCapLockMask(const std::string& text);
    void SetSubEquipNextAmount(std::uint8_t level);
    void SetNotSellIcon(std::uint16_t flag, std::uint32_t orb);
    // Sets the mark directly, without looking at the lock or the deck as the form with a flag
    // does.
    void SetNotSellIcon(bool isActive);
    // Reads the state of the mask object itself, so it is true whatever caused the dimming, and
    // false in a layout without a mask.
    bool IsMask() const;
    void SetMask(bool isActive) { SetUseData(isActive, ""); }
    void SetNotSelectIcon(bool isActive);
    /// Without it a job would have no weapon, hat or clothes.
    void SetLastOne();
    /// There is no room for it among what is chosen.
    void SetEnoughChosen();
    void SetAwakeTarget(bool isActive);
    void SetNotAwakeIcon(bool isActive);
    void SetAwakeLevelCap(bool isActive);
    // With isTouch the shortage appears as a banner and the cell is not dimmed; without it the
    // cell is dimmed like any other that cannot be chosen.
    void SetMaterialShortage(bool isActive, bool isTouch);
    void SetCompositeLevelCap(bool isActive, std::uint32_t coLv, bool isAllMax);
    void SetUpgradeLevelCap(bool isActive, std::uint32_t eLv, bool isAllMax);
    void ResetUI();

    // These are plain state and change nothing on screen when set. IsSelect follows the numbered
    // selection, not the frame from SetSelect.
    PROPERTY(bool, IsSelect, false)
    PROPERTY(int, Index, 0)
    PROPERTY(bool, IsNotSellRarity, false)
    PROPERTY(bool, IsEquip, false)  // in the current deck
    PROPERTY(bool, IsPushAct, true)
    const EquipmentListItem::Equipment& GetEquipment() const { return equipment; }
    // Empty until UpdateItem has run, so cells filled one by one should not count on it.
    const SortData& EquipData() const { return equipData; }

private:
    void SetActions(engine::Action tap, engine::Action longPress);
    void SetNumbered(MultiSelectIconType type, int value);
    void SetUseMark(UseMarkType type, bool isUse, bool isMask);

    // The path "." means the button is on the cell's own object, not on a child.
    PART(LongPressButton, button, ".");
    // Optional parts need a check before direct use; Show makes its own.
    PART(ChangeSpriteImage, iconBg, engine::Optional);
    PART(engine::Image, itemImage);
    PART(ChangeSpriteImage, iconFrame, engine::Optional);
    PART(engine::Image, typeIcon);
    PART(engine::Text, enhanceLvLabel, engine::Optional);
    PART(engine::Image, maxEnchantImage);
    PART(engine::Image, upgradeRankBg, engine::Optional);
    // Not Optional itself, though its parent is: reach it only after testing upgradeRankBg, as
    // SetEquip does.
    PART(engine::Text, upgradeRankValue, "upgradeRankBg/");
    PART(engine::Text, sortValue);
    PART(engine::Image, mask, engine::Optional);
    // Written only after mask has been tested, so a layout without a mask never gets as far as
    // this text.
    PART(engine::Text, message);
    PART(engine::Image, selectFrame, engine::Optional);
    PART(ChangeSpriteImage, useMark, engine::Optional);
    PART(engine::SceneObject, useMarkMask);
    PART(engine::Text, useMarkText, "useMark/", engine::Optional);
    PART(engine::Image, lockImage, engine::Optional);
    PART(ChangeSpriteImage, multiSelectIcon);
    PART(engine::Text, multiSelectNum, "multiSelectIcon/");
    PART(engine::SceneObject, materialShortageBg);
    PART(engine::Text, materialShortageText, "materialShortageBg/");
    PART(ChangeImageData, extraIconBg);
    PART(engine::Text, extraText, "extraIconBg/");
    PART(engine::Image, lockKeyImage);
    PART(engine::Text, lockKeyText, "lockKeyImage/");

    // A copy held by value. The press actions read it when they run, so they report the piece the
    // cell holds now, not the one it had when they were bound.
    Equipment equipment;
    // Mirrors the lock picture, so the rule in SetNotSellIcon also works in layouts without a
    // lockImage.
    bool isLock = false;
    CellAction selectCallback, setDataCallback;
    engine::Callback<Equipment(int)> getEquipIdFunc;
    engine::Callback<SortData(int)> getEquipData;
    SortData equipData;
    EquipmentAction toDetailCallbcak;
};

/// How far a piece is awakened, with its type.
class EquipAwakeningIcon : public Tavro::CustomBehaviour {
public:
    // Uses the same position rule for the type icon as EquipmentListItem, and adds a background
    // chosen by the same id and syLv.
    void SetTypeIcon(std::uint32_t id, std::uint32_t syLv, Ostravins::EquipmentType equipType,
                     const EquipmentListItem::SpriteTable& equipTypeIcon);

private:
    PART(engine::Image, icon);
    PART(engine::Image, typeIcon, "icon/");
};

/// A plain cell: an icon over the colour of its rarity.
class EquipListIcon : public LimitedScrollItem {
public:
    // Call once before the first UpdateItem: fill paints the cell, and tap receives the index it
    // has at the press.
    void Setup(engine::Callback<void(EquipListIcon*)> fill, engine::Callback<void(int)> tap);
    void UpdateItem(int index) override;
    // rarity starts at 1, since the background takes sprite rarity - 1.
    void SetUI(std::uint8_t rarity, engine::SpritePtr sprite, engine::MaterialPtr material);
    void CutResourceReference() override;
    PROPERTY(int, Index, 0)

private:
    PART(FlipButton, button, ".");
    PART(ChangeSpriteImage, iconBg);
    PART(engine::Image, icon);
    engine::Callback<void(EquipListIcon*)> setData;
};
