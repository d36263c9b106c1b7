#pragma once

#include <cstdint>

#include "framework/CustomBehaviour.h"

class BattleAnim;
namespace engine {
class PictureArea;
}

enum class BattleTargetMarker_Type : int { None = -1, Auto, Lock };

/// The ring on the ground under the enemy that the player aims at.
class BattleTargetMarker : public Tavro::CustomBehaviour {
public:
    using Type = BattleTargetMarker_Type;
    void Init();
    void InitType(Type type);
    void SetTargetParams(engine::SceneObject* target, std::uint8_t sizeRank);
    void UpdatePosition();
    Type CurType() const { return curType; }
    void OnGround(engine::PictureArea& area);

private:
    enum class State : int { Start, Lock, End };
    void SetTarget(BattleAnim* clip);

    engine::Ref<BattleAnim> autoAnim, lockAnim, curAnim;
    engine::Ref<engine::SceneObject> targetTransform;
    Type curType = Type::None;
    State curState = State::End;
};
