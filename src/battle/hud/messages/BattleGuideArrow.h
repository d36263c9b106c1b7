#pragma once

#include "framework/CustomBehaviour.h"

class BattleAnim;
namespace engine {
class PictureArea;
}

/// At the player's feet: points where the tutorial sends him, until he is there.
class BattleGuideArrow : public Tavro::CustomBehaviour {
public:
    void Init();
    void StartNavitate(engine::SceneObject* player, engine::Vec3 destination);
    void UpdateLogic();
    void OnGround(engine::PictureArea& area);

private:
    FIELD(float, FinishDistance, 10);
    engine::Ref<BattleAnim> guideAnim;
    engine::Ref<engine::SceneObject> playerTrans;
    engine::Vec3 destination{0, 0, 0};
    bool isNavigating = false;
};
