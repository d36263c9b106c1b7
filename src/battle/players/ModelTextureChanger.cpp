#include "battle/players/ModelTextureChanger.h"

#include "looks/Standing.h"

REGISTER_COMPONENT(ModelTextureChanger)

void ModelTextureChanger::SetTexture(std::int32_t index) {
    if (index < 0 || static_cast<std::size_t>(index) >= textures.size() || index == currentTextureIndex) return;
    currentTextureIndex = index;
    if (!changeTexRender) return;
    auto& materials = changeTexRender->materials;
    if (materials.empty()) materials.push_back(std::make_shared<engine::Material>("Body"));
    else materials[0] = materials[0]->Copy();  // others may share it
    materials[0]->SetColor(looks::MainTexture, textures[static_cast<std::size_t>(index)]);
}
