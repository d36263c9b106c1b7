#include "battle/enemies/EnemyDetector.h"

#include <algorithm>

#include "battle/enemies/Enemy.h"

namespace {

auto Is(Ostravins::ActorType type, std::int32_t id) {
    return [=](const EnemyDetector::DetectParam& known) { return known.ActorType == type && known.ActorId == id; };
}

}  // namespace

void EnemyDetector::SetCaps(const DetectCaps& caps, std::int32_t slot) {
    if (slot >= 0 && slot < NumCaps) detectCaps[static_cast<std::size_t>(slot)] = caps;
}

std::int32_t EnemyDetector::getSlotByType(ActorType actorType) {
    switch (actorType) {
        case ActorType::Player: return 0;
        case ActorType::Enemy:
        case ActorType::SummonMonster: return 1;
        case ActorType::Building: return 2;
        default: return -1;
    }
}

EnemyDetector::DetectType EnemyDetector::calcDetection(const DetectCaps& caps, engine::Vec3 targetPosition,
                                                       const engine::SceneObject& transform, bool checkInsight) {
    constexpr int inSight = 4;
    const engine::Vec3 way = targetPosition - transform.Position(), flat{way.x, 0, way.z};
    const auto range = std::ranges::find_if(caps.Ranges, [&](float limit) { return engine::Length(flat) <= limit; });
    const int band = 1 + static_cast<int>(range - caps.Ranges.begin());
    const engine::Vec3 forward{transform.Forward().x, 0, transform.Forward().z};
    const bool isSeen = checkInsight && engine::Length(flat) > 0 && engine::Angle(forward, flat) < caps.ViewAngle;
    return static_cast<DetectType>(isSeen ? band + inSight : band);
}

bool EnemyDetector::UpdateTargetDetection(ActorType actorType, std::int32_t actorId, engine::Vec3 targetPosition) {
    const std::int32_t slot = getSlotByType(actorType);
    if (slot == -1 || !enemy) return false;
    const auto& caps = detectCaps[static_cast<std::size_t>(slot)];
    auto& params = detectParams[static_cast<std::size_t>(slot)];
    auto known = std::ranges::find_if(params, Is(actorType, actorId));
    if (known == params.end()) known = params.insert(known, {actorType, actorId});
    float& value = known->DetectValue;
    switch (const DetectType band = calcDetection(caps, targetPosition, *enemy->Object(), enemy->IsBoss())) {
        case DetectType::None: value += caps.IncreaseOutArea; break;
        case DetectType::Short:
        case DetectType::Middle:
        case DetectType::Long: value += caps.Increases[static_cast<std::size_t>(band) - 1]; break;
        case DetectType::OutRange:
        case DetectType::OutRangeInsight: value += caps.IncreaseOutRange; break;
        default: value = MaxDetectValue; break;
    }
    value = std::clamp(value, 0.0f, MaxDetectValue);
    known->IsDetected = known->IsDetected ? value >= LostInsightThreshold : value > DetectionThreshold;
    return known->IsDetected;
}

void EnemyDetector::RemoveTarget(ActorType actorType, std::int32_t actorId) {
    if (const std::int32_t slot = getSlotByType(actorType); slot != -1)
        std::erase_if(detectParams[static_cast<std::size_t>(slot)], Is(actorType, actorId));
}

void EnemyDetector::Clear() {
    for (auto& params : detectParams) params.clear();
}
