#include "home/quest/choice/HomeQuestRequireWindow.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/QuestData.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"

REGISTER_COMPONENT(HomeQuestRequireCondition)
REGISTER_TEMPLATE("UI/Home/HomeQuestRequireWindow", HomeQuestRequireWindow)

void HomeQuestRequireCondition::Setup(bool isToggle, const std::string& text) {
    checkBox->SetIsOn(isToggle);
    conditionMsg->SetText(text);
}

bool HomeQuestRequireWindow::Setup(const QuestData& questData, const TableContainer& tables) {
    if (questData.ID != questID) {
        Reset();
        if (Ostravins::Master::QuestBattleList quest; tables.Find(questData.ID, quest))
            return SetCondition(quest, tables);
    }
    Object()->SetLocalScale({1, 1, 1});
    scrollRect->SetEnabled(true);
    return true;
}

void HomeQuestRequireWindow::Reset() {
    while (listContent->ChildCount() > 0) engine::DestroyNow(listContent->Child(0));
}

bool HomeQuestRequireWindow::SetCondition(const Ostravins::Master::QuestBattleList&, const TableContainer&) {
    conditionName->Object()->SetActive(false);
    return true;
}

void HomeQuestRequireWindow::SetConditionList(const std::vector<Condition>& conditions) {
    conditionName->Object()->SetActive(true);
    const float height = baseConditionItem->Object()->Size().y;
    listContent->SetSizeDelta({0, height * static_cast<float>(conditions.size())});
    float top = 0;
    for (const Condition& condition : conditions) {
        engine::SceneObject* row = engine::Instantiate(baseConditionItem->Object(), listContent);
        row->SetActive(true);
        row->Get<HomeQuestRequireCondition>()->Setup(condition.fillCondition, condition.conditionString);
        row->SetLocalScale({1, 1, 1});
        row->SetLocalPosition({0, top, 0});
        top -= height;
        bottomTrans->SetLocalPosition(bottomTrans->LocalPosition() + engine::Vec3(0, top, 0));
    }
}

void HomeQuestRequireWindow::Close() {
    scrollRect->SetEnabled(false);
    Object()->SetLocalScale({0, 0, 0});
}

bool HomeQuestRequireWindow::GetWeaponEquipmentCondition(std::uint32_t minRare, std::uint32_t maxRare,
                                                         const EquipTable& table, const Equipments& equipments) {
    return std::ranges::all_of(equipments, [&](const auto& piece) {
        Ostravins::Master::EquipList row{};
        return !table.FindUInt32(piece.iID, row) || (row.Rarity >= minRare && row.Rarity <= maxRare);
    });
}
