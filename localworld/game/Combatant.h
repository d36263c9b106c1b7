#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"
#include "webapi/SocialRecords.h"

namespace localworld {

/// What the room of a battle must know of a player to reckon with him as the clients do.
struct Combatant {
    Ostravins::WebApi::Container::UserData user;
    engine::List<Ostravins::WebApi::Container::Equipment> subEquips{engine::Absent};
    std::uint32_t experience = 0;  // in the present job
    std::uint32_t magicKeys = 0;
    engine::List<Ostravins::WebApi::Container::PortableItem> portables{engine::Absent};
    engine::List<Ostravins::WebApi::Container::DailyMission> missions{engine::Absent};  // of today
    std::vector<std::int64_t> maps = {};                 // what he has explored of the world that he is in
    std::map<std::int64_t, std::uint32_t> friends = {};  // his points with each, by viewer
    bool isLearning = false;                             // in his first lessons, from which nothing should distract him
};

}  // namespace localworld
