/*
 * Declares the window for choosing a palette skill and the cell of its list. The two know each
 * other: the window gives each cell its data by index, and the cell reports presses with that same
 * index. Init comes first, then SetSelectCallback and Setup for each opening as needed, with
 * OnFrame driving the scrolling.
 */
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "battle/menus/BattleWindowBase.h"
#include "battle/menus/SkillListItem.h"

class LimitedScrollListGrid;
class SkillPressUpWindow;
class SkillSelectWindow;
struct BattleActionButtonData;
struct BattleActionShortCutData;

/// A learnt skill among those to choose from.
class SkillListButton : public LimitedScrollItem {
public:
    struct Data {
        SkillListItem::IconData IconData;
        // IsSelect marks the skill that lies on the slot being filled, InPalette one that lies on
        // some other slot; both may be true.
        bool IsSelect = false, InPalette = false;
    };

    void Init(int maxItemCount) override;
    // Needed before UpdateItem or any press, as both go through the window.
    void SetParentWindow(SkillSelectWindow* window) { parentWindow = window; }
    void UpdateItem(int index) override;

private:
    PART(engine::Image, selectedBgRoot);
    PART(engine::Text, selectedLabelText, "selectedBgRoot/");
    PART(SkillListItem, skillIcon);
    PART(engine::SceneObject, registedRoot);
    PART(engine::Text, registedText, "registedRoot/");
    engine::Ref<SkillSelectWindow> parentWindow;
};

/// Which skill shall lie on a slot of the palette.
class SkillSelectWindow : public BattleWindowBase {
public:
    using SkillData = std::shared_ptr<BattleActionButtonData>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    void Init(BattleSceneManager& hub) override;
    void SetSelectCallback(engine::Callback<void(const SkillData&)> value) { callback = std::move(value); }
    void Setup(int selectIndex, std::span<const BattleActionShortCutData> shourtCuts, std::vector<SkillData> skillList,
               const SpriteTable& iconSSO);
    void OnFrame();

    // --- called by its cells
    const SkillListButton::Data& GetData(int index) const { return buttonDataList[static_cast<std::size_t>(index)]; }
    void OnPush(int index);
    void OpenPressUpWindow(int index, const engine::SceneObject* cell);
    void ClosePressUpWindow();

private:
    SkillListItem::IconData ConvertIconData(const BattleActionButtonData& skill) const;

    PART(LimitedScrollListGrid, scrollList, "bgRect/");
    PART(SkillListButton, origItem, "bgRect/");
    PART(SkillPressUpWindow, pressUpWindow);
    std::vector<SkillData> skills;
    // Runs parallel to skills after Setup, but is kept when a choice empties skills, so cells can
    // still read it.
    std::vector<SkillListButton::Data> buttonDataList;
    engine::Callback<void(const SkillData&)> callback;
    // Used for the icons during Setup and again for each balloon.
    SpriteTable cacheIconSSO;
    bool isOpenPressUpWindow = false;
};
