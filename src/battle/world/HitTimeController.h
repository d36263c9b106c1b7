#pragma once

#include <array>
#include <cstdint>

#include "gameplay_common/BattleTime.h"

/// How often and how densely one attack may hit one actor. An attack is known by the hit id that it holds while it
/// lasts.
class HitTimeController {
public:
    static constexpr std::size_t HitTimeMax = 6;

    void Clear() { hitTimes = {}; }
    /// Books a hit. With too many attacks at once, further ones have no limits.
    void Hit(std::int32_t hitId, RoomFrame hitTime, std::int32_t interval, std::int32_t hitMax);
    bool CanHit(std::int32_t hitId, RoomFrame hitTime) const;
    void HitFinish(std::int32_t hitId);

private:
    struct HitTime {
        std::int32_t HitId = -1;  // -1: free
        RoomFrame PrevHitTime{-1};
        std::int32_t Interval = -1, HitMax = 0, HitNum = 0;
    };
    std::array<HitTime, HitTimeMax> hitTimes;
};
