#include "home/shop/HomeShopPointItem.h"

#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ResultAnim.h"

REGISTER_COMPONENT(HomeShopPointItem)

using Ostravins::IconCategory, Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory;

void HomeShopPointItem::SetUp(TableContainer& tables, const engine::Template& iconTemplate, std::uint32_t points,
                              engine::Callback<CrystalPointItem(int)> getItem,
                              engine::Callback<SpriteTable(IconCategory)> getSpriteTable) {
    container = &tables;
    SetNowPoint(points);
    getPointItem = std::move(getItem);
    getSprite = std::move(getSpriteTable);
    if (!itemSet) itemSet = iconTemplate.Make<itemSetIcon>(iconRoot);
}

void HomeShopPointItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (Object()->IsActiveSelf()) SetData(getPointItem(index));
}

void HomeShopPointItem::SetData(const CrystalPointItem& row) {
    constexpr int pointSize = 32;
    SetReqPoint(row.RequirePoint);
    title->SetText(MessageText("Msg_Shop_10004012", pointSize, ReqPoint()));
    SetIsGet(NowPoint() >= ReqPoint());
    stamp->Object()->SetActive(IsGet());
    if (IsGet()) {
        stamp->StartAnim(false);
        stamp->Skip();
    }

    Ostravins::Master::ItemSetData set{};
    if (!container->Find(row.ExchangeItemSetID, set)) return;
    const auto categories = OstravinsSystemUtil::GetItemSetCategory(*container, set),
               ids = OstravinsSystemUtil::GetItemSetID(*container, set);
    if (categories.empty() || ids.empty()) return;
    word->SetText(MessageText(
        "Msg_Shop_10004013", OstravinsSystemUtil::GetItemSetName(*container, set, Ostravins::MsgAttribute::Indent),
        OstravinsSystemUtil::GetItemSetCount(*container, set)));
    const auto category = static_cast<RewardCategory>(categories[0]);
    itemSet->SetIcon(*container, getSprite(OstravinsSystemUtil::ConvertToIconFromReward(category)),
                     getSprite(IconCategory::EquipTypeIcon), ids[0], category, 1);
}

void HomeShopPointItem::GetAnimation(float delay, engine::Action callback) {
    const auto stampIt = [this, callback = std::move(callback)] {
        stamp->Object()->SetActive(true);
        stamp->StartAnim(false);
        callback();
    };
    engine::After(delay, engine::Bind(this, stampIt), true);
}
