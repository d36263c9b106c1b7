// The guild hall: what is asked on entering it, food and drink, news, the login bonus.

#include "gameplay_common/OstravinsSystemUtil.h"
#include "localworld/game/Members.h"
#include "localworld/game/Progress.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Home.h"

namespace localworld {

using namespace Ostravins::WebApi::Home;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::uint32_t week = 7 * secondsOfDay;
constexpr std::int64_t campaignBonus = 100;    // the bonus row of a campaign is this plus its number
constexpr std::uint32_t notCongratulated = 2;  // a bit of `nu`
enum class FirstView : std::uint32_t { Job = 1, Medal = 2 };

std::string DayColumn(std::uint32_t number) { return "ItemSetDay" + std::to_string(number); }

/// Packs that are bought once and bring something each day. They wait for whoever stays away.
void AdvancePacks(Account& player, std::uint32_t now) {
    for (auto& pack : player.lpbonuses) {
        const auto sets = SheetNumbers("LoginPackage", {pack.lpID}, "ItemSetIds");
        if (pack.received != 0 && pack.day < sets.size()) {
            pack.isID = static_cast<std::uint32_t>(sets[pack.day++]);
            pack.received = 0, pack.nu = 1;
        }
        const std::uint32_t later =
            static_cast<std::uint32_t>(sets.size()) - std::min<std::size_t>(pack.day, sets.size());
        const std::uint32_t end = (now / secondsOfDay + later + 1) * secondsOfDay;
        pack.tEnd = std::min(pack.tEnd, end + secondsOfDay);  // older players have one without an end
        if (pack.received == 0) pack.tEnd = std::max(pack.tEnd, end);
    }
    Remove(player.lpbonuses, [&](const auto& pack) { return pack.tEnd <= now; });
}

/// The first visit of a day is rewarded; the seventh ends a week.
template <class Answer>
void Welcome(Visit& visit, Answer& answer) {
    Account& player = *visit.player;
    Container::LoginData& login = player.login;
    const std::uint32_t today = visit.now / secondsOfDay, last = login.lastlogin / secondsOfDay;
    const bool isFirstOfDay = login.logins == 0 || today > last;
    if (isFirstOfDay) {
        AdvancePacks(player, visit.now);
        if (login.logins != 0 && WeekOf(login.lastlogin) != WeekOf(visit.now)) BeginWeek(player);
        login.slogins = today == last + 1 ? login.slogins + 1 : 1;
        ++login.logins;
        player.Did(Deed::Visited);
    }
    login.lastlogin = visit.now;

    const std::uint32_t number = (login.logins - 1) % 7 + 1;
    answer.bonus = {.lbID = 1, .num = number, .day = number, .next = number % 7 + 1};
    const std::uint32_t start = (today - (number - 1)) * secondsOfDay;
    answer.wbonuses = {{.lbID = 1, .tStart = start, .tEnd = start + week - 1},
                       {.lbID = 1, .tStart = start + week, .tEnd = start + 2 * week - 1}};
    if (!isFirstOfDay) return;

    const std::uint32_t set = Number("LoginBonus", {1}, DayColumn(number));
    player.GiveItemSet(set);
    answer.bonus.isID = {set};
    for (const std::int64_t row : SheetKeys("LoginBonusDays"))
        if (Number("LoginBonusDays", {row}, "Logins") == login.logins)
            player.GiveItemSet(Number("LoginBonusDays", {row}, "ItemSetId"));
    std::vector<Container::CampaignLoginBonus> campaigns;
    for (const std::int64_t row : SheetKeys("LoginBonusCampaign"))
        if (const std::uint32_t gift = Number("LoginBonus", {campaignBonus + row}, DayColumn(number));
            gift != 0 && IsRunning("LoginBonusCampaign", row, visit.now)) {
            player.Send(gift, visit.now, Number("LoginBonusCampaign", {row}, "pboxTitleMsgID"),
                        Number("LoginBonusCampaign", {row}, "pboxDiscriptionMsgID"));
            campaigns.push_back({.lcID = static_cast<std::uint32_t>(row), .day = number, .isID = gift});
        }
    if (!campaigns.empty()) answer.lcbonuses = campaigns;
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

bool IsRead(const Account& player, const Container::Announce& announce) {
    return std::ranges::find(player.readAnnounces, announce.anAid) != player.readAnnounces.end();
}

List<Container::Announce> Announces(const Visit& visit) {
    std::vector<Container::Announce> announces = visit.town.announces;
    for (auto& announce : announces) announce.nu = !IsRead(*visit.player, announce);
    return announces;
}

template <class T>
void ClearNew(const List<T>& list, const std::function<bool(const T&)>& isMeant) {
    for (T& one : list)
        if (isMeant(one)) one.nu = 0;
}

/// Looked at: it is new no longer.
void ClearNews(Account& player, std::uint32_t category, const HomeClearNewsRequest& request) {
    using enum Ostravins::OstravinsSystemUtil::NewsCategory;
    const auto isNamed = [](const List<std::uint32_t>& ids, std::uint32_t id) {
        return ids.empty() || std::ranges::find(ids, id) != ids.end();
    };
    const auto clearBonds = [&](std::uint32_t state) {
        ClearNew<Bond>(
            player.bonds, [&player, state](const auto& bond) { return StateOf(&player, bond.uID) == state; });
    };
    switch (static_cast<Ostravins::OstravinsSystemUtil::NewsCategory>(category)) {
        case Message: return ClearNew<Container::PboxBody>(player.pboxes, [](const auto&) { return true; });
        case Mission:
            return ClearNew<Container::Mission>(
                player.missions, [&](const auto& one) { return isNamed(request.msID, one.msID); });
        case DailyMission:
            return ClearNew<Container::DailyMission>(
                player.dmissions, [&](const auto& one) { return isNamed(request.dmID, one.dmID); });
        case NewFriend: return clearBonds(localworld::Friend);
        case RequestFriend: return clearBonds(Asking);
        case Job: return ClearNew<Container::Job>(player.jobs, [](const auto&) { return true; });
        case Skill:
            for (auto* skills : {&player.askills, &player.pskills})
                ClearNew<Container::Skill>(*skills, [&](const auto& one) { return one.jID == request.jID; });
            return;
        default: return;
    }
}

}  // namespace

std::vector<Container::News> CountNews(const Account& player, const Town& town) {
    using enum Ostravins::OstravinsSystemUtil::NewsCategory;
    std::vector<Container::News> news;
    const auto add = [&](Ostravins::OstravinsSystemUtil::NewsCategory category, const auto& list, auto isNew) {
        if (const auto count = std::ranges::count_if(list, isNew); count > 0)
            news.push_back({.naID = static_cast<std::uint32_t>(category), .num = static_cast<std::uint32_t>(count)});
    };
    const auto isNew = [](const auto& one) { return one.nu != 0; };
    const auto isNewAs = [&player](std::uint32_t state) {
        return [&player, state](const Bond& bond) { return bond.nu != 0 && StateOf(&player, bond.uID) == state; };
    };
    add(Message, player.pboxes, isNew);
    add(Mission, player.missions, isNew);
    add(NewFriend, player.bonds, isNewAs(localworld::Friend));
    add(RequestFriend, player.bonds, isNewAs(Asking));
    add(Job, player.jobs, isNew);
    add(Skill, player.skills, isNew);
    add(DailyMission, player.dmissions, isNew);
    add(Announce, town.announces, [&](const auto& one) { return !IsRead(player, one); });
    return news;
}

void Routes::AddHome() {
    Add<HomeCheckMenuRequest, HomeCheckMenuResponse>(
        "home/checkmenu", [](Visit&, const auto&, auto& answer) { answer.menus = Menus(); });
    Add<HomeTakeFMenuRequest, HomeTakeFMenuResponse>("home/takefmenu", [](Visit& visit, const auto& request, auto&) {
        Container::UserMain& user = visit.player->user;
        if (user.fmID != 0) return;  // one meal at a time: he hears what he has eaten
        if (Number("FoodData", {request.fmID}, "ReleaseGR") > user.gRank) throw Refusal(notPossible);
        Pay(*visit.player, Price("FoodData", {request.fmID}, "Price"), {}, {});
        user.fmID = request.fmID;
    });
    Add<HomeDrinkRequest, HomeDrinkResponse>("home/drink", [](Visit& visit, const auto& request, auto&) {
        const auto cell = [&](const char* column) { return Price("DrinkEffectMasterData", {request.leID}, column); };
        auto& effect = Get(
            visit.player->leffects, [&](const auto& one) { return one.leID == request.leID; }, {.leID = request.leID});
        // Who still has much of it would waste the next one: he keeps his ticket.
        const std::uint32_t left = effect.tEnd > visit.now ? effect.tEnd - visit.now : 0;
        if (left > 0 && left >= cell("ResetAvailableTime")) return;
        Pay(*visit.player, 0, {cell("DrinkTicketID")}, {cell("RequireTicketNum")});
        effect.tEnd = visit.now + cell("DurationTime");
    });
    Add<HomeCheckBonusRequest, HomeCheckBonusResponse>(
        "home/checkbonus", [](Visit& visit, const auto&, auto& answer) { Welcome(visit, answer); });
    Add<HomeCheckNewsRequest, HomeCheckNewsResponse>("home/checknews");
    Add<HomeClearNewsRequest, HomeClearNewsResponse>("home/clearnews", [](Visit& visit, const auto& request, auto&) {
        for (const std::uint32_t category : request.naID) ClearNews(*visit.player, category, request);
    });
    Add<HomeClearFirstViewRequest, HomeClearFirstViewResponse>(
        "home/clearfirstview", [](Visit& visit, const auto& request, auto&) {
            const auto congratulate = [&](FirstView view, auto& list) {
                if (std::ranges::find(request.fvID, static_cast<std::uint32_t>(view)) == request.fvID.end()) return;
                for (auto& one : list) one.nu &= ~notCongratulated;
            };
            congratulate(FirstView::Job, visit.player->jobs);
            congratulate(FirstView::Medal, visit.player->medals);
        });
    Add<HomeAnnounceRequest, HomeAnnounceResponse>(
        "home/announce", [](Visit& visit, const auto&, auto& answer) { answer.announces = Announces(visit); });
    Add<HomeClearAnnounceNewsRequest, HomeClearAnnounceNewsResponse>(
        "home/clearannouncenews", [](Visit& visit, const auto& request, auto& answer) {
            for (const auto& announce : visit.town.announces)
                if (std::ranges::find(request.anAid, announce.anAid) != request.anAid.end() &&
                    !IsRead(*visit.player, announce))
                    Append(visit.player->readAnnounces, announce.anAid);
            answer.announces = Announces(visit);
        });
    Add<HomeBannerRequest, HomeBannerResponse>("home/banner", [](Visit& visit, const auto&, auto& answer) {
        std::vector<Container::Banner> banners;
        for (const auto& announce : visit.town.announces)
            if (announce.baID != 0) banners.push_back({.baID = announce.baID, .tEnd = announce.tEnd});
        answer.banners = banners;
    });
    Add<HomeRoutineRequest, HomeRoutineResponce>("home/routine", [](Visit& visit, const auto&, auto& answer) {
        answer.purchaseCheck = PaidOrder(*visit.player) != nullptr;
    });
    Add<HomeCheckRequest, HomeCheckResponce>("home/check", [](Visit& visit, const auto&, auto& answer) {
        answer.timeBase = visit.now / secondsOfDay * secondsOfDay;  // when days begin
        answer.menus = Menus();
        answer.announces = Announces(visit);
        answer.clandetail = ClanOf(visit, *visit.player);
        answer.purchases = PacksOf(*visit.player);
        Welcome(visit, answer);
    });
    Add<HomeReceivelpbonusRequest, HomeReceivelpbonusResponse>(
        "home/receivelpbonus", [](Visit& visit, const auto&, auto&) {
            auto* pack = Find(
                visit.player->lpbonuses, [&](const auto& one) { return one.received == 0 && one.tEnd > visit.now; });
            if (!pack) throw Refusal(WebApiError::Supported::PackLimitOver);
            pack->received = 1, pack->nu = 0;
            visit.player->GiveItemSet(pack->isID);
        });
}

}  // namespace localworld
