#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// The open world: who drives an area, and who sees whom.
class WorldRules : public RoomRules {
public:
    explicit WorldRules(BattleRoom& room);
    void OnLeave(std::int32_t member) override;

private:
    void ChangeArea(std::int32_t member, std::uint8_t area);
    std::map<std::uint8_t, std::int32_t> owners;
    std::map<std::int32_t, std::uint8_t> areas;  // where each member is
};

}  // namespace localworld
