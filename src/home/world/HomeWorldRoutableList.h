#pragma once

#include "home/world/WorldAreaData.h"
#include "ui/RoutableScrollList.h"

/// An area on the carousel.
class HomeWorldRoutableListItem : public RoutableScrollListItemBase {
public:
    using WorldAreaData = HomeWorldSelectUICtrl_WorldAreaData;

    /// They belong to the screen and outlive the cell.
    void SetAreas(const std::vector<WorldAreaData>* value) { areas = value; }
    void UpdateItem() override;
    void SetColor(engine::Color color) override;

private:
    PART(engine::Image, icon);
    PART(engine::SceneObject, frame);
    PART(engine::Text, nameText);
    const std::vector<WorldAreaData>* areas = nullptr;
};

/// The areas in a ring of which the middle one is chosen.
class HomeWorldRoutableList : public RoutableScrollList {
public:
    void Show(const engine::Template& item, const std::vector<HomeWorldSelectUICtrl_WorldAreaData>& areas, int index);

private:
    /// With two areas one of them stands at the side from which it came.
    void SetupPoints(int itemCount);
};
