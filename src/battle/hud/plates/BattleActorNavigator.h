#pragma once

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class PictureArea;
}

/// The arrow of the BattleActorNavigator.
class TargetNavigator : public Tavro::CustomBehaviour {
public:
    void SetVisible(bool on);
    void OnGround(engine::PictureArea& area);

private:
    PART(engine::SceneObject, rootTrans);
    PART(engine::SpriteRenderer, circleSprite, "rootTrans/");
    PART(engine::SpriteRenderer, shadowSprite, "rootTrans/");
};

/// At the player's feet: points to the locked target while that is out of sight.
class BattleActorNavigator : public Tavro::CustomBehaviour {
public:
    void Init();
    void UpdateLogic(bool isUseTargetMarker, const engine::SceneObject& player, bool isTargetVisible,
                     engine::Vec3 targetPos);
    void SetActive(bool on);

private:
    void SetVisible(bool on);
    engine::Ref<TargetNavigator> navigator;
    bool isActive = false, isVisible = false;
};
