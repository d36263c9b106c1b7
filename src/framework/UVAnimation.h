#pragma once

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

/// Scrolls the picture of its renderer's material, and with it that of all who share the material.
class UVAnimation : public Tavro::CustomBehaviour {
public:
    static constexpr const char* mainTexturePropertyName = "_MainTex";  // its value holds the offset
    FIELD(float, scrollSpeedX, 0.1f);
    FIELD(float, scrollSpeedY, 0.1f);
    void OnMade();
    void OnFrame();

private:
    engine::MaterialPtr mat;
};
