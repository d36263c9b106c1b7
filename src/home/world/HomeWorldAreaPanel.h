/*
 * Declares the toggle for one difficulty and the panel that owns a row of them. The panel pairs
 * toggles and maps by index, remembers which index is chosen, and lends out the chosen map from
 * its own copy of the area. Init wires the toggles and belongs before any touch, while Setup may
 * be called again for another area.
 */
#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "home/world/WorldAreaData.h"

class ChangeSpriteImage;

/// One difficulty of an area, to be chosen once it is open.
class HomeWorldMapToggle : public Tavro::CustomBehaviour {
public:
    using WorldMapData = HomeWorldSelectUICtrl_WorldMapData;

    // Every call adds another listener to the toggle, so it is meant to run once per toggle.
    void Init(engine::ToggleGroup* group, engine::Action onSelect);
    void Setup(const WorldMapData& map);
    void Select();
    void NotSelect();

private:
    PART(engine::Toggle, toggle, ".");
    // Shown when the map is open; lockRoot takes its place when it is not, so one of the two is
    // visible after Setup.
    PART(engine::SceneObject, openRoot);
    PART(engine::Image, image, "openRoot/");
    PART(engine::Text, nameText, "openRoot/");
    PART(engine::Text, difficultyLabel, "openRoot/");
    PART(engine::Text, stars, "openRoot/");
    PART(engine::Text, levelLabel, "openRoot/");
    PART(engine::Text, levelText, "openRoot/");
    PART(engine::SceneObject, campaignRoot, "openRoot/");
    PART(ChangeSpriteImage, campaignBg, "openRoot/campaignRoot/");
    PART(engine::Text, campaignText, "openRoot/campaignRoot/");
    PART(engine::SceneObject, lockRoot);
    PART(engine::Text, lockText, "lockRoot/");
};

/// The maps of one area, and what there is to know of the chosen one.
class HomeWorldAreaPanel : public Tavro::CustomBehaviour {
public:
    using WorldAreaData = HomeWorldSelectUICtrl_WorldAreaData;
    using WorldMapData = HomeWorldSelectUICtrl_WorldMapData;

    void Init();
    // Replaces the copied area, which ends the life of pointers taken from GetSelectMapData.
    void Setup(const WorldAreaData& area);
    /// None before the first area.
    const WorldMapData* GetSelectMapData() const;
    engine::CanvasGroup* Group() const { return canvasGroup; }

private:
    void OnSelectDefficulty(std::size_t depth);
    void SetupDifficulty(std::size_t depth);
    void SetupCampaign(const WorldMapData& map);

    PART(engine::CanvasGroup, canvasGroup, ".");
    PART(engine::ToggleGroup, toggleGroup, ".");
    // Toggle i stands for map i. Toggles beyond the last map are hidden, and maps beyond the last
    // toggle get none.
    PARTS(HomeWorldMapToggle, toggles);
    PART(engine::Image, mapImage);
    PART(engine::Text, descText);
    PART(engine::SceneObject, campaignRoot);
    PART(ChangeSpriteImage, campaignDescBg, "campaignRoot/");
    PART(engine::Text, campaignDescText, "campaignRoot/");
    PART(engine::Text, campaignDateText, "campaignRoot/");
    WorldAreaData areaData;
    // An index into areaData.MapList. It is checked against the list's size on reading, since the
    // list starts empty and its length changes with the area.
    std::size_t selectDifficultyDepth = 0;
};
