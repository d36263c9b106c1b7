#include "battle/hud/messages/SparklingEffectManager.h"

#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/SparklingEffectObject.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Camera.h"
#include "gameplay_common/GameEffectPlayer.h"

SparklingEffectManager::SparklingEffectManager(BattleSceneManager& bsm) {
    for (std::uint32_t i = 0; i < PoolNum; ++i) {
        auto* sparkle = OstravinsBattleUtil::InstantiateObj<SparklingEffectObject>(
            "UI/Battle/SparklingEffectObject", nullptr, false);
        if (!sparkle) return;
        sparkle->Init(bsm);
        objectPool.push_back(sparkle);
    }
}

void SparklingEffectManager::StartEffect(BattleSceneManager& bsm, engine::SceneObject* target, bool isInView,
                                         engine::Action startCallback, engine::Action endCallback, bool delayFlag) {
    if (objectPool.empty()) return;
    const auto playEnd = [](BattleSceneManager& hub, engine::Vec3 position) {
        if (auto* effects = hub.EfxPlayerBattle().Get()) effects->Play(EndEffectId, 0, position);
    };
    if (!isInView) {
        startCallback();
        playEnd(bsm, bsm.BattleUI()->GetBagButtonPos() + engine::Vec3(0, 0, 100));
        return endCallback();
    }
    const engine::Ref<SparklingEffectObject> sparkle = objectPool.back();
    objectPool.pop_back();
    auto finish = engine::Bind(this, [this, playEnd, sparkle, hub = engine::Ref(&bsm), end = std::move(endCallback)] {
        if (!sparkle) return;
        sparkle->Object()->SetActive(false);
        objectPool.push_back(sparkle);
        if (hub) playEnd(*hub, sparkle->Object()->Position());
        end();
    });
    sparkle->StartEffect(target, std::move(startCallback), std::move(finish), delayFlag);
}

engine::Vec3 SparklingEffectManager::WorldToCanvasPoint(const engine::Camera& uiCamera,
                                                        const engine::Camera& battleCamera, engine::Vec3 position,
                                                        const engine::SceneObject& rect) {
    const engine::Vec3 at = uiCamera.ScreenToWorld(battleCamera.WorldToScreen(position));
    return {at.x, at.y, rect.Position().z + 100};
}
