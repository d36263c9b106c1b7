/*
 * Switches on the sky of one difficulty, takes light and fog from it, and then keeps that sky
 * above the camera.
 */
#include "battle/world/MapDifficultyController.h"

REGISTER_COMPONENT(MapDifficultyInfo)
REGISTER_SCENE("WorldGround", MapDifficultyController)

void MapDifficultyController::SetUp(std::int32_t difficulty) {
    for (std::size_t i = 0; i < difficultyInfos.size(); ++i) {
        const MapDifficultyInfo* info = difficultyInfos[i].Get();
        if (!info) continue;
        // Difficulty 2 picks entry 1. With 0 or a number past the end all entries go dark, and
        // currentObject stays what it was.
        const bool isChosen = difficulty == static_cast<std::int32_t>(i) + 1;
        info->Object()->SetActive(isChosen);
        if (!isChosen) continue;
        currentObject = info->Object();
        auto& light = engine::AmbientLight::Get();
        light = {info->ambientColor, info->characterAmbientColor, info->fogColor, info->fogStart, info->fogEnd};
    }
}

void MapDifficultyController::ApplyCameraTransform(const engine::SceneObject& camera) {
    if (!currentObject) return;
    const engine::Vec3 eye = camera.Position();
    // Height is kept, so a climbing camera doesn't lift the sky.
    currentObject->SetPosition({eye.x, currentObject->Position().y, eye.z});
}
