#pragma once

#include "localworld/game/BattleReport.h"
#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What a battle brings to each of its players, and what the game server hears of it.
class RewardRules : public RoomRules {
public:
    explicit RewardRules(BattleRoom& room);
    void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) override;
    void OnLeave(std::int32_t member) override;
    void OnEnd(Ostravins::BattleResultType result) override;

    /// To everybody who fights there; `lastAttacker` struck the last blow.
    void GiveForEnemy(std::uint32_t master, std::uint16_t level, std::uint32_t id, std::uint32_t box,
                      std::int32_t lastAttacker);
    /// A player's battle is over. Only the first word counts.
    void Report(std::int32_t member, bool isWon);
    /// Tells a player who came back what he had gathered.
    void Recall(std::int32_t member, std::int64_t viewerID);
    void CountContinue();

private:
    using Thing = BattleReport::Thing;
    using Place = std::pair<std::uint8_t, std::uint8_t>;  // area and point
    struct Gain {
        BattleReport report;
        std::map<Place, std::vector<Thing>> pickings, boxes;  // not opened yet
        bool isReported = false;
    };
    void OpenPlaces(std::int32_t member, Gain& gain);
    void Take(std::int32_t member, std::map<Place, std::vector<Thing>> Gain::*places, Place place);
    void Discard(std::int32_t member, const Ostravins::ActorDiscardTreasureSocketType& thing);
    std::vector<Thing> Draw(std::int64_t box);

    std::map<std::int32_t, Gain> gains;  // by member
    std::map<std::int64_t, Gain> gone;   // by viewer
};

}  // namespace localworld
