#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;
class BattlePartyLifeUIObj;
class BattleSceneManager;

/// The lives that a party shares in a quest.
class BattlePartyLifeUI : public Tavro::CustomBehaviour {
public:
    void Init(BattleSceneManager& bsm);
    void SetLife(int partyLife);
    /// With what is left after the loss.
    void DecreaseLife(int partyLife);
    void ResetLife();

private:
    void Play(BattleAnim& anim, const BattlePartyLifeUIObj& life, bool hidesAtEnd);

    PART(engine::LayoutGroup, objRoot);
    PART(engine::SceneObject, effectRoot);
    FIELD(float, RsetTimerInterval, 0.1f);
    std::vector<engine::Ref<BattlePartyLifeUIObj>> lifeObjList;
    std::vector<engine::Ref<BattleAnim>> animList, revivalAnimList;  // for each life
};
