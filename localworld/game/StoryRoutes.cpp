// How far the stories were read.

#include "localworld/game/Routes.h"
#include "webapi/Player.h"

namespace localworld {

using namespace Ostravins::WebApi::Player;

void Routes::AddStories() {
    Add<PlayerSetReadRequest, PlayerSetReadResponse>("player/setread", [](Visit& visit, const auto& request, auto&) {
        const std::uint32_t event = request.stID >> 16, step = request.stID & 31;
        Get(visit.player->stories, [&](const auto& story) { return story.evID == event; }, {.evID = event}).steps |=
            1u << step;
    });
}

}  // namespace localworld
