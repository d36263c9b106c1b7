// The guild hall: what is asked on entering it, food and drink, news, the login bonus.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Home.h"

namespace localworld {

using namespace Ostravins::WebApi::Home;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::uint32_t day = 24 * 3600;

/// The first visit of a day is rewarded; the seventh ends a week.
Container::LoginBonus Welcome(Visit& visit) {
    Container::LoginData& login = visit.player->login;
    const std::uint32_t today = visit.now / day, last = login.lastlogin / day;
    const std::uint32_t before = (login.logins + 6) % 7 + 1;
    if (login.logins > 0 && today == last) return {.lbID = 1, .num = before, .day = before};
    login.slogins = today == last + 1 ? login.slogins + 1 : 1;
    login.lastlogin = visit.now;
    const std::uint32_t number = login.logins++ % 7 + 1;
    visit.player->GiveItemSet(Number("LoginBonus", {1}, "ItemSetDay" + std::to_string(number)));
    return {.lbID = 1, .num = number - 1, .day = number};
}

List<Container::FoodMenu> Menus() {
    std::vector<Container::FoodMenu> menus;
    for (const std::int64_t food : SheetKeys("FoodData")) {
        std::vector<std::uint32_t> effects;
        for (const std::int64_t effect : SheetNumbers("FoodData", {food}, "PassiveIDs"))
            effects.push_back(static_cast<std::uint32_t>(effect));
        const std::uint32_t price = Number("FoodData", {food}, "Price");
        menus.push_back(
            {.mNum = static_cast<std::uint32_t>(food), .effects = effects, .cost = {price}, .gcost = price});
    }
    return menus;
}

}  // namespace

void Routes::AddHome() {
    Add<HomeCheckMenuRequest, HomeCheckMenuResponse>("home/checkmenu",
                                                     [](Visit&, const auto&, auto& answer) { answer.menus = Menus(); });
    Add<HomeTakeFMenuRequest, HomeTakeFMenuResponse>("home/takefmenu", [](Visit& visit, const auto& request, auto&) {
        if (!visit.player->PayGold(Number("FoodData", {request.fmID}, "Price"))) throw Refusal(notPossible);
        visit.player->user.fmID = request.fmID;
    });
    Add<HomeDrinkRequest, HomeDrinkResponse>("home/drink", [](Visit& visit, const auto& request, auto&) {
        const std::uint32_t ticket = Number("DrinkEffectMasterData", {request.leID}, "DrinkTicketID");
        if (ticket == 0 ||
            !visit.player->TakeItem(ticket, Number("DrinkEffectMasterData", {request.leID}, "RequireTicketNum")))
            throw Refusal(notPossible);
        Get(visit.player->leffects, [&](const auto& effect) { return effect.leID == request.leID; },
            {.leID = request.leID})
            .tEnd = visit.now + Number("DrinkEffectMasterData", {request.leID}, "DurationTime");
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
}

}  // namespace localworld
