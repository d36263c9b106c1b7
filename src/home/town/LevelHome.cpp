/*
 * Loads the icon atlases and two banner collections of the town and reports when the level is
 * ready. OnLoadStart issues all requests at once; OnLoading is then called repeatedly, takes over
 * each asset as its request finishes, and calls SetLoadComplete when nothing is pending. A banner
 * collection needs a second round: once it has arrived, the names of its pictures are read from
 * the master data and those are loaded too.
 */
#include "home/town/LevelHome.h"

#include <set>

#include "app/AssetBundleManager.h"
#include "framework/FadeController.h"
#include "gameplay_common/IconCategory.h"
#include "masterdata/Accessor.h"
#include "masterdata/MasterManager.h"
#include "masterdata/QuestRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableDefines.h"
#include "ui/CommonUI.h"
#include "ui/SpriteCollection.h"
#include "ui/SpriteScriptableObject.h"

using AssetBundles::AssetBundleManager;

namespace {

// Indexed by IconScriptableType: OnLoadStart asks for entry i, and GetIconScriptable reads slot i
// by the enum's value. The order must follow the enum, and there must be at least Num names.
constexpr const char* scriptableName[] = {
    "MonsterIconAtlas",   "EquipmentIconAtlas", "EquipTypeIconAtlas",
    "MaterialIconAtlas",  "ChatStampAtlas",     "StatusIconAtlas",
    "SkillIconAtlas",     "SkillNameAtlas",     "ItemIconAtlas",
    "JobIconAtlas",       "QuestBannerAtlas",   "FoodIconAtlas",
    "CommonIconAtlas",    "AccessoryAtlas",     "GachaBannerEquipNameAtlas",
    "GachaBannerUIAtlas", "AwardIconAtlas",     "QuestSelectAreaAtlas",
    "WorldImageAtlas",    "WorldCampaignAtlas"};

/// The pictures that a sheet's rows name.
template <class Row, class Image>
Tavro::UI::SpriteCollection::Keys Pictures(std::uint32_t sheetId, Image image) {
    // Without master data or without the sheet the result is an empty set, not an error.
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto sheet = sheets ? sheets->GetAccessor<Row>(sheetId) : nullptr;
    Tavro::UI::SpriteCollection::Keys keys;
    // Rows that can't be read are skipped, and a picture named by several rows is kept once, as
    // the keys form a set.
    for (int i = 0; sheet && i < sheet->NumOfRows(); ++i)
        if (Row row{}; sheet->GetRow(i, row)) keys.emplace((row.*image)(*sheet));
    return keys;
}

}  // namespace

LevelHome::IconScriptableType LevelHome::ConvertIcon(Ostravins::IconCategory category) {
    using Ostravins::IconCategory;
    using Type = IconScriptableType;
    // Several categories share one atlas, and a category that isn't listed falls back to the
    // common icons.
    switch (category) {
        case IconCategory::Recipe:
        case IconCategory::ConsumptionItem:
        case IconCategory::SpecialItem: return Type::ItemIcon;
        case IconCategory::ActiveSkill:
        case IconCategory::PassiveSkill:
        case IconCategory::SkillRune: return Type::Skill;
        case IconCategory::Weapon:
        case IconCategory::Armor:
        case IconCategory::Accessory: return Type::Equipment;
        case IconCategory::MaterialItem: return Type::MaterialIcon;
        case IconCategory::EquipTypeIcon: return Type::EquipType;
        default: return Type::CommonIcon;
    }
}

void LevelHome::OnLoadStart() {
    FadeController* fade = CommonUI::Instance()->FadeCtrl();
    // A fade that is already in force is left alone.
    if (fade->IsFadeState() == FadeController::FadeState::None) fade->FadeOut(0);
    for (std::size_t i = 0; i < Count; ++i)
        iconLoads[i] =
            AssetBundleManager::LoadAssetAsync("icon", scriptableName[i], engine::IsA<SpriteScriptableObject>);
    homeBanners.load =
        AssetBundleManager::LoadAssetAsync("banner", "BannerCollection", engine::IsA<Tavro::UI::SpriteCollection>);
    loginImages.load =
        AssetBundleManager::LoadAssetAsync("banner", "LoginImageCollection", engine::IsA<Tavro::UI::SpriteCollection>);
}

bool LevelHome::CollectionLoad::Update(const std::function<Tavro::UI::SpriteCollection::Keys()>& keys) {
    // Entered once for each load, as the pointer is cleared below. The keys are gathered here and
    // not when the request is made, so the master data must be in place by the time the collection
    // arrives.
    if (load && load->IsDone()) {
        collection = load->GetAsset<Tavro::UI::SpriteCollection>();
        load = nullptr;
        AssetBundleManager::UnloadAssetBundle("banner");
        if (collection) collection->LoadAsync("banner", keys());
    }
    if (collection) collection->UpdateLogic();
    // A collection that came back null counts as done, so that a missing asset doesn't keep the
    // level loading for ever.
    return !load && (!collection || collection->IsLoadDone());
}

void LevelHome::OnLoading() {
    bool isDone = true;
    for (std::size_t i = 0; i < Count; ++i) {
        if (iconLoads[i] && iconLoads[i]->IsDone()) {
            iconScriptables[i] = iconLoads[i]->GetAsset<SpriteScriptableObject>();
            iconLoads[i] = nullptr;
            // Called once for each finished request, to match the one LoadAssetAsync that was made
            // for it.
            AssetBundleManager::UnloadAssetBundle("icon");
        }
        isDone &= !iconLoads[i];
    }
    using namespace Ostravins;
    // The right side of &= runs even when isDone is false already, so both collections advance at
    // every call. Written with &&, they would stand still until the icons were in.
    isDone &= homeBanners.Update([] {
        using Event = Master::QuestEventBanner;
        auto keys = Pictures<Master::BannerData>(TableDefines::BannerDataCrc32, &Master::BannerData::BannerImageValue);
        // Banner names come from three columns in two sheets; merge passes over those that are
        // already in the set.
        keys.merge(Pictures<Event>(TableDefines::QuestEventBannerCrc32, &Event::BannerLabelValue));
        keys.merge(Pictures<Event>(TableDefines::QuestEventBannerCrc32, &Event::BannerPanelFrameValue));
        return keys;
    });
    isDone &= loginImages.Update([] {
        return Pictures<Master::LoginBonusCampaign>(
            TableDefines::CampeignBonusCrc32, &Master::LoginBonusCampaign::TitleImageValue);
    });
    if (isDone) SetLoadComplete();
}

void LevelHome::OnFinalize() {
    for (Load& load : iconLoads) {
        // A load still held here hadn't been taken over by OnLoading when the level ended.
        if (load) load->Dispose();
        load = nullptr;
    }
    iconScriptables = {};
    homeBanners = loginImages = {};
}
