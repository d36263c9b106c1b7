// What the player has ever owned or beaten.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Home.h"

namespace localworld {

using namespace Ostravins::WebApi::Home;

namespace {

enum class Kind : std::uint32_t { Weapon = 1, Armor = 2, Accessory = 3, Material = 4, Consumption = 5, Enemy = 20 };

/// The book's pages on what is in the list.
template <class T>
List<T> Register(const char* sheet, const List<T>& seen, std::uint32_t T::*id) {
    std::vector<T> pages;
    for (const std::int64_t page : SheetKeys(sheet)) {
        auto targets = SheetNumbers(sheet, {page}, "CollectionTargetId");  // enemies may share a page
        if (targets.empty()) targets = {SheetNumber(sheet, {page}, "CollectionTargetId")};
        for (const std::int64_t target : targets)
            if (const T* found = Find(seen, [&](const T& one) { return one.*id == target; })) {
                pages.push_back(*found);
                pages.back().colID = static_cast<std::uint32_t>(page);
                break;
            }
    }
    return pages;
}

}  // namespace

void Routes::AddCollection() {
    Add<HomeCollectionRequest, HomeCollectionResponse>(
        "home/collection", [](Visit& visit, const auto& request, auto& answer) {
            const Account& player = *visit.player;
            const auto isAsked = [&](Kind kind) {
                return request.rID.empty() ||
                       std::ranges::find(request.rID, static_cast<std::uint32_t>(kind)) != request.rID.end();
            };
            const auto equipments = [&](const char* sheet) {
                return Register(sheet, player.seenEquipments, &Container::CollectionEquipment::iID);
            };
            const auto items = [&](const char* sheet) {
                return Register(sheet, player.seenItems, &Container::CollectionItem::iID);
            };
            if (isAsked(Kind::Weapon)) answer.weapons = equipments("CollectionWeaponList");
            if (isAsked(Kind::Armor)) answer.armors = equipments("CollectionArmorList");
            if (isAsked(Kind::Accessory)) answer.accessories = equipments("CollectionAccessoryList");
            if (isAsked(Kind::Material)) answer.materials = items("CollectionMaterialList");
            if (isAsked(Kind::Consumption)) answer.items = items("CollectionConsumptionList");
            if (isAsked(Kind::Enemy))
                answer.enemies = Register("CollectionEnemyList", player.seenEnemies, &Container::CollectionEnemy::enID);
        });
}

}  // namespace localworld
