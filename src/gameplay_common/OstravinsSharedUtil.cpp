#include "gameplay_common/OstravinsSharedUtil.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Math.h"
#include "engine/Strings.h"
#include "gameplay_common/BattleType.h"

using Ostravins::BattleType;

std::string OstravinsSharedUtil::MakeRoomName(std::string_view serverName, BattleType battleType,
                                              std::uint32_t roomId) {
    const auto mode = static_cast<std::size_t>(battleType);
    return engine::FormatText(
        "{0}_{1}_{2}", serverName, mode < std::size(roomModeTable) ? roomModeTable[mode] : "", roomId);
}

void OstravinsSharedUtil::GetRoomMode(std::string_view gameID, std::string& serverName, BattleType& battleType,
                                      std::string& roomName) {
    std::vector<std::string> parts = engine::Split(gameID, '_');
    for (; parts.size() > 3; parts.erase(parts.begin() + 1))
        parts[0] += '_' + parts[1];  // a server's name may have one
    parts.resize(3);
    serverName = std::move(parts[0]);
    battleType = parts[1] == "q" ? BattleType::Quest : parts[1] == "w" ? BattleType::World : BattleType::Raid;
    roomName = std::move(parts[2]);
}

std::uint32_t OstravinsSharedUtil::GetRoomIdFromRoomName(std::string_view roomName) {
    std::string serverName, number;
    BattleType battleType;
    GetRoomMode(roomName, serverName, battleType, number);
    std::uint32_t id = 0;
    engine::ParseNumber(number, id);
    return id;
}

std::int32_t OstravinsSharedUtil::BitOneSkip(std::int32_t value) {
    auto n = static_cast<std::uint32_t>(value);
    n = (n | n << 8) & 0x00FF00FF;
    n = (n | n << 4) & 0x0F0F0F0F;
    n = (n | n << 2) & 0x33333333;
    n = (n | n << 1) & 0x55555555;
    return static_cast<std::int32_t>(n);
}

std::int32_t OstravinsSharedUtil::GetWorldAreaId(std::int32_t posX, std::int32_t posZ) {
    return GetMortonNumber((posX + WorldAreaHarfSize) >> 5, 7 - ((posZ + WorldAreaHarfSize) >> 5));
}

std::uint64_t OstravinsSharedUtil::GetWorldAffectAreaId(std::int32_t posX, std::int32_t posZ) {
    const std::int32_t column = (posX + WorldAreaHarfSize) >> 5;
    const std::int32_t row = 7 - ((posZ + WorldAreaHarfSize) >> 5);
    std::uint64_t areas = 0;
    for (std::int32_t y = std::max(row - WorldAffectAreaHarfNum, 0); y <= std::min(row + WorldAffectAreaHarfNum, 7);
         ++y)
        for (std::int32_t x = std::max(column - WorldAffectAreaHarfNum, 0);
             x <= std::min(column + WorldAffectAreaHarfNum, 7); ++x)
            areas |= std::uint64_t{1} << GetMortonNumber(x, y);
    return areas;
}

float OstravinsSharedUtil::GetItemDropBonusRate(std::int64_t second) {
    return static_cast<float>(second / 60) / 1000.0f + 1.0f;
}

float OstravinsSharedUtil::GetItemDropBonusDispRate(std::int64_t second) {
    return static_cast<float>(engine::ToInt(GetItemDropBonusRate(second) * 1000.0f) - 1000) / 10.0f;
}

std::uint32_t OstravinsSharedUtil::GetRandSeed() { return static_cast<std::uint32_t>(engine::Clock::Get().UtcTicks()); }

std::int32_t OstravinsSharedUtil::GetRandomIndex(std::span<const std::int32_t> weightList,
                                                 Ostravins::OstravinsXorShift& random) {
    std::int32_t sum = 0;
    for (const std::int32_t weight : weightList) sum += weight;
    const std::int32_t drawn = random.RandRangeIncludeMax(1, sum);
    std::int32_t total = 0;
    for (std::size_t i = 0; i < weightList.size(); ++i)
        if ((total += weightList[i]) >= drawn) return static_cast<std::int32_t>(i);
    return -1;
}
