// Gachas.

#include "localworld/game/GachaOdds.h"
#include "localworld/game/Progress.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Gacha.h"

namespace localworld {

using namespace Ostravins::WebApi::Gacha;
using Ostravins::WebApi::WebApiError;

namespace {

enum Payment : std::uint32_t { Ticket = 1, Crystals = 2 };

bool IsOpen(const Visit& visit, const std::vector<std::int64_t>& row) {
    const auto cell = [&](const char* column) { return Number("GachaNormalSetting", row, column); };
    const std::uint32_t event = cell("RequireEventID"), end = cell("EventEndDateTime"), job = cell("RequireJobID");
    return cell("EventStartDateTime") <= visit.now && (end == 0 || visit.now < end) &&
           (event == 0 || HasRead(*visit.player, event)) && (job == 0 || job == visit.player->user.jID);
}

template <class Answer>
void ShowMenu(Visit& visit, Answer& answer) {
    std::vector<std::int64_t> menus;
    for (const auto& row : SheetKeyPairs("GachaNormalSetting"))
        if (IsOpen(visit, row)) menus.push_back(row[0] << 16 | row[1]);
    answer.menu.gmID = menus;
}

/// One piece. Whoever has never drawn gets one that his job can hold, where there is any.
std::vector<std::int64_t> Draw(const Visit& visit, std::vector<std::vector<std::int64_t>> odds) {
    const std::uint32_t held = Number("JobList", {visit.player->user.jID}, "EquipmentType");
    const auto isUseless = [held](const auto& row) {
        const std::uint32_t type = Number("EquipList", {Number("RewardData", row, "ValueID")}, "EquipType");
        return type == 0 || !(held >> (type - 1) & 1);
    };
    if (!HasRead(*visit.player, firstDraw) && !std::ranges::all_of(odds, isUseless)) std::erase_if(odds, isUseless);
    const auto weight = [](const auto& row) { return Number("RewardData", row, "EmissionRate"); };
    std::uint32_t sum = 0;
    for (const auto& row : odds) sum += weight(row);
    if (sum == 0) throw Refusal(notPossible);
    std::uint32_t draw = visit.town.random() % sum;
    for (const auto& row : odds) {
        if (draw < weight(row)) return row;
        draw -= weight(row);
    }
    throw Refusal(notPossible);
}

}  // namespace

void Routes::AddGacha() {
    Add<GachaCheckRequest, GachaCheckResponse>(
        "gacha/check", [](Visit& visit, const auto&, auto& answer) { ShowMenu(visit, answer); });
    Add<GachaCheckMenuRequest, GachaCheckMenuResponse>(
        "gacha/checkmenu", [](Visit& visit, const auto&, auto& answer) { ShowMenu(visit, answer); });
    Add<GachaExecuteRequest, GachaExecuteResponse>(
        "gacha/execute", [](Visit& visit, const auto& request, auto& answer) {
            Account& player = *visit.player;
            const std::vector<std::int64_t> row{request.gmID >> 16, request.gmID & 15};
            if (!HasRow("GachaNormalSetting", row) || !IsOpen(visit, row))
                throw Refusal(WebApiError::Supported::ShopOutTerm);
            const auto cell = [&](const char* column) { return Number("GachaNormalSetting", row, column); };
            const std::uint32_t tickets = cell("RequireTicketNum"), crystals = cell("RequireCrystal");
            if (request.pType == Ticket && tickets > 0) Pay(player, 0, {cell("RequireTicketID")}, {tickets});
            else if (request.pType == Crystals && crystals > 0) PayGems(player, crystals);
            else throw Refusal(notPossible);

            const auto views = SheetNumbers("GachaNormalSetting", row, "PageViewID");
            const auto odds = OddsOf(views.empty() ? 0 : views[0]);
            const std::uint32_t count = std::max(cell("ExecuteCount"), 1u);
            std::uint32_t orbs = 0;
            std::vector<std::uint32_t> drawn, isNew;
            for (std::uint32_t i = 0; i < count; ++i) {
                const auto reward = Draw(visit, odds);
                const std::uint32_t iID = Number("RewardData", reward, "ValueID");
                const auto isKnown = [&](const auto& one) { return one.iID == iID; };
                isNew.push_back(!Find(player.seenEquipments, isKnown) && !std::ranges::count(drawn, iID));
                drawn.push_back(iID);
                player.Give(Number("RewardData", reward, "CategoryID"), iID, 1);
                orbs += Number("EquipList", {iID}, "GainOrbs");
            }
            player.user.sOrb += orbs;
            player.Did(Deed::Drawn, 0, count);
            answer.gachaResult = {.iID = drawn, .nu = isNew, .sOrb = orbs};
        });
}

}  // namespace localworld
