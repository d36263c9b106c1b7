#include <algorithm>

#include "battle/actors/TimeLineData.h"
#include "battle/enemies/EnemyAIData.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/scene/BattleSceneManager.h"

void EnemyManager::DecideBossAI(const ActionCommandData& action) {
    Enemy* boss = GetActor(action.BossAICommand.ActorId);
    if (!boss) return;
    boss->ReceiveAIRoutine(action);
    boss->BossActionCount = 0;
}

/// Who joins late sees a boss only where its last action has left it.
void EnemyManager::DoLastBossAction(Enemy& boss) {
    const std::int32_t last = boss.EnemyInfo()->LastActId();
    const auto timeLine = GetTimeLineFlowData(boss.MasterId(), static_cast<std::uint32_t>(last));
    if (!timeLine || timeLine->TimeLineDatas.empty()) return;
    if (std::ranges::find(timeLine->TimeLineDatas, TimeLineEventType::EnemyToOutSide, &TimeLineData::EventType) ==
        timeLine->TimeLineDatas.end()) {
        for (const TimeLineData& event : timeLine->TimeLineDatas)  // its rage goes on
            if (event.EventType == TimeLineEventType::EnemyModeChange) boss.OnModeChange(event.EnemyModeChangeEvent, 0);
            else if (event.EventType == TimeLineEventType::TextureChange)
                boss.SetTexture(event.TextureChangeEvent.SetTextureIndex);
        // Into the air, where its timeline doesn't tell how it flies: he sees it when it begins something else.
        if (timeLine->TimeLineDatas.back().EventType == TimeLineEventType::EventPlay)
            boss.SetNextState(Enemy::State::Hidden, true);
        return;
    }
    ActionCommandData action;
    action.ActionType = ActionType::BossAIDecide;
    auto& decision = action.Begin(&ActionCommandData::BossAICommand);
    decision.ActorId = boss.ActorId();
    decision.ActionType = Ostravins::AIShared::BehaviorActionType::Attack;
    decision.ActionId = last;
    bsm->DecideBossAI(action);
}
