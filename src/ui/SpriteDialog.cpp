/*
 * Runs a paged picture viewer. Init prepares the parts that SetSprites then fills: it stores the
 * pictures, sets up the scroll list with originalItem and points the items back at GetData, from
 * which an item fetches its picture by index. Page changes are passed on to indexer.
 */
#include "ui/SpriteDialog.h"

#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"
#include "ui/PageIndexer.h"
#include "ui/PagedScrollRect.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(SpriteDialogItem)
REGISTER_TEMPLATE("UI/SpriteDialog", SpriteDialog)

void SpriteDialogItem::Show(const SpriteData& data) {
    image->SetSprite(data.Sprite);
    image->material = data.Material;
}

void SpriteDialogItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    // Asks for data after the base's update and just while the object is active, as GetData throws
    // for an index outside the list.
    if (Object()->IsActiveSelf()) Show(getData(index));
}

void SpriteDialog::Init() {
    // Reads btnCallback at the press, so SetBtnCallback may come before or after Init.
    closeButton->Setup(engine::Bind(this, [this] { btnCallback(); }));
    indexer->Init();
    pagedRect->SetChangeHorizonIndexCallback(engine::Bind(this, [this](int page) { indexer->ActivateIndex(page); }));
    scrollList->SetDirection(LimitedScrollList::Direction::Horizontal);
    scrollList->Init();
}

void SpriteDialog::SetSprites(std::vector<SpriteData> spriteDatas) {
    spriteData = std::move(spriteDatas);
    const int count = static_cast<int>(spriteData.size());
    scrollList->Setup(originalItem->Object(), count, 0);
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        // Set before UpdateItem, which may call it. The cast relies on the list's items being of
        // the same type as originalItem.
        static_cast<SpriteDialogItem*>(item.Get())->SetFunc(engine::Bind(this, &SpriteDialog::GetData));
        item->UpdateItem(i++);
    }
    pagedRect->SetPageNum(count, 1);
    pagedRect->ToStartIndex(0, 0);
    indexer->Setup(count);
}

void SpriteDialog::UpdateLogic() {
    pagedRect->UpdateLogic();
    scrollList->UpdateLogic();
}

// Afterwards GetData throws for any index until SetSprites fills the list again.
void SpriteDialog::UnloadResource() {
    scrollList->CutResourceReferences();
    spriteData.clear();
}

std::vector<SpriteData> SpriteDialog::GetTestSpriteData(int count) {
    std::vector<SpriteData> all;
    const auto atlas = engine::Resources::Load<SpriteScriptableObject>("Model/Home/GuideAtlas");
    if (!atlas) return all;
    // With a count of 2, the keys a and b give a, a, b, b.
    for (const std::string& key : atlas->GetKeys())
        all.insert(all.end(), static_cast<std::size_t>(count), {atlas->GetSprite(key), atlas->GetMaterial(key)});
    return all;
}
