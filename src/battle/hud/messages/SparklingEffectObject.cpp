#include "battle/hud/messages/SparklingEffectObject.h"

#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/SparklingEffectManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "engine/Tween.h"
#include "gameplay_common/GameEffectPlayer.h"

REGISTER_TEMPLATE("UI/Battle/SparklingEffectObject", SparklingEffectObject)

engine::Vec3 SparklingEffectObject::StartPosition(engine::Vec3 target) const {
    const BattleUI& ui = *bsm->BattleUI();
    return SparklingEffectManager::WorldToCanvasPoint(
        *ui.GetUICamera(), *bsm->BattleCameraManager()->GetFollowCamera()->GetCamera(), target, *ui.Object());
}

void SparklingEffectObject::Appear(engine::Vec3 position) {
    Object()->SetPosition(position);
    if (auto* effects = bsm->EfxPlayerBattle().Get())
        effectHandle = effects->Play(EffectId, 0, Object(), true, true, false);
}

void SparklingEffectObject::StartEffect(engine::SceneObject* target, engine::Action startCallback,
                                        engine::Action endCallback, bool delayFlag) {
    Object()->SetActive(true);
    const engine::Vec3 start = StartPosition(target->Position());
    Object()->SetPosition(start);
    engine::Vec3 end = bsm->BattleUI()->GetBagButtonPos();
    end.z = start.z;

    engine::Sequence flight;
    if (delayFlag) {
        // What has dropped lies somewhere else by then, or is gone: a pooled object may be another's.
        flight.Wait(0.8).Then(engine::Bind(
            this, [this, started = std::move(startCallback), target = engine::Ref(target), last = target->Position()] {
                started();
                Appear(StartPosition(target && target->IsActive() ? target->Position() : last));
            }));
    } else {
        startCallback();
        Appear(start);
    }
    flight.Append(engine::MoveWorld(Object(), end, 1).SetEase(engine::Ease::InQuint));
    flight.Wait(0.1).Then(engine::Bind(this, [this, finished = std::move(endCallback)] {
        if (auto* effects = bsm->EfxPlayerBattle().Get()) effects->KickTriggerHandleID(effectHandle, EndTrigger);
        finished();
    }));
    engine::Play(std::move(flight));
}
