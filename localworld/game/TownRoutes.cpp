// The guild hall, the present box and the shops.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Gacha.h"
#include "webapi/Home.h"
#include "webapi/Payment.h"
#include "webapi/Pbox.h"
#include "webapi/Purchase.h"
#include "webapi/Shop.h"

namespace localworld {

using namespace Ostravins::WebApi::Home;
using namespace Ostravins::WebApi::Pbox;
using namespace Ostravins::WebApi::Shop;
using namespace Ostravins::WebApi::Gacha;
using namespace Ostravins::WebApi::Purchase;
using namespace Ostravins::WebApi::Payment;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::uint32_t day = 24 * 3600, received = 3;

std::uint32_t Number(const std::string& sheet, std::int64_t key, const std::string& column) {
    return static_cast<std::uint32_t>(SheetNumber(sheet, {key}, column));
}

/// The first visit of a day is rewarded; the seventh ends a week.
Container::LoginBonus Welcome(Visit& visit) {
    Container::LoginData& login = visit.player->login;
    const std::uint32_t today = visit.now / day, last = login.lastlogin / day;
    const std::uint32_t before = (login.logins + 6) % 7 + 1;
    if (login.logins > 0 && today == last) return {.lbID = 1, .num = before, .day = before};
    login.slogins = today == last + 1 ? login.slogins + 1 : 1;
    login.lastlogin = visit.now;
    const std::uint32_t number = login.logins++ % 7 + 1;
    visit.player->GiveItemSet(Number("LoginBonus", 1, "ItemSetDay" + std::to_string(number)));
    return {.lbID = 1, .num = number - 1, .day = number};
}

List<Container::FoodMenu> Menus() {
    std::vector<Container::FoodMenu> menus;
    for (const std::int64_t food : SheetKeys("FoodData")) {
        std::vector<std::uint32_t> effects;
        for (const std::int64_t effect : SheetNumbers("FoodData", {food}, "PassiveIDs"))
            effects.push_back(static_cast<std::uint32_t>(effect));
        const std::uint32_t price = Number("FoodData", food, "Price");
        menus.push_back(
            {.mNum = static_cast<std::uint32_t>(food), .effects = effects, .cost = {price}, .gcost = price});
    }
    return menus;
}

template <class T, class Is>
void Reward(Visit& visit, const List<T>& list, std::uint32_t T::*state, const char* sheet, std::uint32_t id, Is is) {
    T* entry = Find(list, is);
    if (!entry || entry->*state != 1) throw Refusal(notPossible);
    entry->*state = received;
    visit.player->GiveItemSet(Number(sheet, id, "ItemSetId"));
}

}  // namespace

void Routes::AddTown() {
    Add<HomeCheckMenuRequest, HomeCheckMenuResponse>("home/checkmenu",
                                                     [](Visit&, const auto&, auto& answer) { answer.menus = Menus(); });
    Add<HomeTakeFMenuRequest, HomeTakeFMenuResponse>("home/takefmenu", [](Visit& visit, const auto& request, auto&) {
        if (!visit.player->PayGold(Number("FoodData", request.fmID, "Price"))) throw Refusal(notPossible);
        visit.player->user.fmID = request.fmID;
    });
    Add<HomeDrinkRequest, HomeDrinkResponse>("home/drink", [](Visit& visit, const auto& request, auto&) {
        const std::uint32_t ticket = Number("DrinkEffectMasterData", request.leID, "DrinkTicketID");
        if (ticket == 0 ||
            !visit.player->TakeItem(ticket, Number("DrinkEffectMasterData", request.leID, "RequireTicketNum")))
            throw Refusal(notPossible);
        Get(visit.player->leffects, [&](const auto& effect) { return effect.leID == request.leID; },
            {.leID = request.leID})
            .tEnd = visit.now + Number("DrinkEffectMasterData", request.leID, "DurationTime");
    });
    Add<HomeCollectionRequest, HomeCollectionResponse>("home/collection", [](Visit& visit, const auto&, auto& answer) {
        List<Container::CollectionEquipment>* const groups[] = {&answer.weapons, &answer.armors, &answer.accessories};
        for (auto* group : groups) *group = List<Container::CollectionEquipment>::Empty();
        for (const auto& piece : visit.player->equipments)
            if (const std::uint32_t group = Number("EquipList", piece.iID, "EquipGroup"); group >= 1 && group <= 3)
                Get(*groups[group - 1], [&](const auto& seen) { return seen.iID == piece.iID; },
                                {.colID = piece.iID, .iID = piece.iID, .syLV = piece.syLV, .eLV = piece.eLV});
    });
    Add<HomeCheckBonusRequest, HomeCheckBonusResponse>(
        "home/checkbonus", [](Visit& visit, const auto&, auto& answer) { answer.bonus = Welcome(visit); });
    Add<HomeCheckNewsRequest, HomeCheckNewsResponse>("home/checknews");
    Add<HomeClearNewsRequest, HomeClearNewsResponse>("home/clearnews", [](Visit& visit, const auto& request, auto&) {
        for (const std::uint32_t id : request.naID)
            Remove(visit.player->news, [&](const auto& news) { return news.naID == id; });
        for (auto& mission : visit.player->missions)
            if (std::ranges::find(request.msID, mission.msID) != request.msID.end()) mission.nu = 0;
        for (auto& job : visit.player->jobs)
            if (job.jID == request.jID) job.nu = 0;
    });
    Add<HomeClearFirstViewRequest, HomeClearFirstViewResponse>("home/clearfirstview");
    Add<HomeCheckMissionRequest, HomeCheckMissionResponse>("home/checkmission");
    Add<HomeMissionRewardRequest, HomeMissionRewardResponse>(
        "home/missionreward", [](Visit& visit, const auto& request, auto&) {
            Reward(visit, visit.player->missions, &Container::Mission::msState, "MissionList", request.msID,
                   [&](const auto& mission) { return mission.msID == request.msID; });
        });
    Add<HomeCheckMedalRequest, HomeCheckMedalResponse>("home/checkmedal");
    Add<HomeMedalRewardRequest, HomeMedalRewardResponse>(
        "home/medalreward", [](Visit& visit, const auto& request, auto&) {
            Reward(visit, visit.player->medals, &Container::Medal::mdState, "MedalList", request.mdID,
                   [&](const auto& medal) { return medal.mdID == request.mdID; });
        });
    Add<HomeAchievementRequest, HomeAchievementResponse>("home/achievement");
    Add<HomeAnnounceRequest, HomeAnnounceResponse>(
        "home/announce",
        [](Visit& visit, const auto&, auto& answer) { answer.announces = visit.town.announces; });
    Add<HomeClearAnnounceNewsRequest, HomeClearAnnounceNewsResponse>("home/clearannouncenews");
    Add<HomeBannerRequest, HomeBannerResponse>("home/banner");
    Add<HomeRoutineRequest, HomeRoutineResponce>("home/routine", [](Visit& visit, const auto&, auto& answer) {
        answer.purchaseCheck = visit.town.orders.contains(visit.player->viewerID);
    });
    Add<HomeCheckRequest, HomeCheckResponce>("home/check", [](Visit& visit, const auto&, auto& answer) {
        answer.timeBase = visit.now;
        answer.menus = Menus();
        answer.bonus = Welcome(visit);
    });
    Add<HomeReceivelpbonusRequest, HomeReceivelpbonusResponse>("home/receivelpbonus", [](Visit&, const auto&, auto&) {
        throw Refusal(WebApiError::Supported::PackLimitOver);  // no packs are sold yet that give something each day
    });

    Add<PboxListRequest, PboxListResponse>("pbox/list");
    Add<PboxReadRequest, PboxReadResponse>("pbox/read", [](Visit& visit, const auto& request, auto&) {
        for (auto& present : visit.player->pboxes)
            if (std::ranges::find(request.pAid, present.pAid) != request.pAid.end()) present.nu = 0;
    });
    Add<PboxProtectRequest, PboxProtectResponse>("pbox/protect", [](Visit& visit, const auto& request, auto&) {
        for (auto& present : visit.player->pboxes)
            if (std::ranges::find(request.pAid, present.pAid) != request.pAid.end())
                present.pState = request.unset ? 0 : 1;
    });
    Add<PboxReceiveRequest, PboxReceiveResponse>("pbox/receive", [](Visit& visit, const auto& request, auto& answer) {
        std::vector<Container::ResultReceivePbox> taken;
        Remove(visit.player->pboxes, [&](const Container::PboxBody& present) {
            if (!request.pAid.empty() && std::ranges::find(request.pAid, present.pAid) == request.pAid.end())
                return false;  // none named: all
            visit.player->Give(present.cID, present.iID, present.num);
            taken.push_back({.cID = present.cID, .iID = present.iID, .num = present.num});
            return true;
        });
        answer.resultR = taken;
    });
    Add<PboxDeleteRequest, PboxDeleteResponse>("pbox/delete", [](Visit& visit, const auto& request, auto& answer) {
        Remove(visit.player->pboxes, [&](const auto& present) {
            return std::ranges::find(request.pAid, present.pAid) != request.pAid.end();
        });
        answer.deletedpboxes = request.pAid;
    });

    Add<ShopExgoldRequest, ShopExgoldResponse>("shop/exgold", [](Visit& visit, const auto& request, auto&) {
        const std::uint32_t gold =
            Number("GoldExchange", request.exglID, "GoldBase") + Number("GoldExchange", request.exglID, "GoldExtra");
        if (gold == 0 || !visit.player->PayGems(Number("GoldExchange", request.exglID, "SalePrice")))
            throw Refusal(notPossible);
        visit.player->golds.goldF += gold;
    });
    static const std::string sheets[] = {"", "ShopMenuListPayInGold", "ShopMenuListPayInOrb", "ShopMenuListPayInGem"};
    const auto showMenu = [](std::uint32_t type, auto& answer) {
        List<Container::ShopMenu> menu = List<Container::ShopMenu>::Empty();
        if (type >= std::size(sheets)) throw Refusal(WebApiError::Supported::ShopOutTerm);
        for (const std::int64_t id : SheetKeys(sheets[type])) Append(menu, {.shID = static_cast<std::uint16_t>(id)});
        (type == 1 ? answer.menuSG : type == 2 ? answer.menuSO : answer.menuSC) = menu;
    };
    Add<ShopCheckMenuRequest, ShopCheckMenuResponse>(
        "shop/checkmenu", [showMenu](Visit& visit, const auto& request, auto& answer) {
            showMenu(request.shType, answer);
            answer.shopResult.tEnd = (visit.now / day + 1) * day;
        });
    Add<ShopResetMenuRequest, ShopResetMenuResponse>("shop/resetmenu", [](Visit& visit, const auto&, auto& answer) {
        answer.shopResult.tEnd = (visit.now / day + 1) * day;
    });
    Add<ShopBuyMenuRequest, ShopBuyMenuResponse>(
        "shop/buymenu", [showMenu](Visit& visit, const auto& request, auto& answer) {
            showMenu(request.shType, answer);
            const std::uint32_t price = Number(sheets[request.shType], request.shID, "SalePrice"),
                                set = Number(sheets[request.shType], request.shID, "ItemSetId");
            Account& player = *visit.player;
            const bool isOrbs = request.shType == 2, hasOrbs = player.user.sOrb >= price;
            if (set == 0 || !(isOrbs ? hasOrbs : request.shType == 1 ? player.PayGold(price) : player.PayGems(price)))
                throw Refusal(notPossible);
            if (isOrbs) player.user.sOrb -= price;
            player.GiveItemSet(set);
        });

    Add<GachaCheckRequest, GachaCheckResponse>("gacha/check");
    Add<GachaCheckMenuRequest, GachaCheckMenuResponse>("gacha/checkmenu");
    Add<GachaExecuteRequest, GachaExecuteResponse>(
        "gacha/execute", [](Visit&, const auto&, auto&) { throw Refusal(WebApiError::Supported::ShopOutTerm); });

    Add<PurchaseStartRequest, PurchaseStartResponse>(
        "purchase/start", [](Visit& visit, const auto& request, auto& answer) {
            visit.town.orders[visit.player->viewerID] = request.piID;
            answer.shop_order_id = RandomText(12);
        });
    Add<PurchaseCheckRequest, PurchaseCheckResponse>("purchase/check", [](Visit& visit, const auto&, auto& answer) {
        answer.result = visit.town.orders.contains(visit.player->viewerID);
    });
    Add<PurchaseCancelRequest, PurchaseCancelResponse>("purchase/cancel", [](Visit& visit, const auto&, auto&) {
        visit.town.orders.erase(visit.player->viewerID);
    });
    Add<PurchaseFixRequest, PurchaseFixResponse>("purchase/fix", [](Visit& visit, const auto&, auto&) {
        const auto order = visit.town.orders.find(visit.player->viewerID);
        if (order == visit.town.orders.end()) throw Refusal(notPossible);
        visit.player->gems.gemP += Number("PaymentItem", order->second, "GemP");
        visit.player->gems.gemF += Number("PaymentItem", order->second, "GemF");
        visit.town.orders.erase(order);
    });
    // The stores' own receipts: nobody here can tell whether they are real.
    Add<PaymentAddGempForIosRequest, PaymentAddGempForIosResponse>(
        "payment/addgempforios", [](Visit&, const auto&, auto&) { throw Refusal(notPossible); });
    Add<PaymentAddGempForAndroidRequest, PaymentAddGempForAndroidResponse>(
        "payment/addgempforandroid", [](Visit&, const auto&, auto&) { throw Refusal(notPossible); });
}

}  // namespace localworld
