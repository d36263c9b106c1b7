/*
 * Shows the pages of one kind as a scrolling list and opens the detail screen when a registered
 * one is pressed. The controller hands the kind and two templates to the screen, which needs both
 * before Init. Init reads the pages and the player's entries, and the list then calls
 * SetCollectionData to fill a cell for a given index. Whether an entry exists for the page decides
 * between a full cell and a blank one.
 */
#include "home/myroom/collection/HomeCollectionSelect.h"

#include "engine/Assets.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/LongPressButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Home/HomeCollectionListItemObj", HomeCollectionListItem)
REGISTER_TEMPLATE("UI/Home/HomeCollectionSelect", HomeCollectionSelect)

using Ostravins::CollectionType, Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory;
namespace Master = Ostravins::Master;

namespace {
// The constructor lists the templates under these names and HandOver fetches them under the same
// ones, so both places share the constants.
constexpr const char *cellName = "HomeCollectionListItemObj", *iconName = "UI/Item/ItemSetIcon";
}

// --- a page in small

void HomeCollectionListItem::SetTap(engine::Callback<void(int)> action) {
    // The index is asked for at the press and not when the action is set, so a cell that has moved
    // on to another index reports the current one.
    button->SetPushAction(engine::Bind(this, [this, action = std::move(action)] { action(ItemIndex()); }));
}

// Common start of the filling methods. It hides all three pictures so that nothing from an earlier
// filling stays visible, and the caller then switches on what it needs. Called after that, it
// would hide the new content again.
void HomeCollectionListItem::Show(Look look, std::uint32_t number) {
    commonBg->SetImageSprite(static_cast<int>(look));
    icon->Object()->SetActive(false);
    itemRoot->SetActive(false);
    equipTypeIcon->Object()->SetActive(false);
    SetCollectionNumber(number);
}

void HomeCollectionListItem::SetCollectionNumber(std::uint32_t number) {
    if (number != 0) collectionNumber->SetText(MessageText("Msg_Collection_10001400", number));
}

void HomeCollectionListItem::ShowIcon(engine::SpritePtr sprite, engine::MaterialPtr material) {
    icon->Object()->SetActive(true);
    icon->SetSprite(std::move(sprite));
    icon->material = std::move(material);
}

void HomeCollectionListItem::SetCollectionEquip(engine::SpritePtr sprite, engine::MaterialPtr material,
                                                engine::SpritePtr typeSprite, engine::MaterialPtr typeMaterial,
                                                std::uint32_t number, int rarity) {
    // Rarity counts from 1 and the backgrounds from 0, so rarity 3 takes background 2. Rarity 6
    // would already land on Look::Item.
    Show(static_cast<Look>(rarity - 1), number);
    ShowIcon(std::move(sprite), std::move(material));
    equipTypeIcon->Object()->SetActive(true);
    equipTypeIcon->SetSprite(std::move(typeSprite));
    equipTypeIcon->material = std::move(typeMaterial);
}

void HomeCollectionListItem::SetCollectionItem(SceneHome& home, CollectionType type, std::uint32_t itemId,
                                               std::uint32_t number, const engine::Template& iconPrefab) {
    // Whatever is not MaterialItem is treated as a consumable, so other kinds must not be passed
    // in. ShowRegistered calls this for the two item kinds alone.
    const auto category =
        type == CollectionType::MaterialItem ? RewardCategory::Material : RewardCategory::ConsumableItem;
    Show(Look::Item, number);
    itemRoot->SetActive(true);
    // Made at the first item and then kept. Show merely hides itemRoot, so a later filling can use
    // the same icon with another id.
    if (!itemSet) itemSet = iconPrefab.Make<itemSetIcon>(itemRoot);
    itemSet->SetItemIcon(&home, itemId, category);
}

void HomeCollectionListItem::SetCollectionEnemy(engine::SpritePtr sprite, engine::MaterialPtr material,
                                                std::uint32_t number, bool isBoss) {
    Show(isBoss ? Look::Boss : Look::Enemy, number);
    ShowIcon(std::move(sprite), std::move(material));
}

// Nothing is switched on after Show, which leaves just the background and the number.
void HomeCollectionListItem::SetNotReleasedButton(std::uint32_t number, bool isEnemy) {
    Show(isEnemy ? Look::BlankEnemy : Look::Blank, number);
}

// --- the list

HomeCollectionSelectCtrl::HomeCollectionSelectCtrl()
    : HomeScreenCtrl({.Place = GroupType::Common,
                      .MainUI = "HomeCollectionSelect",
                      .Title = "Msg_Collection_10000100",
                      .Templates = {cellName, iconName}}) {}

// SetCltType must have run on the controller before this, because both the header title and the
// kind passed to the screen come from it.
void HomeCollectionSelectCtrl::HandOver(HomeCollectionSelect& ui) {
    const auto title = [this] {
        switch (cltType) {
            case CollectionType::Weapon: return "Msg_Collection_10000800";
            case CollectionType::Armor: return "Msg_Collection_10000900";
            case CollectionType::Accessary: return "Msg_Collection_10001000";
            case CollectionType::MaterialItem: return "Msg_Collection_10001200";
            case CollectionType::ConsumptionItem: return "Msg_Collection_10001100";
            case CollectionType::Enemy: return "Msg_Collection_10001300";
        }
        return "";
    };
    SetHeaderTitleMsg(MessageText(title()));
    ui.SetTemplates({Template(cellName), Template(iconName)});
    ui.SetCltType(cltType);
}

void HomeCollectionSelect::Init(SceneHome* homeScene) {
    home = homeScene;
    SetHeaderProfileActive();
    collectionDatas = CollectionPage::ReadAll(*home->TableContainer(), cltType);
    // emplace leaves a key that is already there untouched, so without clearing, a second Init
    // would keep outdated entries. For the same reason the first of two entries for one page wins.
    userCollectionDatas.clear();
    for (const CollectionEntry& entry : CollectionEntry::ReadAll(cltType))
        userCollectionDatas.emplace(entry.page, entry);
    // The count is that of all pages, met or not: with 50 pages and 12 registered ones the list
    // still has 50 places. The indexes it passes back point into collectionDatas, so that vector
    // has to be filled first and keep its order while the list is in use.
    scrollContent->Fill<HomeCollectionListItem>(*templates.first, static_cast<int>(collectionDatas.size()),
                                                engine::Bind(this, &HomeCollectionSelect::SetCollectionData));
    SetSideInStartPosition();
    Object()->SetActive(true);
}

void HomeCollectionSelect::UpdateLogic() { scrollContent->UpdateLogic(); }

void HomeCollectionSelect::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeCollectionSelect::SetCollectionData(HomeCollectionListItem& cell, int index) {
    const CollectionPage& page = collectionDatas.at(static_cast<std::size_t>(index));
    const auto entry = userCollectionDatas.find(page.id);
    const bool isRegistered = entry != userCollectionDatas.end();
    // ShowRegistered runs only when an entry was found, so entry->second is never read from end().
    // If it returns false the cell falls back to blank. Index 0 is shown as number 1 there, since
    // the list counts from zero.
    if (!isRegistered || !ShowRegistered(cell, page, entry->second))
        cell.SetNotReleasedButton(static_cast<std::uint32_t>(index) + 1, cltType == CollectionType::Enemy);
    // Set anew at each filling, because the same cell may have stood for another page before. The
    // id is copied, so the press needs neither the index it is given nor the page reference. A
    // page without an entry ignores the press.
    cell.SetTap(engine::Bind(this, [this, isRegistered, id = page.id](int) {
        if (isRegistered) home->ToCollectionDetail(cltType, id);
    }));
}

// Both failing lookups return before the cell is touched, so the caller can still draw it as
// blank.
bool HomeCollectionSelect::ShowRegistered(HomeCollectionListItem& cell, const CollectionPage& page,
                                          const CollectionEntry& entry) {
    const TableContainer& tables = *home->TableContainer();
    engine::SpritePtr sprite, typeSprite;
    engine::MaterialPtr material, typeMaterial;
    // Items need no table row here: the icon is told the id and category directly, so this branch
    // cannot fail.
    if (cltType == CollectionType::MaterialItem || cltType == CollectionType::ConsumptionItem) {
        cell.SetCollectionItem(*home, cltType, page.target, page.number, *templates.second);
        return true;
    }
    if (cltType == CollectionType::Enemy) {
        Master::EnemyList enemy{};
        if (!tables.GetEnemyListData(page.target, enemy)) return false;
        // Without the icon collection the sprite and material stay as declared above, and the
        // enemy still gets its background and number.
        if (const auto& icons = home->MonsterIconScriptable())
            icons->GetSpriteAndMaterial(page.iconName, sprite, material);
        // Any rank other than 0 counts as a boss.
        cell.SetCollectionEnemy(std::move(sprite), std::move(material), page.number, enemy.Rank != 0);
        return true;
    }
    // Two ids are at work from here on. Rarity and type icon follow the item in the player's
    // entry, while the main picture and the number follow the page.
    Master::EquipList row{};
    if (!tables.GetEquipment(entry.item, row)) return false;
    // Items and enemies have returned above, so just weapons, armor and accessories arrive here.
    // The cast needs these three to have equal values in both enums; renumbering one of them alone
    // would fetch the wrong icons.
    const auto category = static_cast<RewardCategory>(cltType);  // counted alike
    OstravinsSystemUtil::GetIcon(
        home, OstravinsSystemUtil::ConvertToIconFromReward(category), page.target, sprite, material);
    OstravinsSystemUtil::GetEquipTypeIcon(
        entry.item, entry.synthesisLv, home->EquipTypeIconScriptable(), typeSprite, typeMaterial);
    cell.SetCollectionEquip(std::move(sprite), std::move(material), std::move(typeSprite), std::move(typeMaterial),
                            page.number, row.Rarity);
    return true;
}
