#include "home/top/HomeBanner.h"

#include <algorithm>
#include <functional>
#include <tuple>

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestType.h"
#include "home/hall/HomeTopBackground.h"
#include "home/top/HomeBannerItem.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/PageIndexer.h"
#include "ui/SpriteCollection.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeBanner", HomeBanner)

using Ostravins::BannerAttribute;
using Ostravins::GameSound;
using Ostravins::OstravinsSystemUtil;
using Ostravins::QuestType;
using Ostravins::ShopType;
using Ostravins::Database::ClientDatabase;
namespace Master = Ostravins::Master;
namespace Container = Ostravins::WebApi::Container;

namespace {
constexpr float advanceTime = 3;
constexpr std::uint32_t seId = 1100060;
}  // namespace

// --- which ones

void HomeBanner::SetBanners(SceneHome* scene, BannerAttribute attribute) {
    attributeType = attribute;
    engine::List<Announce> announces{};
    ClientDatabase::MyAccount()->GetAnnounce(announces);
    banners.clear();
    for (const Announce& announce : announces) {
        BannerData banner;
        if (announce.baID != 0 && scene->TableContainer()->Find(announce.baID, banner) &&
            OstravinsSystemUtil::IsBannerAttributeType(attribute, banner.BannerAttribute) &&
            !IsDrawOver(scene, banner) && !IsPackSoldOutOrLimited(scene, banner))
            banners.push_back(announce);
    }
    std::ranges::sort(banners, std::greater(), [](const Announce& each) { return std::tuple(each.sort, each.anAid); });
}

Master::PaymentItem HomeBanner::GetPaymentItem(const TableContainer& tables, const BannerData& banner) {
    Container::UserInfo info;
    ClientDatabase::MyAccount()->GetUserInfo(info);
    const bool isStore = info.platform == 1 || info.platform == 2;
    Master::PaymentItem found, item;
    for (const std::uint32_t id : {banner.TransitionID1, banner.TransitionID2}) {
        if (!tables.Find(static_cast<std::uint16_t>(id), item)) continue;
        if (isStore && item.Platform != info.platform) continue;
        found = item;
        if (isStore) break;
    }
    return found;
}

bool HomeBanner::IsDrawOver(const SceneHome* scene, const BannerData& banner) {
    if (static_cast<Transition>(banner.BannerTransitionType) != Transition::Gacha) return false;
    const auto now = AppDelegator::Instance()->ServerTime();
    const auto has = [&now](std::uint32_t time) { return Quon::TimeBase::GetDateTimeFromUnixTime(time) <= now; };
    Master::GachaNormalSetting row;
    for (std::uint16_t menu = 1; scene->TableContainer()->GetGachaNormalSetting(banner.TransitionID1, menu, row);
         ++menu)
        if (has(row.EventStartDateTime) && (row.EventEndDateTime == 0 || !has(row.EventEndDateTime))) return false;
    return true;
}

bool HomeBanner::IsPackSoldOutOrLimited(const SceneHome* scene, const BannerData& banner) {
    if (static_cast<Transition>(banner.BannerTransitionType) != Transition::Shop) return false;
    const Master::PaymentItem item = GetPaymentItem(*scene->TableContainer(), banner);
    Master::ShopMenuListPayInCurrency pack;
    if (item.ID == 0 || !scene->TableContainer()->Find(item.PackageId, pack) || pack.LoginPackageId != 0) return false;
    engine::List<Container::ShopMenu> purchases{};
    if (!ClientDatabase::MyAccount()->GetShopMenuPurchases(purchases)) return false;
    const bool isSoldOut = pack.StockNumber != 0 && std::ranges::any_of(purchases, [&](const auto& purchase) {
                               return purchase.shID == pack.ID && purchase.purcnt >= pack.StockNumber;
                           });
    return isSoldOut ||
           (pack.SaleEndDateTime != 0 &&
            Quon::TimeBase::GetDateTimeFromUnixTime(pack.SaleEndDateTime) < AppDelegator::Instance()->ServerTime());
}

std::string HomeBanner::EventPage(const TableContainer& tables, std::uint32_t chapterId) {
    engine::List<Announce> announces{};
    ClientDatabase::MyAccount()->GetAnnounce(announces);
    const auto news = std::ranges::find_if(announces, [&](const Announce& announce) {
        BannerData banner;
        return !announce.url.Get().empty() && tables.Find(announce.baID, banner) &&
               static_cast<Transition>(banner.BannerTransitionType) == Transition::EventQuest &&
               banner.TransitionID1 == chapterId;
    });
    return news == announces.end() ? "" : news->url.Get();
}

// --- the carousel

void HomeBanner::Init(SceneHome* scene, std::shared_ptr<Tavro::UI::SpriteCollection> collection) {
    home = scene;
    sprites = std::move(collection);
    isActive = !banners.empty();
    Show();
    std::vector<BannerCellDto> cells(banners.size());
    for (std::size_t i = 0; i < cells.size(); ++i)
        cells[i] = {static_cast<int>(i), engine::Bind(this, &HomeBanner::SetListItemData)};
    const auto context = std::make_shared<BannerViewContext>();
    context->OnSelecttedIndexChange = engine::Bind(this, [this](int index) { indexer->ActivateIndex(index); });
    indexer->Init();
    indexer->Setup(static_cast<int>(banners.size()));
    bannerScroll->UpdateData(std::move(cells), context);
    if (isActive) bannerScroll->UpdateSelection(0);
    count = 0;
    leftArrow->Setup(engine::Bind(this, [this] { HandlePrev(true); }));
    rightArrow->Setup(engine::Bind(this, [this] { HandleNext(true); }));
}

void HomeBanner::Hide() {
    Object()->SetActive(false);
    count = 0;
}

void HomeBanner::UpdateLogic() {
    if (!Object()->IsActive()) return;
    count = bannerScroll->ScrollPosCtrl()->IsOnTap() ? 0 : count + engine::Clock::Get().DeltaSeconds();
    if (count >= advanceTime) HandleNext(false);
}

void HomeBanner::PlaySound() {
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Common)) player->Request(seId);
}

void HomeBanner::Step(bool isNext, bool isPlaySE) {
    count = 0;
    bannerScroll->ScrollTo(isNext);
    if (isPlaySE) PlaySound();
}

void HomeBanner::SelectCall(int index, bool isPlaySE) {
    count = 0;
    const int last = static_cast<int>(banners.size()) - 1;
    if (last < 0) return;
    index = index < 0 ? last : index > last ? 0 : index;
    bannerScroll->UpdateSelection(index);
    indexer->ActivateIndex(index);
    if (isPlaySE) PlaySound();
}

void HomeBanner::SetListItemData(int index, HomeBannerItem* item) {
    count = 0;
    BannerData banner;
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    const TableContainer& tables = *home->TableContainer();
    if (tables.Find(banners[static_cast<std::size_t>(index)].baID, banner) && sprites)
        sprites->GetSpriteAndMaterial(banner.BannerImageValue(tables.Sheet<BannerData>()), sprite, material);
    item->SetBanner(sprite, material, engine::Bind(this, [this, banner] { OnTap(banner); }));
}

// --- where they lead

void HomeBanner::OnTap(const BannerData& banner) {
    if (attributeType == BannerAttribute::Home) OnHome(banner);
    else OnShopCallback()(banner);
}

void HomeBanner::ToQuestSelect(QuestType type, std::uint32_t chapterId) {
    OutObjects()();
    if (auto* background = home->GetUIManager()->GetBackground<HomeTopBackground>()) {
        background->KillCameraAnim();
        background->UpdateStartCameraPosition();
    }
    if (auto* hall = home->GetUIManager()->GetCurGroup<HomeUIGuildGroup>()) hall->SuspendExtra();
    home->ToQuestSelectFromBanner(type, chapterId, false, true);
}

void HomeBanner::OnHome(const BannerData& banner) {
    using FuncType = FunctionRestrictionManager::FuncType;
    static constexpr std::pair<Transition, FuncType> features[] = {
        {Transition::MainQuest, FuncType::Quest},       {Transition::EventQuest, FuncType::Quest},
        {Transition::Blacksmith, FuncType::BlackSmith}, {Transition::Temple, FuncType::Temple},
        {Transition::Shop, FuncType::Shop},             {Transition::ItemsForGems, FuncType::Shop},
        {Transition::ItemsForGold, FuncType::Shop},     {Transition::ItemsForOrbs, FuncType::Shop}};
    const auto transition = static_cast<Transition>(banner.BannerTransitionType);
    for (const auto& [way, feature] : features)
        if (transition == way && !LockedFeature::LetsIn(*home->FunctionRestrictionManager(), feature)) return;
    switch (transition) {
        case Transition::Announcement: return OnHomeCallback()(banner.ID);
        case Transition::MainQuest: return ToQuestSelect(QuestType::Main, banner.TransitionID1);
        case Transition::EventQuest: return ToQuestSelect(QuestType::Event, banner.TransitionID1);
        case Transition::WorldMap: return home->ToWorldMap();
        case Transition::MyRoom: return home->ToMyRoom();
        case Transition::Blacksmith: return home->ToBlacksmith();
        case Transition::Temple: return home->ToTemple();
        case Transition::Gacha: return home->ToGachaDetail(banner.TransitionID1, false);
        case Transition::Shop: return banner.TransitionID1 != 0 ? home->ToShop(banner) : home->ToShop();
        case Transition::Crystals: return home->ToShopCrystal();
        case Transition::Gold: return home->ToShopGold();
        case Transition::ItemsForGems: return home->ToShopItem(ShopType::Gem);
        case Transition::ItemsForGold: return home->ToShopItem(ShopType::Zell);
        case Transition::ItemsForOrbs: return home->ToShopItem(ShopType::Orb);
        case Transition::Nothing: return;
    }
}
