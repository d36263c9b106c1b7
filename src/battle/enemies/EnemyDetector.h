#pragma once

#include <array>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"
#include "gameplay_common/ActorType.h"

class Enemy;
namespace engine {
class SceneObject;
}

/// Lets an enemy notice others bit by bit, and lose sight of them the same way.
class EnemyDetector {
public:
    using ActorType = Ostravins::ActorType;
    static constexpr std::int32_t NumCaps = 3;
    /// In which band of distances somebody is; a boss also tells whether it looks at him.
    enum class DetectType : int {
        None,
        Short,
        Middle,
        Long,
        OutRange,
        ShortInsight,
        MiddleInsight,
        LongInsight,
        OutRangeInsight
    };
    struct DetectCaps {
        ActorType TargetActorType = ActorType::None;
        std::array<float, 3> Ranges{}, Increases{};  // short, middle, long
        float IncreaseOutRange = 0, IncreaseOutArea = 0;
        float ViewAngle = 0;  // degrees to either side
    };
    struct DetectParam {
        ::Ostravins::ActorType ActorType{};
        std::int32_t ActorId = 0;
        float DetectValue = 0;
        bool IsDetected = false;
    };

    explicit EnemyDetector(Enemy& owner) : enemy(&owner) {}
    /// One kind of actors each; others than 0 to 2 are ignored.
    void SetCaps(const DetectCaps& caps, std::int32_t slot);
    /// Whether it has noticed him.
    bool UpdateTargetDetection(ActorType actorType, std::int32_t actorId, engine::Vec3 targetPosition);
    void RemoveTarget(ActorType actorType, std::int32_t actorId);
    void Clear();
    /// Its owner is gone.
    void Dispose() { enemy = nullptr, Clear(); }

    static DetectType calcDetection(const DetectCaps& caps, engine::Vec3 targetPosition,
                                    const engine::SceneObject& transform, bool checkInsight);
    /// -1: nobody that it could notice.
    static std::int32_t getSlotByType(ActorType actorType);

private:
    static constexpr float DetectionThreshold = 1000, LostInsightThreshold = 500, MaxDetectValue = 1500;
    engine::Ref<Enemy> enemy;
    std::array<DetectCaps, NumCaps> detectCaps;
    std::array<std::vector<DetectParam>, NumCaps> detectParams;
};
