#include "battle/hud/messages/BattleMarker.h"

#include "battle/scene/BattlePicture.h"

REGISTER_TEMPLATE("Proto/Marker/BattleMarker", BattleMarker)

void BattleMarker::SetSprite(Type type) {
    const auto index = static_cast<std::size_t>(type);
    spriteRenderer->sprite = index < sprites.size() ? sprites[index] : nullptr;
    isForceGround = type == Type::AbleToBuild || type == Type::UnableToBuild;
}

void BattleMarker::OnGround(engine::PictureArea& area) {
    if (spriteRenderer->sprite) BattlePicture::DrawPlace(area, Object()->Position(), 1, spriteRenderer->sprite->Name());
}
