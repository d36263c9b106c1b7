#pragma once

#include <vector>

#include "battle/world/MapEvent.h"
#include "gameplay_common/RewardUtil.h"

class BattleSceneManager;
class TreasureBoxObject;

/// A chest that one player can open, once; some need a key. What it looks like is another object.
class TreasureBox : public MapEvent {
public:
    enum class State : int { Close, Open };
    struct TreasureItem {
        std::uint8_t itemCategory = 0;
        std::uint32_t itemId = 0, itemNum = 0;
    };

    TreasureBox() { eventType = EventType::TreasureBox; }
    void OnMade() { SetTouchable(false); }
    void Init(std::uint8_t areaId, std::uint8_t pointId, TreasureBoxObject* model);
    void Activate(std::vector<TreasureItem> items, bool isActive, bool isNeedKey);
    void SetModelObject(TreasureBoxObject* model);
    void CloseTreasureBox();
    void OpenTreasureBox();
    void PickItem() { OpenTreasureBox(); }
    void TouchTreasureBox(BattleSceneManager& hub);
    /// Silently when a player comes back who had opened it.
    void GetReward(BattleSceneManager& hub, bool isSilent);
    void RecoverBox(BattleSceneManager& hub) { GetReward(hub, true); }
    void OnTriggerExit(engine::Collider& other);
    const std::vector<TreasureItem>& ItemList() const { return itemList; }
    State CurState() const { return curState; }
    PROPERTY(std::uint8_t, AreaId, 0)
    PROPERTY(std::uint8_t, PointId, 0)
    PROPERTY(bool, IsNeedKey, false)

private:
    void AskForKey(BattleSceneManager& hub);
    /// What is in it, and a line of text for each.
    std::vector<RewardUtil::RewardData> Rewards(BattleSceneManager& hub) const;
    PART(engine::Collider, hitCollider, ".");
    engine::Ref<TreasureBoxObject> modelObject;
    std::vector<TreasureItem> itemList;
    bool isTouch = false, inProcess = false, isActive = false;
    State curState = State::Close;
};
