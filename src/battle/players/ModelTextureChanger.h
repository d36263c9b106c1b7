#pragma once

#include "engine/Assets.h"
#include "framework/CustomBehaviour.h"

/// Lets a model look otherwise: one of a list of textures.
class ModelTextureChanger : public Tavro::CustomBehaviour {
public:
    void Init() { currentTextureIndex = 0; }
    /// What there is none of is ignored.
    void SetTexture(std::int32_t index) {
        if (index >= 0 && static_cast<std::size_t>(index) < textures.size()) currentTextureIndex = index;
    }
    std::int32_t CurrentTextureIndex() const { return currentTextureIndex; }

private:
    FIELD(std::vector<engine::SpritePtr>, textures);
    std::int32_t currentTextureIndex = 0;
};
