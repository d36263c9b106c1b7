// How far the stories were read.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Player.h"

namespace localworld {

using namespace Ostravins::WebApi::Player;

bool HasRead(const Account& player, std::uint32_t step) {
    const auto is = [&](const auto& one) { return one.evID == step >> 16; };
    const auto story = std::ranges::find_if(player.stories, is);
    return story != player.stories.end() && (story->steps >> (step & 31) & 1) != 0;
}

namespace {

/// Next the player learns to change what he wears, whatever his job is and whatever he drew. A second piece of the same
/// would look like a mistake.
void GiveSpareEquipment(Account& player) {
    for (const std::int64_t piece : SheetNumbers("JobInitialDefineList", {player.user.jID}, "EquipmentsAtTutorial"))
        if (std::ranges::find(player.equipments, piece, &Container::Equipment::iID) == player.equipments.end())
            player.Give(Number("EquipList", {piece}, "EquipGroup"), static_cast<std::uint32_t>(piece), 1);
}

}  // namespace

void Routes::AddStories() {
    Add<PlayerSetReadRequest, PlayerSetReadResponse>("player/setread", [](Visit& visit, const auto& request, auto&) {
        const std::uint32_t event = request.stID >> 16, step = 1u << (request.stID & 31);
        auto& story = Get(visit.player->stories, [&](const auto& one) { return one.evID == event; }, {.evID = event});
        // Some steps bring what the next one needs, once.
        if (!(story.steps & step)) {
            visit.player->GiveItemSet(Number("../game/storygifts", {request.stID}, "ItemSetId"));
            if (request.stID == firstDraw) GiveSpareEquipment(*visit.player);
        }
        story.steps |= step;
    });
}

}  // namespace localworld
