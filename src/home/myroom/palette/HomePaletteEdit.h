#pragma once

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
    virtual void SetView(const SlotData& data);
    virtual void SetEmptyView();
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
    void SetItemView(const HomePaletteEditCtrl::ItemSlotData& data);
    void SetEmptyView() override;

private:
    PART(engine::Text, valueText);
    PART(engine::Text, repositoryLabel);
    PART(engine::Text, repositoryValueText);
};

/// The palette: skills above, items below.
class HomePaletteEdit : public HomeBaseUI {
public:
    using TargetType = HomePaletteEditCtrl::TargetType;

    void SetController(HomePaletteEditCtrl* value) { myController = value; }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    void SetupSkillView(const HomePaletteEditCtrl::SkillSlots& skillSlots);
    void SetupItemView(const HomePaletteEditCtrl::ItemSlots& itemSlots);
    void SetCloseButton(bool isActive, engine::Action callback);

private:
    PART(engine::Image, panel);
    void InitSlot(HomePaletteSlot* slot, TargetType type, std::size_t index);

    PART(engine::Text, skillTitle);
    PART(engine::Text, skillDesc);
    PARTS(HomePaletteSlot, skillSlots, "skillPanel/");
    PART(engine::Text, itemTitle);
    PART(engine::Text, itemDesc);
    PARTS(HomePaletteItemSlot, itemSlots, "itemPanel/");
    PART(FlipButton, closeButton);
    engine::Ref<HomePaletteEditCtrl> myController;
};
