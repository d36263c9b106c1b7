#include "battle/scene/BattleDataContainer.h"

#include <algorithm>

void BattleDataContainer::Reset() {
    QuestId = QuestRoomNumber = WorldRoomNumber = MyStartTime = MySlotId = 0;
    ClearTime = 1000;
    IsClear = IsRetire = IsBackHome = IsIntermediatePlayer = IsWorldRecovery = IsEndByRelayError = false;
    battleType = UnfinishBattleType = BattleType::None;
    std::ranges::fill(WorldMapWayData, 0);
    IsCheckUnfinishBattle = true;
    UnfinishQuest = {};
    UnfinishWorld = {};
    RaidRewards.clear();
    RaidGold = 0;
}

void BattleDataContainer::SetPartyMember(std::int32_t joinTime, const User& userData) {
    SetUser(userData);
    const auto known = std::ranges::find(partyMemberDatas, userData.uID, &PartyMemberData::ViewerId);
    if (known != partyMemberDatas.end()) known->StartTime = joinTime;
    else partyMemberDatas.push_back({userData.uID, joinTime});
}

void BattleDataContainer::UpdatePartyMemberLevel(std::uint32_t uID, std::uint32_t level, std::uint32_t battlePower) {
    if (const auto user = users.find(uID); user != users.end())
        user->second.jLV = level, user->second.score = battlePower;
}
