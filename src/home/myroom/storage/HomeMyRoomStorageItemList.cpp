#include "home/myroom/storage/HomeMyRoomStorageItemList.h"

#include <algorithm>

#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomStorageItemList", HomeMyRoomStorageItemList)

void HomeMyRoomStorageItemList::Init() {
    constexpr int emptySize = 15;
    emptyText->SetText(MessageText("Msg_MyRoom_10004100", emptySize));
}

void HomeMyRoomStorageItemList::SetUp(const PortableItem& packed, const TableContainer& tables,
                                      const std::shared_ptr<SpriteScriptableObject>& sprites) {
    Ostravins::Master::ItemList row;
    const bool isFilled = packed.iID != 0 && tables.GetItemList(packed.iID, row);
    emptyText->Object()->SetActive(!isFilled);
    for (engine::Component* part : std::initializer_list<engine::Component*>{
             icon.Get(), frame.Get(), itemName.Get(), pouchCount.Get(), storageCount.Get()})
        part->Object()->SetActive(isFilled);
    limit = row.BringLimit;
    item = packed;
    if (!isFilled) return;
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (sprites) sprites->GetSpriteAndMaterial(row.ThumbnailValue(tables.ItemListAccessor()), sprite, material);
    if (sprite) icon->SetImageSpriteAndMaterial(std::move(sprite), std::move(material));
    else icon->SetImageSprite(0);
    itemName->SetText(Ostravins::OstravinsSystemUtil::GetDataName(
        tables, Ostravins::DataCategory::Item, row.NameMsgId, Ostravins::MsgAttribute::None));
    SetNum(packed);
}

void HomeMyRoomStorageItemList::SetNum(const PortableItem& packed) {
    using Ostravins::WebApi::Container::Item;
    constexpr int storedSize = 20, packedSize = 18, limitSize = 16;
    item = packed;
    engine::List<Item> owned;
    Ostravins::Database::ClientDatabase::MyAccount()->GetItems(owned);
    const auto stored = std::ranges::find(owned, packed.iID, &Item::iID);
    storageCount->SetText(MessageText(
        "Msg_Public_10011900",
        GameMessageUtil::GetSizeAdjustMessage(std::to_string(stored == owned.end() ? 0 : stored->num), storedSize)));
    std::string count = std::to_string(packed.num);
    if (packed.num == limit) count = MessageText("Msg_Public_10011400", count);
    pouchCount->SetText(GameMessageUtil::GetFractionMessage(count, packedSize, std::to_string(limit), limitSize));
}

void HomeMyRoomStorageItemList::SetButtonAction(
    engine::Callback<void(const PortableItem&, std::uint32_t slot)> action) {
    button->Setup(engine::Bind(this, [this, action = std::move(action)] { action(item, slot); }));
}
