#pragma once

#include "gameplay_common/IconCategory.h"
#include "localworld/game/BattleReport.h"
#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What a battle brings to each of its players, and what the game server hears of it.
class RewardRules : public RoomRules {
public:
    explicit RewardRules(BattleRoom& room);
    void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) override;
    void OnAway(std::int32_t member) override;
    void OnLeave(std::int32_t member) override;
    void OnEnd(Ostravins::BattleResultType result) override;
    void OnStep() override;

    /// To everybody who fights there, in the open world to those who hurt it and to their parties; `lastAttacker`
    /// struck the last blow.
    void GiveForEnemy(std::uint32_t master, std::uint16_t level, std::uint32_t id, std::uint32_t box,
                      std::int32_t lastAttacker, const std::map<std::int32_t, std::int32_t>& dealt);
    /// A player's battle is over. Only the first word counts.
    void Report(std::int32_t member, bool isWon);
    /// Tells a player who came back what he had gathered.
    void Recall(std::int32_t member, std::int64_t viewerID);
    /// The same for his bag and for the boxes that he opened.
    void Recall(std::int64_t viewerID, std::uint32_t magicKeys, Ostravins::RecoverPlayerSocketType& state) const;
    void CountContinue();

private:
    using Thing = BattleReport::Thing;
    using Place = std::pair<std::uint8_t, std::uint8_t>;  // area and point
    struct Hoard {
        std::vector<Thing> things;
        bool isLocked = false;
    };
    struct Gain {
        BattleReport report;
        std::map<Place, Hoard> pickings, boxes;  // not opened yet
        std::vector<std::uint8_t> openedPoints = {};
        bool isReady = false, isReported = false;
    };
    bool IsHimself(std::int64_t viewerID) const;
    void ReportSoFar(std::int32_t member, const Gain& gain) const;
    BattleReport Sum(std::int32_t member, const Gain& gain, bool isWon) const;
    void OpenPlaces(std::int32_t member, Gain& gain);
    void ShowPickings(std::int32_t member, const Gain& gain);
    void Take(std::int32_t member, std::map<Place, Hoard> Gain::*places, Place place);
    void OpenOfWorld(std::int32_t member, Gain& gain, std::size_t point);
    bool UseItem(std::int32_t member, std::uint32_t battleItem);
    void UseKey(std::int32_t member, Gain& gain);
    /// False if he has none left.
    static bool CountUse(Gain& gain, Ostravins::RewardCategory category, std::uint32_t item, std::uint32_t owned);
    /// For the small goals of the day, which count in the open world.
    void CountForMissions(std::int32_t member, Gain& gain, bool isEnemy, std::uint32_t id, std::uint32_t count);
    void Discard(std::int32_t member, const Ostravins::ActorDiscardTreasureSocketType& thing);
    std::vector<Thing> Draw(std::int64_t box);
    void TellOfFriends(std::int32_t member);
    void TellAll(std::int32_t member, const std::vector<Thing>& things, std::uint32_t gold);

    std::map<std::int32_t, Gain> gains;  // by member
    std::map<std::int64_t, Gain> gone;   // by viewer
    RoomFrame nextWord{};
};

}  // namespace localworld
