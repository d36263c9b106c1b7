#pragma once

#include "framework/CustomBehaviour.h"

class BattleAnim;
class ResultAnim;

/// Plays what a battle's interface shows over a quest.
class QuestAnimTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnGui();

private:
    void StartAnim(BattleAnim* anim);
    void ResumeAnim(BattleAnim* anim);
    void RestartAnim(BattleAnim* anim);
    void FinishCurrent(BattleAnim* next);

    engine::Ref<BattleAnim> start, clear, failed, timeOver, life, lifeBoard, targetLock, targetLockPlayer,
        targetLockAuto;
    engine::Ref<BattleAnim> current;
};

/// The same for the pages of a result.
class ResultAnimTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnGui();

private:
    void StartAnim(ResultAnim* anim);

    PART(ResultAnim, test);
    PART(ResultAnim, stamp);
    PART(ResultAnim, rank);
    PART(ResultAnim, bestTime);
    PART(ResultAnim, treasure);
    PART(ResultAnim, reward);
    engine::Ref<ResultAnim> current;
};
