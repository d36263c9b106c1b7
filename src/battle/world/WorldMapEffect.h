#pragma once

#include <array>

#include "battle/world/MappingManager.h"
#include "engine/Canvas.h"

namespace engine {
class PictureArea;
}

/// Shows a world's map as far as the player knows it, with soft edges.
class WorldMapEffect : public engine::Graphic {
public:
    static constexpr std::int32_t TexScale = 2, TexBitCnt = MappingManager::BitCnt * TexScale;

    /// Both pictures show as far as the map is known, the first over the second; without `alphaFlag` only the first.
    void Create(engine::SpritePtr texture, engine::SpritePtr texture2, bool alphaFlag);
    bool HasTexture() const { return mainTexture != nullptr; }
    void SetNotPass(std::span<const std::uint8_t> notPass) { mappingManager.SetNotPass(notPass); }
    void SetPass(std::span<const std::int64_t> pass) { mappingManager.SetPass(pass); }
    void GetPass(std::span<std::int64_t> pass) const { mappingManager.GetPass(pass); }
    const MappingManager::Bits& GetPassData() const { return mappingManager.PassBit(); }
    void SetPassData(const MappingManager::Bits& passData) { mappingManager.SetPassBit(passData); }
    /// Nothing shows until it is worked out anew.
    void Clear() { alpha = {}; }
    void SetMappingData(std::span<const std::int64_t> data);
    /// Calls back when the place is new; then the battle's record knows it, too.
    void UpdateMapping(std::int32_t posX, std::int32_t posZ, const engine::Action& updateCallback);
    // Of its grid
    void Set(std::int32_t xx, std::int32_t yy) { mappingManager.Set(xx, yy); }
    bool Is(std::int32_t xx, std::int32_t yy) const { return mappingManager.Is(xx, yy); }
    bool IsNotPass(std::int32_t xx, std::int32_t yy) const { return mappingManager.IsNotPass(xx, yy); }
    bool IsInnerPoint(std::int32_t xx, std::int32_t yy) const { return mappingManager.IsInnerPoint(xx, yy); }
    std::int32_t GetComplete() const { return mappingManager.GetComplete(); }
    /// How much of the map shows, row by row from the far edge: 255 is all.
    const std::array<std::uint8_t, TexBitCnt * TexBitCnt>& Mask() const { return alpha; }
    void Calc();
    void OnPicture(engine::PictureArea& area);

private:
    std::uint8_t GetNotStepColor(std::int32_t column, std::int32_t row) const;
    void DrawKnown(engine::PictureArea& area) const;
    engine::SpritePtr mainTexture, lineTexture;
    bool isAlphaInBoth = false;
    std::array<std::uint8_t, TexBitCnt * TexBitCnt> alpha{};
    FIELD(bool, isOutLine, false);  // without soft edges
    FIELD(float, nonStepColorMax, 0.6f);
    MappingManager mappingManager;
};
