#pragma once

#include <cstdint>
#include <vector>

#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"

/// What a battle has earned: the figures of the game server's answer, and the drops by kind.
class BattleResultReward {
public:
    struct Drops {
        std::uint32_t id = 0, num = 0;
        std::int64_t aId = 0;  // the game server's number of an equipment or a rune
    };
    using DropList = std::vector<Drops>;
    template <class T>
    using List = engine::List<T>;

    std::int32_t DropGold = 0, RewardGold = 0, Gem = 0;
    std::uint32_t SkillPoint = 0, JobExp = 0, JobLevel = 0;
    List<Ostravins::WebApi::Container::ResultRewardItem> GatheringItems{engine::Absent},
        FirstClearItems{engine::Absent};
    List<Ostravins::WebApi::Container::ResultRewardBonusNum> BonusItems{engine::Absent};
    List<Ostravins::WebApi::Container::Matching> matchings{engine::Absent};
    Ostravins::WebApi::Container::MatchingPoint matchingPoint, beforeMPoint;
    DropList Weapons, Armors, Accessorys, Items, Runes, Recipe;

    /// Forgets the drops; figures and answers stay.
    void Init();
    void AddReward(std::uint32_t cID, std::uint32_t iID, std::uint32_t num, std::int64_t aID);
};
