#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What players do and suffer: their HP, buffs and ailments, and how they get up again.
class PlayerRules : public RoomRules {
public:
    explicit PlayerRules(BattleRoom& room);
    void OnReady(std::int32_t member) override;
    void OnLeave(std::int32_t member) override { fighters.erase(BattleRoom::IdOf(member)); }
    Fighter* Find(std::uint32_t id) override;

private:
    void Restore(std::int32_t member);
    std::map<std::uint32_t, Fighter> fighters;
};

}  // namespace localworld
