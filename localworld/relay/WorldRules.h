#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// The open world: who drives an area, who sees whom, and the parties that players form on the way.
class WorldRules : public RoomRules {
public:
    explicit WorldRules(BattleRoom& room);
    void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) override;
    void OnLeave(std::int32_t member) override;
    /// How a player or an enemy is now.
    void Show(std::int32_t member, std::uint32_t id);
    /// Whether he is near one of these who is of his party: some only heal.
    bool StandsBy(std::int32_t member, const std::map<std::int32_t, std::int32_t>& fighters) const;

private:
    /// One who is left alone in it was told that it is over, but those who are away may come back to him.
    struct Party {
        std::vector<std::int32_t> members;  // the first one leads
        std::set<std::int64_t> away;        // viewers who left the world
    };
    void ChangeArea(std::int32_t member, std::uint8_t area);
    /// `receiver` 0: to all.
    void TellOwner(std::uint8_t area, std::int32_t before, std::int32_t owner, std::int32_t receiver = 0);
    void TellParties(std::int32_t receiver);
    void Order(std::int32_t member, const Ostravins::WorldPartyOrderSocketType& order);
    void JoinParty(std::int32_t member, std::int32_t host);
    void Enter(std::uint16_t id, const std::vector<std::int32_t>& comers);
    void LeaveParty(std::int32_t member);
    void Tell(std::uint16_t id, Ostravins::PartyUpdateFactor factor);
    std::uint16_t PartyOf(std::int32_t member) const;

    std::map<std::uint8_t, std::int32_t> owners;
    std::map<std::int32_t, Ostravins::PartyPlayStyle> styles;  // of whoever has chosen one
    std::map<std::uint16_t, Party> parties;
    std::uint16_t lastParty = 0;
};

}  // namespace localworld
