#include "battle/scene/BattleDataContainer.h"

#include <algorithm>
#include <utility>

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

const BattleDataContainer::Party& BattleDataContainer::PartyOf(std::uint32_t actorId) {
    static const Party none;
    for (const Party& party : parties)
        if (std::ranges::count(party.Members, actorId) != 0) return party;
    return none;
}

std::vector<std::uint32_t> BattleDataContainer::SetParty(std::uint16_t id, const std::vector<std::uint32_t>& members) {
    std::vector<std::uint32_t> before;
    for (Party& party : parties) {
        if (party.Id == id) before = std::exchange(party.Members, {});
        std::erase_if(party.Members, [&](std::uint32_t one) { return std::ranges::count(members, one) != 0; });
    }
    if (id != 0) parties.push_back({id, members});
    std::erase_if(parties, [](const Party& party) { return party.Members.empty(); });
    return before;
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
