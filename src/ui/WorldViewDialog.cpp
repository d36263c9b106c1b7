#include "ui/WorldViewDialog.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "gameplay_common/GameMessageUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "ui/LimitedScrollList.h"
#include "ui/PagedScrollRect.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(WorldViewDialogItem)
REGISTER_TEMPLATE("UI/WorldViewDialog", WorldViewDialog)

void WorldViewDialogItem::Set(engine::SpritePtr sprite, engine::MaterialPtr mat, const std::string& titleMsg,
                              const std::string& messageMsg) {
    image->SetSprite(std::move(sprite));
    image->material = std::move(mat);
    title->SetText(titleMsg);
    message->SetText(messageMsg);
}

void WorldViewDialogItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (Object()->IsActiveSelf()) callback(index, this);
}

void WorldViewDialog::Init(bool, std::shared_ptr<SpriteScriptableObject> dialogIcons) {
    Init(*AppDelegator::Instance()->TableContainer(), std::move(dialogIcons));
}

void WorldViewDialog::Init(const TableContainer& tables, std::shared_ptr<SpriteScriptableObject> dialogIcons) {
    container = &tables;
    dialogIconScriptable = std::move(dialogIcons);
    dialogDataList.clear();
    const auto sheet = tables.WorldViewDialogListAccessor();
    for (int i = 0; sheet && i < sheet->NumOfRows(); ++i)
        if (Ostravins::Master::WorldViewDialogList row; sheet->GetRow(i, row)) dialogDataList.push_back(row);
    if (dialogDataList.empty()) return;
    std::ranges::stable_sort(dialogDataList, {}, &Ostravins::Master::WorldViewDialogList::SortNumber);

    const int pages = static_cast<int>(dialogDataList.size());
    scrollList->SetDirection(LimitedScrollList::Direction::Horizontal);
    scrollList->Setup(scrollItem->Object(), pages, 0);
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        static_cast<WorldViewDialogItem*>(item.Get())
            ->SetCallback(engine::Bind(this, &WorldViewDialog::SetScrollItemData));
        item->UpdateItem(i++);
    }
    pagedScrollRect->SetPageNum(pages, 1);
    pagedScrollRect->ToStartIndex(0, 0);
}

void WorldViewDialog::UpdateLogic() {
    pagedScrollRect->UpdateLogic();
    scrollList->UpdateLogic();
}

void WorldViewDialog::SetScrollItemData(int index, WorldViewDialogItem* listItem) {
    const auto& row = dialogDataList.at(static_cast<std::size_t>(index));
    const auto text = [](const auto& sheet, std::uint32_t id) {
        return sheet ? GameMessageUtil::GetMessage(*sheet, id) : "";
    };
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    dialogIconScriptable->GetSpriteAndMaterial(
        row.DialogImageValue(*container->WorldViewDialogListAccessor()), sprite, material);
    listItem->Set(sprite, material, text(container->WorldViewDialogNameAccessor(), row.MsgTitleId),
                  text(container->WorldViewDialogDescAccessor(), row.MsgDescId));
}
