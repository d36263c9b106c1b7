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

BattleDataContainer::PartyMemberData* BattleDataContainer::Find(std::uint32_t uID) {
    const auto member =
        std::ranges::find(partyMemberDatas, uID, [](const PartyMemberData& data) { return data.UserData.uID; });
    return member == partyMemberDatas.end() ? nullptr : &*member;
}

void BattleDataContainer::SetPartyMember(std::int32_t joinTime,
                                         const Ostravins::WebApi::Container::UserData& userData) {
    if (PartyMemberData* member = Find(userData.uID)) *member = {userData, joinTime};
    else partyMemberDatas.push_back({userData, joinTime});
}

void BattleDataContainer::UpdatePartyMemberLevel(std::uint32_t uID, std::uint32_t level, std::uint32_t battlePower) {
    if (PartyMemberData* member = Find(uID)) member->UpdateLevel(level, battlePower);
}

void BattleDataContainer::UpdatePartyMemberFriendStatus(std::uint32_t uID, std::uint32_t statusType) {
    if (PartyMemberData* member = Find(uID)) member->UpdateFriendStatus(statusType);
}
