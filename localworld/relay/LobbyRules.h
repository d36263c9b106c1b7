#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What happens in a room before its battle, and who its host is.
class LobbyRules : public RoomRules {
public:
    using RoomRules::RoomRules;
    void OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data);
    void OnLeave(std::int32_t member) override;
    /// Who has gone without a word.
    void TellLost(std::int64_t viewerID);
    /// Another one leads.
    void TellHost();
    /// Those who were there go to the battle now.
    bool HasStarted() const { return !places.empty(); }
    /// A member's place in the party, from 0. Whoever comes later takes one that is free.
    std::uint8_t PlaceOf(std::int32_t member);

private:
    void StartBattle(std::int32_t sender);
    void Act(std::int32_t sender, const Relay::Parameters& data);
    void Say(Ostravins::SocketConstants::LobbyAction action, std::vector<std::int32_t> values);
    std::vector<std::int32_t> places;  // 0: free
};

}  // namespace localworld
