#pragma once

#include "engine/Assets.h"
#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

/// Lets a model look otherwise: one of a list of textures. Where nobody draws art, a texture is a colour.
class ModelTextureChanger : public Tavro::CustomBehaviour {
public:
    void Init() { currentTextureIndex = 0; }
    /// What there is none of is ignored.
    void SetTexture(std::int32_t index);
    std::int32_t CurrentTextureIndex() const { return currentTextureIndex; }

private:
    FIELD(std::vector<engine::Color>, textures);
    PART(engine::Renderer, changeTexRender, ".");
    std::int32_t currentTextureIndex = 0;
};
