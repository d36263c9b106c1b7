/*
 * Declares the palette screen in three layers: slots, a panel holding a row of them, and the
 * screen with one panel for skills and one for items. Slot data goes down from the screen through
 * SetupView to each slot's SetView. Presses go the other way, with the panel adding the slot's
 * index and the screen adding the side before the controller is called.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "home/myroom/palette/HomePaletteEditCtrl.h"

class FlipButton;
class LongPressButton;

/// A place in the palette. Without anything in it, it says so.
class HomePaletteSlot : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{320, 130};
    using SlotData = HomePaletteEditCtrl::SlotData;
    virtual ~HomePaletteSlot() = default;
    void Init(engine::Action tap, engine::Action longPress);
    void SetEmptyText(const std::string& titleMsg, const std::string& descMsg);
    // Not virtual, so the static type of the slot decides which version runs. The panel is a
    // template on the slot type for that to work out.
    void SetView(const SlotData& data);
    // Virtual because the base's SetView calls it, and a derived slot has more to hide.
    virtual void SetEmptyView();
    // Neither SetView nor SetEmptyView touches the color, so it lasts until the next call here,
    // even when the slot's content changes.
    void SetValiableImageColor(engine::Color color) { variableImage->SetColor(color); }

protected:
    PART(LongPressButton, button, ".");
    PART(engine::Image, variableImage);
    PART(engine::Text, nameText);
    PART(engine::SceneObject, emptyRoot);
    PART(engine::Text, emptyTitleText, "emptyRoot/");
    PART(engine::Text, emptyDescText, "emptyRoot/");
};

/// One for an item also tells how many are carried, and how many are left in storage.
class HomePaletteItemSlot : public HomePaletteSlot {
public:
    void SetView(const HomePaletteEditCtrl::ItemSlotData& data);
    void SetEmptyView() override;

private:
    PART(engine::Text, valueText);
    PART(engine::Text, repositoryLabel);
    PART(engine::Text, repositoryValueText);
};

/// One side of the palette.
template <class Slot>
class HomePaletteEditPanel : public Tavro::CustomBehaviour {
public:
    using SlotAction = engine::Callback<void(std::size_t)>;

    // Each slot gets its own copies of the actions and its index, counted from 0, so the caller's
    // callbacks need not outlive this call.
    void Init(const SlotAction& tap, const SlotAction& longPress) {
        for (std::size_t i = 0; i < slots.size(); ++i)
            slots[i]->Init(
                engine::Bind(this, [tap, i] { tap(i); }), engine::Bind(this, [longPress, i] { longPress(i); }));
    }
    // The texts for empty places go to filled slots too, so that they are ready when a slot
    // becomes empty later.
    void SetText(const std::string& titleMsg, const std::string& descMsg, const std::string& emptySlotTitleMsg,
                 const std::string& emptySlotDescMsg) {
        titleText->SetText(titleMsg);
        descText->SetText(descMsg);
        for (const auto& slot : slots) slot->SetEmptyText(emptySlotTitleMsg, emptySlotDescMsg);
    }
    void SetupView(const auto& slotDatas) {
        // The shorter side sets the limit. With 3 data and 4 slots the last slot keeps what it
        // showed before, so clearing it takes an entry with ID 0; with 5 data the fifth is
        // dropped. std::min also needs both sizes to be of the same type.
        for (std::size_t i = 0; i < std::min(slotDatas.size(), slots.size()); ++i) slots[i]->SetView(slotDatas[i]);
    }

private:
    PART(engine::Text, titleText);
    PART(engine::Text, descText);
    PARTS(Slot, slots);
};

/// The palette: skills above, items below.
class HomePaletteEdit : public HomeBaseUI {
public:
    using TargetType = HomePaletteEditCtrl::TargetType;

    // Without a controller the screen can be set up and drawn, but a press on a slot uses it
    // directly.
    void SetController(HomePaletteEditCtrl* value) { myController = value; }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    // May be called again whenever the contents change, since the actions set in Init are not
    // affected.
    void SetupSkillView(const HomePaletteEditCtrl::SkillSlots& skillSlots) { skillPanel->SetupView(skillSlots); }
    void SetupItemView(const HomePaletteEditCtrl::ItemSlots& itemSlots) { itemPanel->SetupView(itemSlots); }
    void SetCloseButton(bool isActive, engine::Action callback);

private:
    PART(engine::Image, panel);
    PART(HomePaletteEditPanel<HomePaletteSlot>, skillPanel);
    PART(HomePaletteEditPanel<HomePaletteItemSlot>, itemPanel);
    PART(FlipButton, closeButton);
    engine::Ref<HomePaletteEditCtrl> myController;
};
