#pragma once

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

/// Light and fog of one difficulty. Its object is the sky that comes with them.
class MapDifficultyInfo : public Tavro::CustomBehaviour {
public:
    FIELD(engine::Color, ambientColor, 1, 1, 1, 1);
    FIELD(engine::Color, characterAmbientColor, 1, 1, 1, 1);
    FIELD(engine::Color, fogColor, 1, 1, 1, 1);
    FIELD(float, fogStart, 0);
    FIELD(float, fogEnd, 0);
};

/// Lights a world by its difficulty.
class MapDifficultyController : public Tavro::CustomBehaviour {
public:
    /// From 1 on; any other leaves the light as it is.
    void SetUp(std::int32_t difficulty);
    /// The sky goes with the camera.
    void ApplyCameraTransform(const engine::SceneObject& camera);

private:
    PARTS(MapDifficultyInfo, difficultyInfos);
    engine::Ref<engine::SceneObject> currentObject;
};
