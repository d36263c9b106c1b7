#include "battle/world/MappingManager.h"

#include <algorithm>
#include <bit>
#include <numeric>

namespace {

bool IsSet(const MappingManager::Bits& bits, std::int32_t xx, std::int32_t yy) {
    const auto cell = static_cast<std::size_t>(xx + MappingManager::BitCnt * yy);
    return MappingManager::IsInnerPoint(xx, yy) && (bits[cell / 8] >> cell % 8 & 1);
}

template <class Bits>
std::int32_t Count(const Bits& bits) {
    return std::accumulate(
        bits.begin(), bits.end(), 0, [](int sum, std::uint8_t byte) { return sum + std::popcount(byte); });
}

}  // namespace

void MappingManager::Set(std::int32_t xx, std::int32_t yy) {
    if (!IsInnerPoint(xx, yy)) return;
    const auto cell = static_cast<std::size_t>(xx + BitCnt * yy);
    passBit[cell / 8] = static_cast<std::uint8_t>(passBit[cell / 8] | 1 << cell % 8);
}

bool MappingManager::Is(std::int32_t xx, std::int32_t yy) const { return IsSet(passBit, xx, yy); }
bool MappingManager::IsNotPass(std::int32_t xx, std::int32_t yy) const { return IsSet(notPassBit, xx, yy); }

void MappingManager::SetNotPass(std::span<const std::uint8_t> notPass) {
    notPassBit = {};
    if (notPass.size() == notPassBit.size()) std::ranges::copy(notPass, notPassBit.begin());
    notPassBitNum = Count(notPassBit);
}

void MappingManager::SetPass(std::span<const std::int64_t> pass) {
    for (std::size_t i = 0; i < std::min(passBit.size(), pass.size() * 8); ++i)
        passBit[i] = static_cast<std::uint8_t>(static_cast<std::uint64_t>(pass[i / 8]) >> i % 8 * 8);
}

void MappingManager::GetPass(std::span<std::int64_t> pass) const {
    for (std::size_t word = 0; word < std::min(pass.size(), DataArrayLength); ++word) {
        std::uint64_t value = 0;
        for (std::size_t i = 0; i < 8; ++i) value |= std::uint64_t{passBit[word * 8 + i]} << i * 8;
        pass[word] = static_cast<std::int64_t>(value);
    }
}

void MappingManager::UpdateMapping(std::int32_t posX, std::int32_t posZ, const engine::Action& callback) {
    constexpr std::int32_t half = static_cast<std::int32_t>(MapSize) / 2;
    const std::int32_t xx = (posX + half) / BitCnt, yy = BitCnt - 1 - (posZ + half) / BitCnt;
    if (Is(xx, yy)) return;
    Set(xx, yy);
    // With a place one sees the walls around it.
    for (std::int32_t i = -1; i <= 1; ++i)
        for (std::int32_t j = -1; j <= 1; ++j)
            if (IsNotPass(xx + j, yy + i)) Set(xx + j, yy + i);
    if (callback) callback();
}

std::int32_t MappingManager::GetComplete() const {
    Bits seen;
    for (std::size_t i = 0; i < seen.size(); ++i) seen[i] = static_cast<std::uint8_t>(passBit[i] & ~notPassBit[i]);
    const std::int32_t cells = BitCnt * BitCnt - notPassBitNum;
    return cells > 0 ? Count(seen) * 100 / cells : 100;
}
