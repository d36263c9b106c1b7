/*
 * Declares a list cell that keeps its own copy of the item it shows and hands that copy, together
 * with itself, to the owner's callbacks. The selection methods change only the cell's look, flags
 * and button, so the owner keeps the list of what is chosen.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "gameplay_common/ItemCategory.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class LongPressButton;
class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}

/// The cell of an item in the storage.
class HomeStorageItemListItem : public LimitedScrollItem {
public:
    using Item = Ostravins::WebApi::Container::Item;
    using ItemCategory = Ostravins::ItemCategory;
    using CellAction = engine::Callback<void(const Item&, HomeStorageItemListItem*)>;

    void Init(int maxItemCount) override;
    void UpdateItem(int index) override;
    /// `fill` puts marks on the cell once it shows its item.
    void SetUp(engine::Callback<Item(int)> itemOfIndex, SceneHome* homeScene,
               const std::shared_ptr<engine::Template>& iconPrefab, CellAction fill);
    // Can be called again later; the new actions apply from the next press.
    void SetButtonFunc(CellAction buttonAction, CellAction buttonLongAction);

    // --- chosen ones
    void SetSelectItem(int value);
    // Clears selection, mask and badge, but leaves the button enabled or disabled as it was.
    void SetCanselSell();
    /// Another cell of the same item is chosen.
    void SetEqualSelectItem();
    // Does what SetCanselSell does and enables the button too, so it undoes either kind of choice.
    void SetEqualCanselItem();
    /// It lies in the pouch.
    void SetIsEquip(bool value);
    bool IsEquip() const { return isEquip; }

    // --- for windows that show one item
    void SellItemInit(const std::shared_ptr<engine::Template>& iconPrefab);
    // Needs the icon, so SellItemInit or SetUp must have run. The amount is left empty.
    void SetIconItem(SceneHome* homeScene, std::uint32_t id, ItemCategory category, const std::string& name);
    void SetBgFrame(ItemCategory category);

    PROPERTY(std::string, ItemName)
    PROPERTY(bool, IsSelect, false)
    const Item& GetItem() const { return item; }

private:
    void SetAmount(ItemCategory category);

    // The button sits on the cell's own root object.
    PART(LongPressButton, button, ".");
    PART(ChangeSpriteImage, bgFrame);
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, nameText);
    PART(engine::Text, amountText);
    PART(engine::Image, equipMark);
    PART(ChangeSpriteImage, mask);
    PART(engine::Image, selectBadge);
    PART(engine::Text, selectNum, "selectBadge/");

    engine::Ref<SceneHome> home;
    engine::Ref<itemSetIcon> icon;
    // Replaced on each update of an active cell. A change in the owner's list reaches presses and
    // GetItem only after the next UpdateItem.
    Item item;
    bool isEquip = false;
    engine::Callback<Item(int)> getItem;
    // `filled` runs at the end of UpdateItem, the other two on a press.
    CellAction filled, tap, longPress;
};
