#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/CustomBehaviour.h"
#include "masterdata/ShopRows.h"
#include "ui/BannerScrollView.h"
#include "webapi/ProgressRecords.h"

class FlipButton;
class PageIndexer;
class SceneHome;
class TableContainer;
namespace Ostravins {
enum class BannerAttribute : int;
enum class QuestType : int;
}  // namespace Ostravins
namespace Tavro::UI {
class SpriteCollection;
}

/// The carousel of banners in the guild hall and in the shop. It goes on by itself, and a tap leads to what it shows.
class HomeBanner : public Tavro::CustomBehaviour {
public:
    using BannerData = Ostravins::Master::BannerData;
    using Announce = Ostravins::WebApi::Container::Announce;
    /// Where a banner leads.
    enum class Transition : std::uint32_t {
        Announcement = 101, Nothing, MainQuest, EventQuest, WorldMap, MyRoom, Blacksmith, Temple, Gacha, Shop, Crystals,
        Gold, ItemsForGems, ItemsForGold, ItemsForOrbs
    };

    /// Those that belong here and can still be had, by the operator's order.
    void SetBanners(SceneHome* home, Ostravins::BannerAttribute attribute);
    void Init(SceneHome* home, std::shared_ptr<Tavro::UI::SpriteCollection> sprites);
    void UpdateLogic();
    void Show() { Object()->SetActive(isActive); }
    void Hide();
    void HandlePrev(bool isPlaySE) { Step(false, isPlaySE); }
    void HandleNext(bool isPlaySE) { Step(true, isPlaySE); }
    void SelectCall(int index, bool isPlaySE);
    /// To where a banner of the guild hall leads.
    void OnHome(const BannerData& banner);
    const std::vector<Announce>& Banners() const { return banners; }
    /// The address of the news whose banner leads to that chapter of event quests; "" without any.
    static std::string EventPage(const TableContainer& tables, std::uint32_t chapterId);
    /// How the player's store sells the pack that the banner offers; its `ID` is 0 when there is none.
    static Ostravins::Master::PaymentItem GetPaymentItem(const TableContainer& tables, const BannerData& banner);

    PROPERTY(engine::Callback<void(std::uint32_t bannerId)>, OnHomeCallback)
    PROPERTY(engine::Action, OutObjects)
    PROPERTY(engine::Callback<void(const BannerData&)>, OnShopCallback)

private:
    /// "Draw" doesn't offer it either.
    static bool IsDrawOver(const SceneHome* home, const BannerData& banner);
    static bool IsPackSoldOutOrLimited(const SceneHome* home, const BannerData& banner);
    void Step(bool isNext, bool isPlaySE);
    void PlaySound();
    void SetListItemData(int index, HomeBannerItem* item);
    void OnTap(const BannerData& banner);
    void ToQuestSelect(Ostravins::QuestType type, std::uint32_t chapterId);

    PART(BannerScrollView, bannerScroll);
    PART(FlipButton, leftArrow);
    PART(FlipButton, rightArrow);
    PART(PageIndexer, indexer);
    engine::Ref<SceneHome> home;
    std::shared_ptr<Tavro::UI::SpriteCollection> sprites;
    std::vector<Announce> banners;
    Ostravins::BannerAttribute attributeType{};
    bool isActive = false;
    float count = 0;  // seconds since it moved
};
