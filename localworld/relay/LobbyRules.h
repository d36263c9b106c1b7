#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What happens in a room before its battle, and who its host is.
class LobbyRules : public RoomRules {
public:
    using RoomRules::RoomRules;
    void OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data);
    void OnLeave(std::int32_t member) override;

private:
    void StartBattle(std::int32_t sender);
    void Act(std::int32_t sender, const Relay::Parameters& data);
};

}  // namespace localworld
