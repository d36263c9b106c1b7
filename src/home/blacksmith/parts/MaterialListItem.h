#pragma once

#include <cstdint>
#include <memory>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"

class FlipButton;
class LongPressButton;
class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}
namespace Ostravins {
enum class RewardCategory : int;
}

/// What the rows of item materials share: how many are owned and how many of them are used.
class MaterialRow : public LimitedScrollItem {
public:
    using ItemIconTemplate = std::shared_ptr<engine::Template>;

    void Init(int maxItemCount) override;
    void UpdateItem(int index) override;
    void SetUseCount(std::uint32_t count) { useCountText->SetText(std::to_string(count)); }
    void SetStorageCount(std::uint32_t count);
    virtual void SetMinusButton(bool isEnable) = 0;
    virtual void SetPlusButton(bool isEnable) = 0;
    PROPERTY(int, Index, 0)
    PROPERTY(std::uint32_t, ID, 0)

protected:
    void MakeIcon(const ItemIconTemplate& itemSetIconObj);
    /// `isUseMax`: nothing more is of use. `isSelectedMax`: no further kind of item can be added.
    void Show(SceneHome* home, std::uint32_t id, Ostravins::RewardCategory category, std::uint32_t useCount,
              std::uint32_t storageCount, bool isUseMax, bool isSelectedMax);

    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, itemName);
    PART(engine::Text, useName);
    PART(engine::Text, useCountText);
    PART(engine::Text, stprageName);
    PART(engine::Text, storageCountText);
    engine::Action fill;

private:
    engine::Ref<::itemSetIcon> itemSetIcon;
};

/// A row of an item material whose buttons tell when they are pressed and when they are let go, so that its owner can
/// repeat while one is held.
class MaterialListItem : public MaterialRow {
public:
    using RowAction = engine::Callback<void(MaterialListItem*)>;

    void Init(int maxItemCount) override;
    void Set(RowAction toMinusBtnCallback, RowAction toPlusBtnCallback, engine::Action toPressExitCallBack,
             RowAction setDataCallback, const ItemIconTemplate& itemSetIconObj);
    /// For rows whose buttons count single taps.
    void SetPushAction(RowAction toMinusBtnCallback, RowAction toPlusBtnCallback,
                       const ItemIconTemplate& itemSetIconObj);
    void SetData(SceneHome* home, std::uint32_t id, Ostravins::RewardCategory category, std::uint32_t useCount,
                 std::uint32_t storageCount, bool isUseMax, bool isSelectedMax) {
        Show(home, id, category, useCount, storageCount, isUseMax, isSelectedMax);
    }
    /// A held button stays as it is: greyed, it would not tell when it is let go.
    void SetMinusButton(bool isEnable) override;
    void SetPlusButton(bool isEnable) override;
    static void SetButtonState(LongPressButton* btn, bool isEnable);

private:
    void SetHeldAction(LongPressButton* button, bool& isHeld, RowAction press, engine::Action release);

    PART(LongPressButton, minusBtn);
    PART(LongPressButton, plusBtn);
    PART(engine::Text, minusBtnText, "minusBtn/");
    PART(engine::Text, plusBtnText, "plusBtn/");
    bool isMinusButtonLongPress = false, isPlusButtonLongPress = false;
};

/// A row whose plus button also takes a long press.
class AbrasiveMaterialListItem : public MaterialRow {
public:
    using RowAction = engine::Callback<void(AbrasiveMaterialListItem*)>;

    void Init(int maxItemCount) override;
    void Setup(RowAction toMinusButtonCallback, RowAction toPlusButtonPressCallback,
               const ItemIconTemplate& itemSetIconObj);
    void Set(RowAction toMinusButtonCallback, RowAction toPlusButtonPressCallback,
             RowAction toPlusButtonLongPressCallback, engine::Action toPressExitCallBack, RowAction setDataCallback,
             const ItemIconTemplate& itemSetIconObj);
    void SetAbrasiveUI(SceneHome* home, std::uint32_t id, Ostravins::RewardCategory category, std::uint32_t useCount,
                       std::uint32_t storageCount, bool isUseMax, bool isSelectedMax) {
        Show(home, id, category, useCount, storageCount, isUseMax, isSelectedMax);
    }
    void SetMinusButton(bool isEnable) override;
    /// It only looks greyed, and can still be pressed.
    void SetPlusButton(bool isEnable) override;

private:
    PART(FlipButton, minusBtn);
    PART(LongPressButton, plusBtn);
    PART(engine::Text, plusBtnText, "plusBtn/");
};

/// A cell of the materials chosen for a composition.
class CompositeMaterialItem : public Tavro::CustomBehaviour {
public:
    using RewardCategory = Ostravins::RewardCategory;

    void Init(SceneHome* home, const std::shared_ptr<engine::Template>& baseItemSetIconObj, engine::Action buttonEvent,
              engine::Action longPressAction);
    void SetupEquip(std::uint32_t id, std::uint32_t syLV, RewardCategory category);
    void SetupItem(std::uint32_t id, std::uint32_t count, RewardCategory category);
    /// It still takes presses: they open the choice of materials.
    void SetEmpty();

private:
    void Show(std::uint32_t count);

    PART(LongPressButton, button, ".");
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, countText);
    engine::Ref<SceneHome> home;
    engine::Ref<::itemSetIcon> itemSetIcon;
};
