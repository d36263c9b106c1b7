/*
 * Declares a dialog of pictures and the list item that shows one of them. The dialog holds the
 * list of pictures, while an item keeps a callback into it, so the same item can show another
 * index later.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/LimitedScrollItem.h"

class FlipButton;
class LimitedScrollList;
class PageIndexer;
class PagedScrollRect;

// A picture and the material it is drawn with. An empty one is what CutResourceReference shows to
// make an item let go of both.
struct SpriteData {
    engine::SpritePtr Sprite;
    engine::MaterialPtr Material;
};

/// One picture.
class SpriteDialogItem : public LimitedScrollItem {
public:
    using GetDataFunc = engine::Callback<SpriteData(int)>;
    // Has to be set before UpdateItem runs on an active item.
    void SetFunc(GetDataFunc getDataFunc) { getData = std::move(getDataFunc); }
    void UpdateItem(int index) override;
    void CutResourceReference() override { Show({}); }

private:
    void Show(const SpriteData& data);
    PART(engine::Image, image, ".");
    GetDataFunc getData;
};

/// Pictures to leaf through.
class SpriteDialog : public Tavro::CustomBehaviour {
public:
    void Init();
    void SetSprites(std::vector<SpriteData> spriteDatas);
    /// Each frame, by whoever opened it.
    void UpdateLogic();
    void SetTitle(const std::string& title) { titleText->SetText(title); }
    void SetBtnCallback(engine::Action callback) { btnCallback = std::move(callback); }
    // Returns a copy and throws std::out_of_range for an index outside the list, a negative one
    // included, since the cast turns it into a huge number.
    SpriteData GetData(int index) const { return spriteData.at(static_cast<std::size_t>(index)); }
    void UnloadResource();
    /// So many copies of each picture of the guide.
    static std::vector<SpriteData> GetTestSpriteData(int count);

private:
    PART(engine::Image, bg);
    PART(engine::LayoutGroup, rows, "bg");
    PART(engine::Text, titleText, "bg/");
    PART(PagedScrollRect, pagedRect, "bg/");
    PART(LimitedScrollList, scrollList, "pagedRect/Viewport/Content");
    PART(PageIndexer, indexer, "bg/");
    PART(FlipButton, closeButton, "bg/");
    PART(SpriteDialogItem, originalItem, "bg/");

    std::vector<SpriteData> spriteData;
    engine::Action btnCallback;
};
