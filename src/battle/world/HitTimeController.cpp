#include "battle/world/HitTimeController.h"

#include <algorithm>

void HitTimeController::Hit(std::int32_t hitId, RoomFrame hitTime, std::int32_t interval, std::int32_t hitMax) {
    // Its own place first: a free one before that would begin its count anew, and stay taken when the attack ends.
    auto slot = std::ranges::find(hitTimes, hitId, &HitTime::HitId);
    if (slot == hitTimes.end()) slot = std::ranges::find(hitTimes, -1, &HitTime::HitId);
    if (slot == hitTimes.end()) return;
    if (slot->HitId == -1) *slot = {hitId, hitTime, interval, hitMax, 0};
    slot->PrevHitTime = hitTime;
    ++slot->HitNum;
}

bool HitTimeController::CanHit(std::int32_t hitId, RoomFrame hitTime) const {
    return std::ranges::none_of(hitTimes, [&](const HitTime& time) {
        return time.HitId == hitId && (time.HitNum >= time.HitMax || time.PrevHitTime + time.Interval > hitTime);
    });
}

void HitTimeController::HitFinish(std::int32_t hitId) {
    if (const auto slot = std::ranges::find(hitTimes, hitId, &HitTime::HitId); slot != hitTimes.end()) *slot = {};
}
