/*
 * Shows a material of a mixing recipe with the number needed, and gathers the name, texts and icon
 * of a recipe item. Make looks the item up in the tables, and the result can go to the overload
 * that builds an icon object; the other overloads set a plain picture. The number held is kept in
 * the component, and the text colour comes from comparing it with the number needed. It must
 * therefore be stored before the colour is set.
 */
#include "home/myroom/shared/HomeMyRoomMixingMaterial.h"

#include "engine/Assets.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

REGISTER_COMPONENT(HomeMyRoomMixingMaterial)

using Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory;

HomeMyRoomMixingRecipeItem HomeMyRoomMixingRecipeItem::Make(
    const SceneHome& home, std::uint8_t type, std::uint32_t itemId, std::uint32_t count, std::uint32_t possession) {
    using enum Ostravins::DataCategory;
    HomeMyRoomMixingRecipeItem item;
    item.id = itemId;
    item.count = count;
    item.possession = possession;
    item.category = static_cast<Ostravins::ItemCategory>(type);
    const TableContainer& tables = *HomeShare::Tables();
    Ostravins::Master::ItemList row{};
    // An id that the table lacks still returns the id, category and counts, but with empty texts
    // and no picture.
    if (!tables.GetItemList(itemId, row)) return item;
    item.name = OstravinsSystemUtil::GetDataName(tables, Item, row.NameMsgId, Ostravins::MsgAttribute::Indent);
    item.desc = OstravinsSystemUtil::GetDataDesc(tables, Item, row.DescMsgId);
    // Battle items take their icon from the consumption set, while every other category falls to
    // the material set.
    OstravinsSystemUtil::GetIcon(
        &home,
        item.category == Ostravins::ItemCategory::Battle ? Ostravins::IconCategory::ConsumptionItem
                                                         : Ostravins::IconCategory::MaterialItem,
        itemId, item.sprite, item.material);
    return item;
}

void HomeMyRoomMixingMaterial::SetMaterialItem(SceneHome* home, const std::shared_ptr<engine::Template>& iconPrefab,
                                               const HomeMyRoomMixingRecipeItem& item) {
    // The icon object is made on the first call and then reused, so a prefab passed later has no
    // effect.
    if (!icon) icon = iconPrefab->Make<itemSetIcon>(iconRoot);
    // The item category is cast straight to a reward category, so the two enums have to agree in
    // their numbers for the types used in recipes.
    icon->SetItemIcon(home, item.id, static_cast<RewardCategory>(item.category));
    // Has to be set before SetPossessionColor, which compares against it.
    possession = item.possession;
    text->SetText(engine::FormatText("{0} x{1}", item.name, item.count));
    SetPossessionColor(item.count);
}

void HomeMyRoomMixingMaterial::SetMaterialItem(engine::SpritePtr sprite, engine::MaterialPtr material,
                                               const std::string& name, std::uint32_t needCount, std::uint32_t held) {
    SetPicture(std::move(sprite), std::move(material));
    // ChangeNeedCount builds its text from this name, so it must be stored first. The other two
    // overloads do not store it.
    itemName = name;
    ChangeNeedCount(needCount, held);
}

void HomeMyRoomMixingMaterial::SetMaterialItem(engine::SpritePtr sprite, engine::MaterialPtr material,
                                               const std::string& name, std::uint32_t needCount) {
    SetPicture(std::move(sprite), std::move(material));
    // Neither the number held nor the colour is touched here, so the text keeps the colour it had.
    text->SetText(engine::FormatText("{0} x{1}", name, needCount));
}

void HomeMyRoomMixingMaterial::ChangeNeedWindowCount(std::uint32_t newCount, std::uint32_t newPossession,
                                                     const std::string& label) {
    possessionText->SetText(label);
    possesion->SetText(MessageText("Msg_MyRoom_10009904", newPossession));
    SetPossessionColor(newCount);
}

void HomeMyRoomMixingMaterial::ChangeNeedCount(std::uint32_t newCount, std::uint32_t newPossession) {
    possession = newPossession;
    // A Herb with 6 needed and 4 held reads "Herb x6 (4)" and turns red, as 4 is less than 6.
    text->SetText(engine::FormatText("{0} x{1} ({2})", itemName, newCount, newPossession));
    SetPossessionColor(newCount);
}

void HomeMyRoomMixingMaterial::SetPicture(engine::SpritePtr sprite, engine::MaterialPtr picture) {
    itemImage->SetSprite(std::move(sprite));
    itemImage->material = std::move(picture);
}

void HomeMyRoomMixingMaterial::SetPossessionColor(std::uint32_t needCount) {
    // Holding exactly enough counts as enough: 3 of 3 is white, 2 of 3 is red.
    text->SetColor(possession < needCount ? engine::Color{1, 0, 0, 1} : engine::Color{1, 1, 1, 1});
}
