#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// Which enemies stand where, and what becomes of them.
class EnemyRules : public RoomRules {
public:
    using RoomRules::RoomRules;
    void OnBegin() override;
    void OnReady(std::int32_t member) override;
    Fighter* Find(std::uint32_t id) override;
    void OnFall(Fighter& fighter, std::int32_t member) override;

private:
    struct Enemy : Fighter {
        Ostravins::SpawnEnemyElementSocketType spawn;
    };
    std::map<std::uint32_t, Enemy> enemies;
};

}  // namespace localworld
