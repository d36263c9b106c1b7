/*
 * Declares the screen that offers what can be put into one palette slot. One row type serves
 * skills and items alike, so a cell is handed the target type along with its row and has an update
 * method for either kind. The controller holds the rows in a single vector, filled for one slot at
 * a time from the present slots and the player's stock. Taps and long presses come back from the
 * cells as an int, and the controller has a handler for both.
 */
#pragma once

#include "home/myroom/palette/HomePaletteEditCtrl.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class LimitedScrollListGrid;
class LongPressButton;
class UIScrollRectEx;
class UIScrollRectSizeController;

/// A candidate for a slot of the palette: a skill, or a stack of an item.
struct PaletteCandidate {
    HomePaletteEditCtrl::SlotData data;
    SkillListItem::IconData skill;
    std::uint32_t num = 0;
    bool inPalette = false, isSelect = false;  // the latter: in the very slot
    bool isGrayOut = false;
};

class HomePaletteSelectListItem : public LimitedScrollItem {
public:
    static constexpr engine::Vec2 BareSize{330, 120};
    // Both callbacks carry an int, not the candidate, so the receiver has to look the row up for
    // itself.
    void Setup(const engine::Template& skillIconPrefab, engine::Callback<void(int)> tap,
               engine::Callback<void(int)> longPress);
    void Show(const PaletteCandidate& candidate, HomePaletteEditCtrl::TargetType type);

private:
    void UpdateTypeSkill(const PaletteCandidate& candidate);
    void UpdateTypeItem(const PaletteCandidate& candidate);

    PART(LongPressButton, button, ".");
    PART(engine::SceneObject, skillIconRoot);
    // A cell contains the roots of both kinds, so it can show a skill or an item without a second
    // template.
    PART(engine::SceneObject, itemIconRoot);
    PART(engine::Image, variableImage, "itemIconRoot/");
    PART(engine::Text, nameText);
    PART(engine::Text, numText);
    PART(ChangeSpriteImage, registedIconBg);
    PART(engine::Text, registedText, "registedIconBg/");
    PART(ChangeSpriteImage, selectedFrame);
    // Unlike the members above it is no PART: the prefab for it is passed to Setup.
    engine::Ref<SkillListItem> skillIcon;
};

/// What can be put into a slot of the palette.
class HomePaletteSelectList : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    LimitedScrollListGrid* List() const { return list; }

private:
    PART(UIScrollRectSizeController, scrollRectSizeCtrl);
    PART(UIScrollRectEx, scrollRect, "scrollRectSizeCtrl/maskRect/scrollRect");
    PART(LimitedScrollListGrid, list, "scrollRect/Viewport/Content");
    PART(engine::SceneObject, listBottom);
    PART(engine::SceneObject, expandListBottom);  // without the footer, as over a lobby
};

class HomePaletteSelectListCtrl : public HomeScreenCtrl<HomePaletteSelectList> {
public:
    using TargetType = HomePaletteEditCtrl::TargetType;

    HomePaletteSelectListCtrl();
    void SetSkillDatas(std::size_t slotIndex, const HomePaletteEditCtrl::SkillSlots& slots,
                       const std::vector<HomePaletteEditCtrl::SkillSlotData>& allSkills);
    void SetItemDatas(std::size_t slotIndex, const HomePaletteEditCtrl::ItemSlots& slots,
                      const std::vector<HomePaletteEditCtrl::RepositoryItemData>& repository);
    // Refers to the controller's own vector, so elements kept by a caller go stale once the rows
    // are filled again.
    const std::vector<PaletteCandidate>& Candidates() const { return candidates; }

    void HandOver(HomePaletteSelectList& ui) override;
    void OnExitAnimateStart() override;
    void OnDelete() override;

private:
    // The int has the same type that HomePaletteSelectListItem::Setup hands to its callbacks.
    void OnClick(int index);
    void OnLongPress(int index);
    void OpenSkillDetailPopup(const PaletteCandidate& row);
    void OpenItemDetailPopup(const PaletteCandidate& row);

    TargetType target{};
    std::vector<PaletteCandidate> candidates;
    engine::Ref<HomeItemDetailPopup> itemDetailPopup;
};
