#include "tools/scenes/BattleAnimTests.h"

#include "app/AppDelegator.h"
#include "battle/hud/BattleAnim.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Animation.h"
#include "engine/Gui.h"
#include "ui/ResultAnim.h"

REGISTER_SCENE("QuestAnimTest", QuestAnimTest)
REGISTER_SCENE("ResultAnimTest", ResultAnimTest)

using engine::Gui;

namespace {
constexpr engine::Rect column{8, 8, 280, 500};
constexpr float lineHeight = 28;  // all of them above what they show

bool Button(const char* text) { return engine::Gui::Button(text, lineHeight); }

/// Many of them consist of art alone.
void TellState(const engine::Component* anim) {
    if (!anim) return;
    const auto* clip = anim->Object()->Get<engine::ClipPlayer>();
    Gui::Label(anim->Object()->Name() + (clip && clip->IsPlaying() ? " plays" : " is over"));
}
}

void QuestAnimTest::OnMade() { AppDelegator::Create(false); }

void QuestAnimTest::OnStart() {
    const auto make = [this](const char* name) {
        return OstravinsBattleUtil::InstantiateObj<BattleAnim>(name, Object(), false);
    };
    start = make("UI/Battle/StartAnim");
    clear = make("UI/Battle/ClearAnim");
    failed = make("UI/Battle/FailedQuestAnim");
    timeOver = make("UI/Battle/TimeUpAnim");
    life = make("UI/Battle/LifeLastOneAnim");
    lifeBoard = make("UI/Battle/LifeFrame");
    targetLock = make("UI/Battle/TargetLockOnAnimSprite");
    targetLockPlayer = make("UI/Battle/TargetLockOnPlayerAnim");
    targetLockAuto = make("UI/Battle/TargetAutoAnimSprite");
}

void QuestAnimTest::FinishCurrent(BattleAnim* next) {
    if (current) current->OnFinish();
    // Where nobody draws how it fades away, the last one goes at once.
    if (current && current.Get() != next) current->Object()->SetActive(false);
    current = next;
}

void QuestAnimTest::StartAnim(BattleAnim* anim) {
    FinishCurrent(anim);
    anim->StartAnim(false, true);
}

void QuestAnimTest::ResumeAnim(BattleAnim* anim) {
    FinishCurrent(anim);
    anim->ResumeAnim();
}

void QuestAnimTest::RestartAnim(BattleAnim* anim) {
    FinishCurrent(anim);
    anim->RestartAnim(false);
}

void QuestAnimTest::OnGui() {
    const Gui::Area area(column);
    if (Button("Start")) StartAnim(start);
    if (Button("Clear")) StartAnim(clear);
    if (Button("Failed")) StartAnim(failed);
    if (Button("TimeOver")) StartAnim(timeOver);
    if (Button("LifeBoard")) StartAnim(lifeBoard);
    if (Button("Life")) StartAnim(life);
    if (Button("TargetLock:Start")) StartAnim(targetLock);
    if (Button("TargetLock:Resume")) ResumeAnim(targetLock);
    if (Button("TargetLock:Restart")) RestartAnim(targetLock);
    if (Button("TargetLockPlayer:Start")) StartAnim(targetLockPlayer);
    if (Button("TargetLockPlayer:Restart")) RestartAnim(targetLockPlayer);
    if (Button("TargetLockAuto:Start")) StartAnim(targetLockAuto);
    if (Button("TargetLockAuto:Restart")) RestartAnim(targetLockAuto);
    TellState(current);
}

void ResultAnimTest::OnMade() { AppDelegator::Create(false); }

void ResultAnimTest::StartAnim(ResultAnim* anim) {
    if (current) current->OnFinish();
    if (current && current.Get() != anim) current->Object()->SetActive(false);
    current = anim;
    anim->StartAnim(false);
}

void ResultAnimTest::OnGui() {
    const Gui::Area area(column);
    if (Button("Test")) StartAnim(test);
    if (Button("Stamp")) StartAnim(stamp);
    if (Button("Rank")) StartAnim(rank);
    if (Button("BestTime")) StartAnim(bestTime);
    if (Button("Treasure")) StartAnim(treasure);
    if (Button("Reward")) StartAnim(reward);
    TellState(current);
}
