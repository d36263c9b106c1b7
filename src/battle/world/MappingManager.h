#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "engine/Callback.h"

/// Which parts of a world's map the player has walked through, a bit for each of 16 by 16 cells.
class MappingManager {
public:
    static constexpr std::size_t DataArrayLength = 4;  // 64-bit words by which others know it
    static constexpr std::int32_t BitCnt = 16;
    static constexpr float MapSize = 250;
    using Bits = std::array<std::uint8_t, BitCnt * BitCnt / 8>;

    const Bits& PassBit() const { return passBit; }
    void SetPassBit(const Bits& value) { passBit = value; }
    const Bits& NotPassBit() const { return notPassBit; }
    std::int32_t NotPassBitNum() const { return notPassBitNum; }
    static bool IsInnerPoint(std::int32_t xx, std::int32_t yy) {
        return xx >= 0 && xx < BitCnt && yy >= 0 && yy < BitCnt;
    }
    void Set(std::int32_t xx, std::int32_t yy);
    bool Is(std::int32_t xx, std::int32_t yy) const;
    bool IsNotPass(std::int32_t xx, std::int32_t yy) const;
    void SetNotPass(std::span<const std::uint8_t> notPass);
    void SetPass(std::span<const std::int64_t> pass);
    void GetPass(std::span<std::int64_t> pass) const;
    /// Calls back when the place is new.
    void UpdateMapping(std::int32_t posX, std::int32_t posZ, const engine::Action& callback);
    /// In per cent of what can be walked.
    std::int32_t GetComplete() const;

private:
    Bits passBit{}, notPassBit{};
    std::int32_t notPassBitNum = 0;
};
