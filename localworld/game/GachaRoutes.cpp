// Gachas.

#include "localworld/game/Progress.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Gacha.h"

namespace localworld {

using namespace Ostravins::WebApi::Gacha;
using Ostravins::WebApi::WebApiError;

namespace {

constexpr std::int64_t oddsOfGachas = 500;  // the reward box of a gacha is this plus its number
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
    for (const auto& row : SheetRows("GachaNormalSetting"))
        if (IsOpen(visit, row)) menus.push_back(row[0] << 16 | row[1]);
    answer.menu.gmID = menus;
}

/// One piece, by the odds of its gacha. Whoever has never drawn gets one that his job can hold.
const std::vector<std::int64_t>& Draw(const Visit& visit, std::int64_t gacha,
                                      const std::vector<std::vector<std::int64_t>>& rewards) {
    std::uint32_t sum = 0;
    const std::uint32_t held = Number("JobList", {visit.player->user.jID}, "EquipmentType");
    const bool isFirst = !HasRead(*visit.player, firstDraw);
    const auto weight = [](const auto& row) { return Number("RewardData", row, "EmissionRate"); };
    const auto isMeant = [&](const auto& row) {
        if (row[0] != oddsOfGachas + gacha) return false;
        const std::uint32_t type = Number("EquipList", {Number("RewardData", row, "ValueID")}, "EquipType");
        return !isFirst || (type != 0 && (held >> (type - 1) & 1) != 0);
    };
    for (const auto& row : rewards)
        if (isMeant(row)) sum += weight(row);
    if (sum == 0) throw Refusal(notPossible);
    std::uint32_t draw = visit.town.random() % sum;
    for (const auto& row : rewards) {
        if (!isMeant(row)) continue;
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

            const auto rewards = SheetRows("RewardData");
            const std::uint32_t count = std::max(cell("ExecuteCount"), 1u);
            std::uint32_t orbs = 0;
            std::vector<std::uint32_t> drawn, isNew;
            for (std::uint32_t i = 0; i < count; ++i) {
                const auto& reward = Draw(visit, row[0], rewards);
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
