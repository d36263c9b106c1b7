#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/PickingPoint.h"
#include "battle/world/TreasureBox.h"
#include "gameplay_common/RewardUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/ActionHistoryManager.h"

void Player::OnTriggerEnter(engine::Collider& other) {
    auto* event = other.Object()->Get<MapEvent>();
    if (!event || !bsm || resultType != BattleResultType::None) return;
    switch (event->Type()) {
        case MapEvent::EventType::BasePointRecover:
            if (IsControlPlayer() && CurState() != State::Dead && CurState() != State::AreaChange) SetIsBasePoint(true);
            break;
        case MapEvent::EventType::Inviolability: isInviolabilityIn = true; break;
        case MapEvent::EventType::Picking:
            if (auto* point = dynamic_cast<PickingPoint*>(event); point && CanTakeTreasure()) Pick(*point);
            break;
        case MapEvent::EventType::TreasureBox:
            if (auto* box = dynamic_cast<TreasureBox*>(event); box && CanTakeTreasure()) box->TouchTreasureBox(*bsm);
            break;
        case MapEvent::EventType::AreaChange:
            if (auto* point = dynamic_cast<AreaChangePoint*>(event)) EnterAreaChangePoint(*point);
            break;
    }
}

void Player::OnTriggerExit(engine::Collider& other) {
    const auto* event = other.Object()->Get<MapEvent>();
    if (event && event->Type() == MapEvent::EventType::BasePointRecover) SetIsBasePoint(false);
    if (event && event->Type() == MapEvent::EventType::Inviolability) isInviolabilityIn = false;
    if (event && event == reserverdAreaChangePoint.Get()) reserverdAreaChangePoint = nullptr;
}

/// Others take theirs on their own devices.
bool Player::CanTakeTreasure() const { return IsControlPlayer() && bsm->BattleTreasureManager()->IsTreasureGettable(); }

void Player::Pick(PickingPoint& point) {
    using Ostravins::RewardCategory;
    const ::TableContainer& tables = *bsm->TableContainer();
    const std::vector<PickingPoint::PickingItem> items = point.ItemList();
    point.PickItem();
    std::vector<std::string> messages;
    std::vector<RewardUtil::RewardData> rewards;
    for (const auto& [id, amount] : items) {
        Ostravins::Master::ItemList row;
        if (!tables.GetItemList(id, row)) continue;
        const bool isSpecial = static_cast<Ostravins::ItemCategory>(row.Category) == Ostravins::ItemCategory::Special;
        RewardUtil::RewardData& reward = rewards.emplace_back();
        RewardUtil::GetRewardData(tables, id, amount, isSpecial ? RewardCategory::Special : RewardCategory::Material, 0,
                                  false, false, reward);
        messages.push_back(RewardUtil::GetRewardItemMessage(reward.ItemCategory, reward.Name, amount));
    }
    bsm->BattleTreasureManager()->AddTreasure(rewards);
    bsm->RegistCommonMessages(messages, true);
    bsm->ActionHistoryManager()->RegistPickingCommand(
        bsm->GameFrame(), bsm->GameTime(), point.AreaId(), point.PointId());
    bsm->OnPicking(*Object(), rewards);
}

void Player::EnterAreaChangePoint(AreaChangePoint& point) {
    if (!IsControlPlayer()) return;
    reserverdAreaChangePoint = nullptr;
    switch (CurState()) {
        case State::Idle:
        case State::Move:
        case State::BuildingMove: areaChangeCallback(ActorId(), point); break;
        case State::KnockBack:
        case State::Blow:
        case State::Held:  // he doesn't go there himself
        case State::Dead:
        case State::AreaChange: break;
        default: reserverdAreaChangePoint = &point;  // if he still stands there when he can walk again
    }
}

void Player::AreaChange(std::uint8_t areaId, Vec3 position) {
    if (IsReadyBuilding()) CancelReadyBuilding(false);
    jumpTargetAreaId = areaId;
    jumpTargetPosition = position;
    if (IsControlPlayer()) {
        if (MapArea* home = bsm->MapManager()->GetHomeArea()) {
            if (areaId == bsm->MapManager()->MapHomeAreaId()) home->PlayBasePointEffect();
            else home->StopBasePointEffect();
        }
        LockOnTarget(nullptr);
    } else if (IsDead()) {
        SetNextState(State::Revive);
    }
    To(&Player::AreaChangeLogic);
    isJumping = true;
}

/// Wherever the way there was cut short, the player arrives: others have moved it already, and the screen is dark.
void Player::Arrive() {
    if (!std::exchange(isJumping, false)) return;
    SetAreaId(jumpTargetAreaId);
    SetPosition(jumpTargetPosition);
    if (IsControlPlayer()) finishAreaChangeCallback();
}

bool Player::AreaChangeLogic(Signal signal) {
    constexpr std::int32_t jumpFrames = 300;
    if (signal == Signal::Enter) {
        if (!IsDead()) {
            animationController->Reset();
            animationController->Next();
        }
        SetCurState(State::AreaChange);
        ForceMoveStop();
        reserverdAreaChangePoint = nullptr;
        isAdded = false;  // steps of the area that he leaves
        taken.Take({this, &Player::SetOutOfReach});
        jumpEndFrame = bsm->ClientRoomFrame() + jumpFrames;
    } else if (signal == Signal::Exit) {
        Arrive();
    } else if (bsm->ClientRoomFrame() > jumpEndFrame) {
        Arrive();
        if (NextState() == State::Revive) {
            SetNextState(State::Idle);
            ExecuteRevive(false);
        } else if (isStatusDead) {
            Stop();
        } else {
            To(&Player::IdleLogic);
        }
    }
    return true;
}
