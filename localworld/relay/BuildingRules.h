#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What fighters put into the battle for a while: bullets, buildings and summoned monsters.
class BuildingRules : public RoomRules {
public:
    explicit BuildingRules(BattleRoom& room);
    void OnStep() override;
    Fighter* Find(std::uint32_t id) override;
    void OnFall(Fighter& fighter, std::int32_t member) override;
    /// Whose bullet it is; none for whatever is no bullet.
    Fighter* OwnerOf(std::uint32_t id);

private:
    struct Thing : Fighter {
        std::uint32_t owner = 0;
        RoomFrame end{};
    };
    void Put(const Ostravins::SpawnActorElementSocketType& spawn);
    void Remove(std::uint32_t id);
    std::map<std::uint32_t, Thing> things;  // by id with type
};

}  // namespace localworld
