#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "gameplay_common/BattleTime.h"

/// The last buffs that an actor got, in the order in which they end.
class BuffHistory {
public:
    static constexpr int BuffHistoryMax = 128;
    enum class Type : std::uint8_t {
        None, SkillBuff, ItemBuff, DenyAllBuff, DenyAllDebuff, DenySkillBuff, DenySkillDebuff, DenyItemBuff,
        DenyItemDebuff, DenyBuidlingBuff, DenyBuildingDebuff, SpecialBuff
    };
    struct SyncInfo {
        BuffHistory::Type Type{};
        std::uint32_t MasterId = 0;
        std::uint32_t StartFrame = 0;
        std::uint32_t EndFrame = 0;
    };

    /// Does nothing when it is full.
    void AddHistory(Type type, std::uint32_t masterId, std::uint32_t startFrame, std::uint32_t endFrame);
    void CheckAndRemoveHistory(RoomFrame curRoomFrame);
    std::vector<SyncInfo> SetSyncInfos() const;

private:
    std::array<SyncInfo, BuffHistoryMax> buffHistory{};
    int buffHistoryStartIndex = 0;
    int buffHistoryNum = 0;
};
