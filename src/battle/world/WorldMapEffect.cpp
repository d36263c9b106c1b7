/*
 * Draws the world map so that known places show fully and places beside them faintly. Mapping data
 * come in through SetMappingData or UpdateMapping, Calc turns them into one alpha value per texel,
 * and OnPicture draws the map texture through that mask. The mask is a copy of the mapping, so
 * Calc must run after each change before the picture can follow.
 */
#include "battle/world/WorldMapEffect.h"

#include "battle/scene/BattleDataContainer.h"
#include "engine/Look.h"
#include "engine/PictureArea.h"

REGISTER_COMPONENT(WorldMapEffect)

void WorldMapEffect::Create(engine::SpritePtr texture, engine::SpritePtr texture2, bool alphaFlag) {
    mainTexture = std::move(texture);
    lineTexture = std::move(texture2);
    isAlphaInBoth = alphaFlag;
    // Zero is invisible, so nothing shows until Calc has run.
    alpha = {};
}

void WorldMapEffect::SetMappingData(std::span<const std::int64_t> data) {
    SetPass(data);
    Calc();
}

void WorldMapEffect::UpdateMapping(std::int32_t posX, std::int32_t posZ, const engine::Action& updateCallback) {
    // The order inside matters: the mask and the stored way data are renewed first, so
    // updateCallback already finds both up to date.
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
            // Integer division maps several texels to one cell: with a TexScale of 2, columns 4
            // and 5 both ask about cell 2.
            const bool isKnown = mappingManager.Is(column / TexScale, row / TexScale);
            alpha[static_cast<std::size_t>(row * TexBitCnt + column)] =
                isKnown     ? MaxAlpha
                : isOutLine ? std::uint8_t{0}
                            : GetNotStepColor(column, row);
        }
}

/// The more known cells lie at its corner, the more shows of an unknown one.
std::uint8_t WorldMapEffect::GetNotStepColor(std::int32_t column, std::int32_t row) const {
    // Parity tells which corner of its cell the texel lies in, which fits two texels per cell.
    // Column 5, row 4 is in cell (2, 2) with dx 1 and dy -1, so the neighbours are (3, 2), (3, 1)
    // and (2, 1).
    const std::int32_t x = column / TexScale, y = row / TexScale, dx = column % 2 == 0 ? -1 : 1,
                       dy = row % 2 == 0 ? -1 : 1;
    const auto isKnown = [&](std::int32_t xx, std::int32_t yy) {
        return mappingManager.Is(xx, yy) && !mappingManager.IsNotPass(xx, yy);
    };
    const int known = isKnown(x + dx, y) + isKnown(x + dx, y + dy) + isKnown(x, y + dy);
    // known runs from 0 to 3: two known neighbours give about 170 times nonStepColorMax. That
    // factor must not exceed 1, or the result would no longer fit into a byte.
    return static_cast<std::uint8_t>(static_cast<float>(known) / 3 * 255 * nonStepColorMax);
}

void WorldMapEffect::OnPicture(engine::PictureArea& area) {
    if (!mainTexture) return;
    const std::string_view mask(reinterpret_cast<const char*>(alpha.data()), alpha.size());
    // The key holds a hash of the mask, so a changed mask leads to another key and a new drawing,
    // while an unchanged one can use what was kept.
    area.Keep(mainTexture->Name() + std::to_string(std::hash<std::string_view>()(mask)), area.place,
              [this](engine::PictureArea& kept) { DrawKnown(kept); });
}

/// Row by row, as much as lies side by side and shows alike at once.
void WorldMapEffect::DrawKnown(engine::PictureArea& area) const {
    const engine::Vec2 cell = area.place.Size() / static_cast<float>(TexBitCnt);
    for (std::int32_t row = 0; row < TexBitCnt; ++row)
        for (std::int32_t from = 0, to = 0; from < TexBitCnt; from = to) {
            const std::uint8_t* const line = &alpha[static_cast<std::size_t>(row * TexBitCnt)];
            while (to < TexBitCnt && line[to] == line[from]) ++to;
            // Invisible runs are skipped. A row of 0 0 255 255 85 is drawn in two pieces, columns
            // 2 to 3 and column 4.
            if (line[from] == 0) continue;
            // Row 0 gets the largest y offset and the last row gets 0, so the rows run against the
            // y axis of the area.
            area.Within({area.place.x + static_cast<float>(from) * cell.x,
                         area.place.y + static_cast<float>(TexBitCnt - 1 - row) * cell.y,
                         static_cast<float>(to - from) * cell.x, cell.y},
                        [&] {
                            const float shown = static_cast<float>(line[from]) / 255;
                            // Drawn first, so the main texture lies over the lines. Both get the
                            // whole area.place, which keeps the pieces of the picture aligned from
                            // run to run.
                            if (isAlphaInBoth && lineTexture)
                                area.Draw(engine::Look::Of(lineTexture->look), area.place, shown);
                            area.Draw(engine::Look::Of(mainTexture->look), area.place, shown);
                        });
        }
}
