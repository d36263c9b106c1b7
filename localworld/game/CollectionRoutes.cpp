// What the player has ever owned.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Home.h"

namespace localworld {

using namespace Ostravins::WebApi::Home;

void Routes::AddCollection() {
    Add<HomeCollectionRequest, HomeCollectionResponse>("home/collection", [](Visit& visit, const auto&, auto& answer) {
        List<Container::CollectionEquipment>* const groups[] = {&answer.weapons, &answer.armors, &answer.accessories};
        for (auto* group : groups) *group = List<Container::CollectionEquipment>::Empty();
        for (const auto& piece : visit.player->equipments)
            if (const std::uint32_t group = Number("EquipList", {piece.iID}, "EquipGroup"); group >= 1 && group <= 3)
                Get(*groups[group - 1], [&](const auto& seen) { return seen.iID == piece.iID; },
                                {.colID = piece.iID, .iID = piece.iID, .syLV = piece.syLV, .eLV = piece.eLV});
    });
}

}  // namespace localworld
