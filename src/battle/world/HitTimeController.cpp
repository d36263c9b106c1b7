#include "battle/world/HitTimeController.h"

#include <algorithm>

void HitTimeController::Hit(std::int32_t hitId, RoomFrame hitTime, std::int32_t interval, std::int32_t hitMax) {
    const auto slot =
        std::ranges::find_if(hitTimes, [&](const HitTime& time) { return time.HitId == hitId || time.HitId == -1; });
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
