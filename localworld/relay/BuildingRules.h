#pragma once

#include "localworld/relay/RoomRules.h"
#include "realtime/SpawnMessages.h"

namespace localworld {

/// What fighters put into the battle for a while: bullets, buildings and summoned monsters.
class BuildingRules : public RoomRules {
public:
    explicit BuildingRules(BattleRoom& room);
    void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) override;
    void OnStep() override;
    Fighter* Find(std::uint32_t id) override;
    void OnFall(Fighter& fighter, std::int32_t member) override;
    /// Whose bullet it is; none for whatever is no bullet.
    Fighter* OwnerOf(std::uint32_t id);

private:
    struct Thing : Fighter {
        std::uint32_t owner = 0;
        RoomFrame end{};
        Ostravins::SyncBuildingElementSocketType building;  // how a player has put it up; empty for all else
        Ostravins::SpawnActorElementSocketType monster;     // the same for a summoned monster
    };
    /// With the numbers of its row and of whoever put it there.
    Thing& Add(std::uint32_t id, std::uint32_t master, std::uint32_t level, const Fighter* owner);
    void Put(const Ostravins::SpawnActorElementSocketType& spawn);
    void Build(std::int32_t member, const Ostravins::ActorUseSkillElementSocketType& use);
    void Remove(std::uint32_t id);
    std::map<std::uint32_t, Thing> things;        // by id with type
    std::map<std::uint32_t, Thing> spent;         // shots that are gone, but whose last hits may be on their way
    std::map<std::int32_t, RoomFrame> newcomers;  // since when they are ready
};

}  // namespace localworld
