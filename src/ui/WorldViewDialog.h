#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "masterdata/QuestRows.h"
#include "ui/LimitedScrollItem.h"

class LimitedScrollList;
class PagedScrollRect;
class SpriteScriptableObject;
class TableContainer;

class WorldViewDialogItem : public LimitedScrollItem {
public:
    using Callback = engine::Callback<void(int, WorldViewDialogItem*)>;
    void SetCallback(Callback value) { callback = std::move(value); }
    void Set(engine::SpritePtr sprite, engine::MaterialPtr mat, const std::string& titleMsg,
             const std::string& messageMsg);
    void UpdateItem(int index) override;

private:
    PART(engine::Image, image);
    PART(engine::Text, title);
    PART(engine::Text, message);
    Callback callback;
};

/// Introduces the world, a picture with a text on each page.
class WorldViewDialog : public Tavro::CustomBehaviour {
public:
    void Init(bool isTutorial, std::shared_ptr<SpriteScriptableObject> dialogIcons);
    void Init(const TableContainer& tables, std::shared_ptr<SpriteScriptableObject> dialogIcons);
    /// Each frame, by whoever opened it.
    void UpdateLogic();
    void SetScrollItemData(int index, WorldViewDialogItem* listItem);

private:
    PART(PagedScrollRect, pagedScrollRect);
    PART(LimitedScrollList, scrollList, "pagedScrollRect/Viewport/Content");
    PART(WorldViewDialogItem, scrollItem, "pagedScrollRect/");

    const TableContainer* container = nullptr;  // the application's own
    std::vector<Ostravins::Master::WorldViewDialogList> dialogDataList;
    std::shared_ptr<SpriteScriptableObject> dialogIconScriptable;
};
