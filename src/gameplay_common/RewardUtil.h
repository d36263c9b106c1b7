#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"

class TableContainer;

/// Turns rewards of the master data into what screens show of them.
struct RewardUtil {
    struct RewardData {
        Ostravins::RewardCategory Category{};
        std::uint32_t ItemId = 0;
        std::uint32_t Amount = 0;  // 1 for equipment
        std::uint32_t Level = 0;
        std::uint32_t NameMsgId = 0;
        std::string Name;
        std::uint32_t DescMsgId = 0;  // a rune's is that of its name
        std::string Desc;
        std::uint8_t Rarity = 0;
        Ostravins::ItemCategory ItemCategory{};
        bool IsSelected = false;
        std::uint32_t WorldTreasureId = 0;

        RewardData Clone() const { return *this; }
    };

    /// Appends the rewards of a box in the order of its rows. An "except" leaves that text out.
    static void GetRewardBoxData(const TableContainer& tables, std::uint32_t rewardBoxId, bool expectNameString,
                                 bool expectDescString, std::vector<RewardData>& rewards);
    static void GetRewardData(const TableContainer& tables, std::uint32_t valueId, std::uint32_t amount,
                              Ostravins::RewardCategory category, std::uint32_t level, bool expectNameString,
                              bool expectDescString, RewardData& rewardData);
    static void GetEquipmentData(const TableContainer& tables, Ostravins::RewardCategory category,
                                 std::uint32_t valueId, std::uint32_t level, bool expectNameString,
                                 bool expectDescString, RewardData& rewardData);
    static std::string GetItemName(Ostravins::RewardCategory category, std::uint32_t nameMsgId);
    static std::string GetItemDesc(Ostravins::RewardCategory category, std::uint32_t descMsgId);
    /// One line: its kind, name and amount.
    static std::string GetRewardMessage(const RewardData& rewardData);
    static std::string GetRewardItemMessage(Ostravins::ItemCategory category, const std::string& name,
                                            std::uint32_t value);
};
