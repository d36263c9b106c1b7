#pragma once

#include "battle/players/PlayerAutoHealController.h"
#include "localworld/game/Combatant.h"
#include "localworld/relay/RoomRules.h"

namespace localworld {

struct PlayerFighter : Fighter {
    std::int64_t viewerID = 0;
    Combatant who;
    std::uint32_t levelsGained = 0;
    bool isLate = false;            // he didn't come with the party
    bool hasMoved = false;          // his position is known
    RoomFrame arrival{};            // he is on his way to another area until then
    PlayerAutoHealController rest;  // heals him while he stands still, as on his own device
    std::int64_t explored[4] = {};  // the cells of the world's map
};

/// What players do and suffer: how they fall, get up again, grow and give up, and how long a party has for its quest.
class PlayerRules : public RoomRules {
public:
    explicit PlayerRules(BattleRoom& room);
    void OnBegin() override;
    void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) override;
    void OnLeave(std::int32_t member) override;
    void OnLost(std::int64_t viewerID) override;
    void OnStep() override;
    PlayerFighter* Find(std::uint32_t id) override;
    void OnHurt(Fighter& fighter, std::int32_t member, std::int32_t damage) override;
    void OnFall(Fighter& fighter, std::int32_t member) override;

    PlayerFighter* Of(std::int32_t member) { return Find(BattleRoom::IdOf(member)); }
    const std::map<std::int32_t, PlayerFighter>& All() const { return players; }
    /// How often players of the party may still get up by themselves.
    std::int32_t PartyLife();
    void Learn(std::int32_t member, std::uint32_t experience);
    /// All that another client needs to see that player.
    void Describe(std::int32_t member, std::int32_t receiver);

private:
    void SetPartyLife(std::int32_t value);
    void EndLostRaid();
    void Continue(const Ostravins::ActorContinueSocketType& answer);
    void ReturnTo(std::int32_t member);
    static bool AreFromLobby(const PlayerFighter& one, const PlayerFighter& other);
    static void Revive(PlayerFighter& player, bool isPaid);
    static void Heal(PlayerFighter& player, RoomFrame until);
    void Rest(PlayerFighter& player, Ostravins::ActorGoSpecialStateSocketType& state) const;

    std::map<std::int32_t, PlayerFighter> players;  // by member
    std::map<std::int64_t, PlayerFighter> gone;     // by viewer, until they come back
    std::int32_t partyLife = -1;                    // not read yet
    bool isContinueAsked = false;
    std::int32_t timeLimit = 0;  // seconds; 0: none
};

}  // namespace localworld
