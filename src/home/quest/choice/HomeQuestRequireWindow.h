#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class QuestData;
class TableContainer;
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins::Master {
struct EquipList;
struct QuestBattleList;
}  // namespace Ostravins::Master

/// One condition, ticked when it is met.
class HomeQuestRequireCondition : public Tavro::CustomBehaviour {
public:
    void Setup(bool isToggle, const std::string& text);

private:
    PART(engine::Toggle, checkBox);
    PART(engine::Text, conditionMsg);
};

/// What a quest asks of those who want to take it.
class HomeQuestRequireWindow : public Tavro::CustomBehaviour {
public:
    struct Condition {
        std::string conditionString;
        bool fillCondition = false;
    };
    using Equipments = engine::List<Ostravins::WebApi::Container::Equipment>;
    using EquipTable = Quon::BinarySheet::Accessor<Ostravins::Master::EquipList>;

    bool Setup(const QuestData& questData, const TableContainer& tables);
    void Reset();
    bool SetCondition(const Ostravins::Master::QuestBattleList& quest, const TableContainer& tables);
    void SetConditionList(const std::vector<Condition>& conditions);
    void Close();

    /// Whether all of them are of these rarities; what the table doesn't have is not asked.
    static bool GetWeaponEquipmentCondition(std::uint32_t minRare, std::uint32_t maxRare, const EquipTable& table,
                                            const Equipments& equipments);
    static bool GetArmorEquipmentCondition(std::uint32_t minRare, std::uint32_t maxRare, const EquipTable& table,
                                           const Equipments& equipments) {
        return GetWeaponEquipmentCondition(minRare, maxRare, table, equipments);
    }

private:
    PART(engine::ScrollRect, scrollRect);
    PART(engine::SceneObject, listContent, "scrollRect/Viewport/Content");
    PART(engine::SceneObject, bottomTrans);  // stays below the rows
    PART(engine::Text, conditionName);
    PART(engine::Text, jobCondition);
    PART(engine::Text, jobLvCondition);
    PART(HomeQuestRequireCondition, baseConditionItem);
    std::uint32_t questID = 0;
};
