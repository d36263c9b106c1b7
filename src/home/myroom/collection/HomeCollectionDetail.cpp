/*
 * Shows one page of the collection book. The controller is given a type and an id, finds the page
 * when loading starts and, for an enemy, also requests its model; HandOver then passes page and
 * templates to the screen. Init clears the screen, lets one of three methods show equipment, item
 * or enemy, and fills the shared texts according to whether that worked. Finish takes back what
 * Init switched on, and OnDelete unloads the enemy's model.
 */
#include "home/myroom/collection/HomeCollectionDetail.h"

#include <algorithm>

#include "app/AssetLoadManager.h"
#include "engine/Animation.h"
#include "engine/Assets.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/Accessor.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeImageData.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FrontCanvasManager.h"

REGISTER_TEMPLATE("UI/Home/HomeCollectionDetail", HomeCollectionDetail)

using Ostravins::CollectionType, Ostravins::DataCategory, Ostravins::MsgAttribute, Ostravins::OstravinsSystemUtil,
    Ostravins::RewardCategory;
namespace Master = Ostravins::Master;

namespace {

constexpr const char *enemyBundle = "enemies", *modelName = "UI/EquipmentModel", *FrontUIRootName = "FrontUI";
// Positions in the same set of sprites that equipment uses with Rarity - 1: rarity 3 takes sprite
// 2, and a rarity of 6 would already land on ItemPlate.
enum NamePlate : int { ItemPlate = 5, EnemyPlate, BossPlate };

// Gives the id of a message, not the name itself; ShowEnemy looks the text up. An unknown tribe
// gives an empty id.
const char* TribeName(std::uint32_t tribe) {
    using enum Master::TribeTypeEnumerate::Type;
    switch (tribe) {
        case Beast: return "Msg_Public_10006300";
        case Human: return "Msg_Public_10006400";
        case Plant: return "Msg_Public_10006500";
        case Insect: return "Msg_Public_10006600";
        case Bird: return "Msg_Public_10006700";
        case MagicalCreature: return "Msg_Public_10006800";
        case Undead: return "Msg_Public_10006900";
        case Stone: return "Msg_Public_10007000";
        case Mecha: return "Msg_Public_10007100";
        case Spirit: return "Msg_Public_10007200";
        case Dragon: return "Msg_Public_10007300";
        case God: return "Msg_Public_10007400";
        case Rare: return "Msg_Public_10007500";
        case Etc: return "Msg_Public_10007600";
        default: return "";
    }
}

}  // namespace

// --- what it is made of

HomeCollectionDetailCtrl::HomeCollectionDetailCtrl()
    : HomeScreenCtrl({.Place = GroupType::Common, .MainUI = "HomeCollectionDetail", .Templates = {modelName}}) {}

// Just remembers what to show, so it has to be called before OnLoadStart, which looks the page up.
void HomeCollectionDetailCtrl::SetPage(CollectionType type, std::uint32_t id) {
    cltType = type;
    pageId = id;
}

void HomeCollectionDetailCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    const TableContainer& tables = *Home()->TableContainer();
    const auto pages = CollectionPage::ReadAll(tables, cltType);
    const auto found = std::ranges::find(pages, pageId, &CollectionPage::id);
    // An id that isn't in the book leaves an empty page with target 0.
    page = found == pages.end() ? CollectionPage{} : *found;
    // Cleared before the early return, as HandOver and OnDelete take a name here to mean that a
    // model was requested. A name left from an earlier load would make them ask for the wrong one.
    enemyModelResourceName.clear();
    Master::EnemyList enemy{};
    if (cltType != CollectionType::Enemy || !tables.GetEnemyListData(page.target, enemy)) return;
    enemyModelResourceName = enemy.ModelNameValue(tables.EnemyListAccessor());
    assetLoadManager->LoadAsyncFromAssetBundle(enemyBundle, enemyModelResourceName, engine::IsA<engine::Template>);
}

// Without a model name the enemy is null, which ShowEnemy treats as nothing to show.
void HomeCollectionDetailCtrl::HandOver(HomeCollectionDetail& ui) {
    ui.SetPage(
        cltType, page, Template(modelName),
        enemyModelResourceName.empty() ? nullptr : assetLoadManager->GetResource(enemyBundle, enemyModelResourceName));
}

void HomeCollectionDetailCtrl::OnDelete() {
    // Pairs with the request in OnLoadStart; pages without an enemy model have nothing to unload.
    if (!enemyModelResourceName.empty()) assetLoadManager->UnloadAssetBundle(enemyBundle, enemyModelResourceName);
    HomeScreenCtrl::OnDelete();
}

// --- the page

void HomeCollectionDetail::SetPage(CollectionType type, CollectionPage shown, TemplatePtr equipmentModel,
                                   TemplatePtr enemy) {
    // All of this has to be in place before Init, which makes the equipment model from modelPrefab
    // and picks its layout by the type.
    cltType = type;
    page = std::move(shown);
    modelPrefab = std::move(equipmentModel);
    EnemyModelResource = std::move(enemy);
}

void HomeCollectionDetail::Init(SceneHome* homeScene) {
    constexpr int descLength = 25;
    home = homeScene;
    SetSideInStartPosition();
    Object()->SetActive(true);
    home->SetActiveToModelCamera(true, 1, false);
    home->SetModelLight(false, true);
    // Made once and kept: Finish ends its work but doesn't drop it, so a later Init uses the same
    // one.
    if (!equipModelCtrl) equipModelCtrl = modelPrefab->Make<EquipmentModelController>(modelRoot);

    // Also resets isBossEnemy, which the colours below read and which ShowEnemy alone sets.
    HideAll();
    const bool isEnemy = cltType == CollectionType::Enemy;
    const bool isItem = cltType == CollectionType::MaterialItem || cltType == CollectionType::ConsumptionItem;
    const bool isThere = isEnemy ? ShowEnemy() : isItem ? ShowItem() : ShowEquipment();
    // A method can fail late: with an empty name, SetName returns false after the model or icon
    // has been switched on. Hiding once more removes such a half-filled page.
    if (!isThere) {
        HideAll();
        SetName("", 0);
    }
    number->Object()->SetActive(isThere && page.number != 0);
    number->SetText(MessageText("Msg_Collection_10001400", page.number));
    description->Object()->SetActive(isThere && !page.desc.empty());
    // Texts with wide letters are given the NewLine treatment with a length of 25; others go in as
    // they are.
    description->SetText(GameMessageUtil::HasWideLetters(page.desc)
                             ? OstravinsSystemUtil::Attibute(page.desc, MsgAttribute::NewLine, descLength)
                             : page.desc);
    description->SetColor(isBossEnemy ? engine::Color{1, 0.96f, 0.79f, 1} : engine::White);
    sourceListRoot->SetActive(isThere && !page.sources.empty());
    sourceTitle->SetText(MessageText("Msg_Collection_10001500"));
    sourceListText->SetText(GameMessageUtil::FormatColorMessage(MsgColorCode::Green, page.sources));
    background->SetImageSprite(isEnemy ? 1 : 0);
    // The boss is tested first, as a boss is an enemy, too, and would otherwise get the grey.
    background->Image()->SetColor(isBossEnemy ? engine::Color{0.65f, 0.49f, 0.2f, 1}
                                  : isEnemy   ? engine::Color{0.44f, 0.44f, 0.44f, 1}
                                              : engine::White);
    FrontCanvasManager* front = home->FrontCanvasManager();  // or the model would stand before it
    // Registered under the type of this class; UpdateLogic and Finish must use the same key to
    // reach this entry.
    front->SetFrontUI(typeid(*this), frontUI, FrontUIRootName);
    front->SetActiveUI(typeid(*this), true);
}

// Brings the page back to nothing shown. The enemy model is destroyed, as ShowEnemy makes a new
// one; the equipment model is merely hidden with its root.
void HomeCollectionDetail::HideAll() {
    isBossEnemy = false;
    for (engine::SceneObject* part : {modelRoot.Get(), accIcon->Object(), itemRoot.Get(), enemyInfoRoot.Get()})
        part->SetActive(false);
    if (enemyModel) engine::Destroy(enemyModel);
    // Cleared so that the next call, from Init or Finish, doesn't destroy it again.
    enemyModel = nullptr;
}

// Returns whether there is a name. The three Show methods pass this on as their result, so a page
// without a name counts as not there.
bool HomeCollectionDetail::SetName(const std::string& name, int plate) {
    pageTitleName->SetText(name);
    pageTitleImages->ChangeSprite(plate);
    return !name.empty();
}

bool HomeCollectionDetail::ShowEquipment() {
    TableContainer& tables = *home->TableContainer();
    Master::EquipList row{};
    if (!tables.GetEquipment(page.target, row)) return false;
    const auto category = static_cast<RewardCategory>(cltType);  // counted alike
    // Accessories are shown as a large icon, weapons and armour as a turning model.
    if (cltType == CollectionType::Accessary) {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        OstravinsSystemUtil::GetAccessoryLargeIcon(tables, home->AccessoryScriptable(), row.Id, sprite, material);
        // Leaves before anything is switched on, so a missing icon shows no empty frame.
        if (!sprite) return false;
        accIcon->SetSprite(std::move(sprite));
        accIcon->material = std::move(material);
        accIcon->Object()->SetActive(true);
    } else {
        // A weapon shows how far the player's own was awakened when the book first heard of it.
        const bool isWeapon = cltType == CollectionType::Weapon;
        const auto entries = CollectionEntry::ReadAll(cltType);
        const auto own = std::ranges::find(entries, row.Id, &CollectionEntry::item);
        modelRoot->SetActive(true);
        // The level is that of the player's entry for this weapon. Armour, and a weapon without an
        // entry, are shown with 0.
        equipModelCtrl->Setup(
            tables, row, isWeapon && own != entries.end() ? own->synthesisLv : 0, isWeapon, nullptr, false);
        equipModelCtrl->SetAutoRotate(true);
    }
    return SetName(OstravinsSystemUtil::GetDataName(tables, OstravinsSystemUtil::ConvertToDataFromReward(category),
                                                    row.NameMsgId, MsgAttribute::None),
                   row.Rarity - 1);
}

// Gathers row, icon and description before it touches the screen; if one of them is missing, the
// page counts as not there.
bool HomeCollectionDetail::ShowItem() {
    const TableContainer& tables = *home->TableContainer();
    Master::ItemList row{};
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (!tables.GetItemList(page.target, row)) return false;
    OstravinsSystemUtil::GetIcon(
        home,
        cltType == CollectionType::MaterialItem ? Ostravins::IconCategory::MaterialItem
                                                : Ostravins::IconCategory::ConsumptionItem,
        page.target, sprite, material);
    const std::string desc = OstravinsSystemUtil::GetDataDesc(tables, DataCategory::Item, row.DescMsgId);
    if (!sprite || desc.empty()) return false;
    itemIcon->SetSprite(std::move(sprite));
    itemIcon->material = std::move(material);
    simpleDesc->SetText(desc);
    itemRoot->SetActive(true);
    return SetName(
        OstravinsSystemUtil::GetDataName(tables, DataCategory::Item, row.NameMsgId, MsgAttribute::Indent), ItemPlate);
}

// Needs both the row and the model that the controller loaded. The boss flag is set after that
// check and chooses the name plate here and the colours in Init.
bool HomeCollectionDetail::ShowEnemy() {
    constexpr int standing = 999;
    const TableContainer& tables = *home->TableContainer();
    Master::EnemyList row{};
    if (!tables.GetEnemyListData(page.target, row) || !EnemyModelResource) return false;
    isBossEnemy = row.Rank != 0;
    tribe->SetText(MessageText("Msg_Collection_10001800", MessageText(TribeName(page.tribe))));
    // The size is kept in tenths: 25 is shown as 2.5. Dividing by 10 instead of 10.0 would cut it
    // to 2.
    size->SetText(MessageText("Msg_Collection_10001900", page.size / 10.0));
    habitat->SetText(
        MessageText("Msg_Collection_10002000", GameMessageUtil::GetMessage(*tables.MapNameAccessor(), page.habitat)));
    enemyInfoRoot->SetActive(true);
    enemyModel = EnemyModelResource->Make(enemyModelRoot);
    OstravinsSystemUtil::SetLayer(enemyModel, "Water", true);
    // False means that no settings were applied to this enemy, so position, rotation and scale are
    // set by hand.
    if (!OstravinsSystemUtil::SetObjectSettings(tables, true, row.ID, enemyModel)) {  // it stands as most do
        enemyModel->SetLocalPosition({0, -90, 0});
        enemyModel->SetLocalEuler({0, 180, 0});
        enemyModel->SetLocalScale({100, 100, 100});
    }
    // A model without an animator is shown as it is.
    if (auto* animator = enemyModel->Get<engine::Animator>()) animator->SetInt("animatorStateNo", standing);
    return SetName(OstravinsSystemUtil::GetDataName(tables, DataCategory::Enemy, row.MsgNameId, MsgAttribute::None),
                   isBossEnemy ? BossPlate : EnemyPlate);
}

void HomeCollectionDetail::UpdateLogic() {
    // The root is active just for weapons and armour, so the controller rests while an icon or an
    // enemy is shown.
    if (modelRoot->IsActiveSelf()) equipModelCtrl->UpdateLogic();
    home->FrontCanvasManager()->SetTransform(typeid(*this), FrontUIRootName, Object());
}

// Undoes Init: model, parts, camera, front canvas, position and the object itself. The check for
// equipModelCtrl covers a Finish without an Init before it, and the scene is taken from the
// parameter, as home is set in Init.
void HomeCollectionDetail::Finish(SceneHome* homeScene) {
    if (equipModelCtrl) equipModelCtrl->Finish();
    HideAll();
    homeScene->SetActiveToModelCamera(false, 1, false);
    homeScene->FrontCanvasManager()->SetActiveUI(typeid(*this), false);
    SetOriginalPosition();
    Object()->SetActive(false);
}
