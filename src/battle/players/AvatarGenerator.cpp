#include "battle/players/AvatarGenerator.h"

#include "battle/players/AvatarData.h"

REGISTER_TEMPLATE(AvatarPiece::TemplateName, AvatarPiece)
REGISTER_TEMPLATE(AvatarGenerator::TemplateName, AvatarGenerator)

void AvatarGenerator::Build(std::span<const AvatarPart* const> parts, std::span<const AvatarPartsKind> kinds) {
    for (std::size_t i = 0; i < std::min(parts.size(), kinds.size()); ++i) {
        engine::SceneObject* location = kinds[i] == AvatarPartsKind::LeftWeapon    ? leftHand.Get()
                                        : kinds[i] == AvatarPartsKind::RightWeapon ? rightHand.Get()
                                                                                   : Object();
        for (const auto& piece : parts[i]->ModelDatas)
            if (piece.renderer) piece.renderer->Make(location);
    }
}
