#include "battle/world/BuffHistory.h"

void BuffHistory::AddHistory(Type type, std::uint32_t masterId, std::uint32_t startFrame, std::uint32_t endFrame) {
    if (buffHistoryNum == BuffHistoryMax) return;
    const int end = (buffHistoryStartIndex + buffHistoryNum++) % BuffHistoryMax;
    buffHistory[static_cast<std::size_t>(end)] = {type, masterId, startFrame, endFrame};
}

void BuffHistory::CheckAndRemoveHistory(RoomFrame curRoomFrame) {
    int ended = 0;
    for (int i = 0; i < buffHistoryNum; ++i) {
        SyncInfo& buff = buffHistory[static_cast<std::size_t>((buffHistoryStartIndex + i) % BuffHistoryMax)];
        if (static_cast<std::int64_t>(buff.EndFrame) > Count(curRoomFrame)) continue;
        buff = {};
        ++ended;
    }
    buffHistoryStartIndex = (buffHistoryStartIndex + ended) % BuffHistoryMax;
    buffHistoryNum -= ended;
}

std::vector<BuffHistory::SyncInfo> BuffHistory::SetSyncInfos() const {
    std::vector<SyncInfo> infos;
    for (int i = 0; i < buffHistoryNum; ++i)
        infos.push_back(buffHistory[static_cast<std::size_t>((buffHistoryStartIndex + i) % BuffHistoryMax)]);
    return infos;
}
