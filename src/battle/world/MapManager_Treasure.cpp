#include <algorithm>

#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/TreasureBoxObject.h"
#include "realtime/TreasureMessages.h"

void MapManager::ActivatePickingPoint(const Ostravins::MapActivatePickingPointSocketType& message) {
    const MapArea* area = GetMapArea(message.AreaId);
    const auto* place = area ? area->GetPickingSpawnPoint(message.PointId) : nullptr;
    if (!place) return;
    std::vector<PickingPoint::PickingItem> items;
    const std::size_t count =
        std::min({std::size_t{message.ItemListLength}, message.ItemIdList.size(), message.ItemNumList.size()});
    for (std::size_t i = 0; i < count; ++i) items.push_back({message.ItemIdList[i], message.ItemNumList[i]});
    place->PickingPoint()->Init(*bsm, message.AreaId, message.PointId);
    place->PickingPoint()->Activate(std::move(items), message.AreaId == ActiveAreaId());
}

void MapManager::SwitchPickingPointEffect(std::uint8_t areaId, bool isOn) {
    const MapArea* area = GetMapArea(areaId);
    if (!area) return;
    for (const auto& place : area->GetAllPickingSpawnPoints()) {
        PickingPoint* point = place ? place->PickingPoint() : nullptr;
        if (!point || !point->IsActive()) continue;
        if (isOn) point->PlayEffect();
        else point->StopEffect(true);
    }
}

// --- chests

TreasureBoxObject* MapManager::CreateTreasureBoxObject(const TreasureBox* box, bool isNeedKey) {
    const auto& model = isNeedKey ? treasureBoxModel2 : treasureBoxModel1;
    auto* made = treasureBoxPrefab ? engine::Instantiate(treasureBoxPrefab->Root(), Object()) : nullptr;
    auto* look = made ? made->Get<TreasureBoxObject>() : nullptr;
    if (!look) return nullptr;
    look->Init();
    look->SetNeedKey(isNeedKey);
    look->SetupModel(model ? engine::Instantiate(model->Root()) : nullptr);
    if (box) {
        look->SetPosition(box->Object()->Position());
        look->SetRotation(box->Object()->Rotation());
    }
    return look;
}

void MapManager::ActivateQuestTreasureBox(const Ostravins::MapActivateQuestTreasureBoxSocketType& message) {
    const MapArea* area = GetMapArea(message.AreaId);
    const auto* place = area ? area->GetTreasureBoxSpawnPoint(message.PointId) : nullptr;
    if (!place) return;
    TreasureBox* box = place->TreasureBox();
    std::vector<TreasureBox::TreasureItem> items;
    const std::size_t count = std::min({std::size_t{message.ItemListLength}, message.ItemIdList.size(),
                                        message.ItemNumList.size(), message.ItemCategoryList.size()});
    for (std::size_t i = 0; i < count; ++i)
        items.push_back({message.ItemCategoryList[i], message.ItemIdList[i], message.ItemNumList[i]});
    box->Init(message.AreaId, message.PointId, nullptr);
    box->Activate(std::move(items), true, message.IsNeedKey);
    treasureBoxList.push_back(box);

    // Of each kind there are as many to be seen as the fullest area needs.
    const auto isAlike = [&](const engine::Ref<TreasureBox>& other) {
        return other->AreaId() == message.AreaId && other->IsNeedKey() == message.IsNeedKey;
    };
    auto& idle = Idle(message.IsNeedKey);
    if (static_cast<std::ptrdiff_t>(idle.size()) >= std::ranges::count_if(treasureBoxList, isAlike)) return;
    if (auto* look = CreateTreasureBoxObject(nullptr, message.IsNeedKey)) {
        look->Object()->SetActive(false);
        idle.push_back(look);
    }
}

void MapManager::ActivateWorldTreasureBox(BattleSceneManager&, std::span<const std::uint32_t> treasureIds,
                                          std::span<const std::uint8_t> isNeedKeys) {
    constexpr std::uint8_t worldArea = 1;
    const MapArea* area = GetMapArea(worldArea);
    if (!area) return;
    for (std::size_t i = 0; i < std::min(treasureIds.size(), isNeedKeys.size()); ++i) {
        const auto pointId = static_cast<std::uint8_t>(i + 1);
        const auto* place = area->GetTreasureBoxSpawnPoint(pointId);
        if (!place) continue;
        TreasureBox* box = place->TreasureBox();
        const bool isNeedKey = isNeedKeys[i] != 0;
        box->Init(worldArea, pointId, CreateTreasureBoxObject(box, isNeedKey));
        box->Activate({}, treasureIds[i] != 0, isNeedKey);
        treasureBoxList.push_back(box);
    }
}

void MapManager::SwitchTreasureBoxObject(std::uint8_t nextAreaId) {
    for (const auto& look : activeTreasureBoxObjects) {
        look->Object()->SetActive(false);
        Idle(look->IsNeedKey()).push_back(look);
    }
    activeTreasureBoxObjects.clear();
    for (const auto& box : treasureBoxList)
        if (box->AreaId() == ActiveAreaId()) box->SetModelObject(nullptr);
    for (const auto& box : treasureBoxList) {
        auto& idle = Idle(box->IsNeedKey());
        if (box->AreaId() != nextAreaId || idle.empty()) continue;
        TreasureBoxObject* look = idle.back();
        idle.pop_back();
        activeTreasureBoxObjects.push_back(look);
        look->Object()->SetActive(true);
        look->SetPosition(box->Object()->Position());
        look->SetRotation(box->Object()->Rotation());
        box->SetModelObject(look);
    }
}

void MapManager::RecoverTreasureBox(std::span<const std::uint8_t> pointIds) {
    for (const std::uint8_t id : pointIds)
        if (const auto box = std::ranges::find(
                treasureBoxList, id, [](const engine::Ref<TreasureBox>& one) { return one->PointId(); });
            box != treasureBoxList.end())
            (*box)->RecoverBox(*bsm);
}
