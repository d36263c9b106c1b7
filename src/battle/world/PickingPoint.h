#pragma once

#include <vector>

#include "battle/world/MapEvent.h"

class BattleSceneManager;

/// Where one player can gather something, once.
class PickingPoint : public MapEvent {
public:
    struct PickingItem {
        std::uint32_t itemId = 0, itemNum = 0;
    };
    static constexpr std::uint32_t EffectId = 10004;

    PickingPoint() { eventType = EventType::Picking; }
    void OnMade() { SetTouchable(false); }
    void Init(BattleSceneManager& hub, std::uint8_t areaId, std::uint8_t pointId);
    void Activate(std::vector<PickingItem> items, bool isPlayEffect);
    void PlayEffect();
    void StopEffect(bool isForce);
    void PickItem();
    const std::vector<PickingItem>& ItemList() const { return itemList; }
    PROPERTY(bool, IsActive, false)
    PROPERTY(std::uint8_t, AreaId, 0)
    PROPERTY(std::uint8_t, PointId, 0)

private:
    bool IsDugUp() const;
    PART(engine::Collider, hitCollider, ".");
    engine::Ref<BattleSceneManager> bsm;
    std::vector<PickingItem> itemList;
    std::uint32_t effectHandler = 0;
};
