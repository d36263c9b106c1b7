#include "battle/world/WorldMapEffect.h"

#include "battle/scene/BattleDataContainer.h"
#include "engine/PictureArea.h"

REGISTER_COMPONENT(WorldMapEffect)

void WorldMapEffect::Create(engine::SpritePtr texture, engine::SpritePtr texture2, bool alphaFlag) {
    mainTexture = std::move(texture);
    lineTexture = std::move(texture2);
    isAlphaInBoth = alphaFlag;
    alpha = {};
}

void WorldMapEffect::SetMappingData(std::span<const std::int64_t> data) {
    SetPass(data);
    Calc();
}

void WorldMapEffect::UpdateMapping(std::int32_t posX, std::int32_t posZ, const engine::Action& updateCallback) {
    mappingManager.UpdateMapping(posX, posZ, engine::Bind(this, [this, updateCallback] {
                                     Calc();
                                     GetPass(BattleDataContainer::WorldMapWayData);
                                     if (updateCallback) updateCallback();
                                 }));
}

void WorldMapEffect::Calc() {
    constexpr std::uint8_t MaxAlpha = 255;
    for (std::int32_t row = 0; row < TexBitCnt; ++row)
        for (std::int32_t column = 0; column < TexBitCnt; ++column) {
            const bool isKnown = mappingManager.Is(column / TexScale, row / TexScale);
            alpha[static_cast<std::size_t>(row * TexBitCnt + column)] = isKnown     ? MaxAlpha
                                                                        : isOutLine ? std::uint8_t{0}
                                                                                    : GetNotStepColor(column, row);
        }
}

/// The more known cells lie at its corner, the more shows of an unknown one.
std::uint8_t WorldMapEffect::GetNotStepColor(std::int32_t column, std::int32_t row) const {
    const std::int32_t x = column / TexScale, y = row / TexScale, dx = column % 2 == 0 ? -1 : 1,
                       dy = row % 2 == 0 ? -1 : 1;
    const auto isKnown = [&](std::int32_t xx, std::int32_t yy) {
        return mappingManager.Is(xx, yy) && !mappingManager.IsNotPass(xx, yy);
    };
    const int known = isKnown(x + dx, y) + isKnown(x + dx, y + dy) + isKnown(x, y + dy);
    return static_cast<std::uint8_t>(static_cast<float>(known) / 3 * 255 * nonStepColorMax);
}

void WorldMapEffect::OnPicture(engine::PictureArea& area) {
    const engine::Vec2 cell = area.place.Size() / static_cast<float>(TexBitCnt);
    for (std::int32_t row = 0; row < TexBitCnt; ++row)
        for (std::int32_t column = 0; column < TexBitCnt; ++column)
            if (const std::uint8_t shown = alpha[static_cast<std::size_t>(row * TexBitCnt + column)])
                area.Fill({area.place.x + static_cast<float>(column) * cell.x,
                           area.place.y + static_cast<float>(TexBitCnt - 1 - row) * cell.y, cell.x, cell.y},
                          {0.62f, 0.72f, 0.55f, static_cast<float>(shown) / 255});
}
