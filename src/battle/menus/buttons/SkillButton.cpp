#include "battle/menus/buttons/SkillButton.h"

#include <cmath>

#include "battle/hud/BattleAnim.h"
#include "engine/Clock.h"
#include "framework/AppManager.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/ShakeAnchored.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/Battle/SkillButton", SkillButton)

using ActionType = BattleActionButtonData::Type;

namespace {

float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }

SkillButton::DrawStateType DrawStateOf(SkillButton::Status status) {
    using Status = SkillButton::Status;
    using Draw = SkillButton::DrawStateType;
    switch (status) {
        case Status::Cast:
        case Status::Cooldown: return Draw::Timer;
        case Status::TargetCancel:
        case Status::BuildingCancel: return Draw::Cancel;
        case Status::CantUse: return Draw::CantUse;
        default: return Draw::NoneLogic;
    }
}

}  // namespace

void SkillButton::SetEmpty(const engine::MaterialPtr& skillMaterial) {
    SkillButtonBase::SetEmpty(skillMaterial);
    nameText->SetText("");
    numTextTM->SetText("");
    StatusTransition(Status::Standby);
}

void SkillButton::SetSkillInfo(const Data& action, bool copies, const engine::SpritePtr& sprite,
                               const engine::MaterialPtr& material, float scale) {
    SkillButtonBase::SetSkillInfo(action, copies, sprite, material, scale);
    if (SkillData() && SkillData()->ActionType == ActionType::Item) SetNumText();
    else numTextTM->SetText("");
}

void SkillButton::SetNumText() {
    const std::string text = MessageText("Msg_Public_10011900", SkillData()->Num);
    numTextTM->SetText(SkillData()->Num == 0 ? MessageText("Msg_Public_10011200", text) : text);
}

// --- what the player does

void SkillButton::SetPushAction(SkillAction useSkill, UseItemCallback useItem) {
    button->SetPushAction(engine::Bind(this, [this, useSkill, useItem] {
        if (!button->IsLongPressed()) Push(useSkill, useItem);  // the click that ends a long press is none
    }));
}

void SkillButton::SetLongPressAction(IndexAction action) {
    button->SetLongPressAction(engine::Bind(this, [this, action] {
        if (!IsPlayerTarget()) action(Index());
    }));
}

void SkillButton::SetSingleSelectCall(OpenSelect open, engine::Action close) {
    openSelect = std::move(open);
    closeSelect = std::move(close);
}

void SkillButton::Push(const SkillAction& useSkill, const UseItemCallback& useItem) {
    if (!SkillData() || SkillData()->ActionType == ActionType::None) return;
    if (status == Status::BuildingCancel) return RunBuildingCancel();
    if (status == Status::TargetCancel) return closeSelect();
    if (status != Status::Standby) return;
    if (IsPlayerTarget()) closeSelect();
    SkillButtonAction(useSkill, useItem);
}

void SkillButton::SkillButtonAction(const SkillAction& useSkill, const UseItemCallback& useItem) {
    if (IsEmpty()) return;
    if (SkillData()->ActionType == ActionType::Skill) {
        if (SkillData()->IsSingleTarget) return ChooseTarget(useSkill);
        ShakeButton();
        return useSkill(this, 0);
    }
    if (SkillData()->Num == 0) return;
    ShakeButton();
    if (!useItem(this)) return;
    SkillData()->UseItem();
    if (SkillData()->Num == 0) CantUse();
    SetNumText();
}

void SkillButton::ChooseTarget(const SkillAction& useSkill) {
    const BattleActionButtonData& skill = *SkillData();
    openSelect(engine::Bind(this,
                            [this, useSkill](std::uint32_t playerId) {
                                CancelSkill();
                                ShakeButton();
                                useSkill(this, playerId);
                            }),
               skill.HealStAttribute, {skill.Image, skill.Name, skill.Desc});
    StatusTransition(Status::TargetCancel);
}

void SkillButton::OnBeginDrag(engine::PointerEvent& event) {
    dragStartPos = event.position;
    pressingTime = 0;
}
void SkillButton::OnDrag(engine::PointerEvent&) { pressingTime += engine::Clock::Get().DeltaSeconds(); }
void SkillButton::OnEndDrag(engine::PointerEvent& event) {
    const engine::Vec2 way = event.position - dragStartPos;
    if (pressingTime <= successTime && !IsPlayerTarget() && !IsLockFlick() && way.y >= successDistanceY &&
        std::abs(way.x) <= successDistanceX)
        onFlick(Index());
}

void SkillButton::ShakeButton() {
    engine::Complete(shaking);  // back to its place
    shaking = engine::Play(ShakeAnchored(Object(), Object()->AnchoredPosition(), 10, 0.2, 30, 90, true));
}

// --- what becomes of the action

void SkillButton::ReadySkill() {
    StatusTransition(Status::Ready);
    activeAnim->StartAnim(false, true);
}
void SkillButton::ExecuteSkill() {
    if (SkillData() && !SkillData()->IsCantUse()) StatusTransition(Status::Cooldown);
}
void SkillButton::CancelSkill() {
    if (status == Status::Ready || status == Status::Cast) StatusTransition(Status::Standby);
}
void SkillButton::ExeceuteBuilding() {
    activeAnim->StartAnim(false, true);
    ShakeButton();
    CantUse();
}
void SkillButton::OnStartBuilding() {
    CancelSkill();
    ShakeButton();
}
void SkillButton::ResetCoolTime() {
    if (status != Status::Cooldown) return;
    statusTime = 0;
    SkillData()->CurCooldownTime = 0;
}

void SkillButton::StatusUpdate() {
    const BattleActionButtonData* action = SkillData().get();
    StatusTransition(action && action->IsCantUse()           ? Status::CantUse
                     : action && action->CurCooldownTime > 0 ? Status::Cooldown
                     : action && IsActive()                  ? Status::Standby
                                                             : Status::Inactive);
}

void SkillButton::StatusTransition(Status next) {
    LeaveStatus();
    status = next;
    EnterStatus();
    Draw(DrawStateOf(next), false);
}

void SkillButton::EnterStatus() {
    switch (status) {
        case Status::Cast: statusTime = SkillData() ? SkillData()->CastTime : 0; break;
        case Status::Cooldown:
            OnClickLockFlg(LockFlg::Generic);
            OffLongPressLockFlg(LockFlg::Generic);
            break;
        case Status::Inactive:
        case Status::CantUse: OnButtonLockFlg(LockFlg::Generic); break;
        case Status::TargetCancel: OnLongPressLockFlg(LockFlg::Generic); break;
        case Status::SwitchAnim:
            OnButtonLockFlg(LockFlg::SwitchAnim);
            animObjRoot->SetActive(true);
            myAnimation->Play();
            ctFullAnim->StopAnim(true);
            activeAnim->StopAnim(true);
            break;
        case Status::BuildingCancel:
            OnLongPressLockFlg(LockFlg::Generic);
            OnFlickLockFlg(LockFlg::Generic);
            break;
        default: break;
    }
}

void SkillButton::LeaveStatus() {
    switch (status) {
        case Status::Cooldown:
        case Status::Inactive:
        case Status::CantUse: OffButtonLockFlg(LockFlg::Generic); break;
        case Status::TargetCancel: OffLongPressLockFlg(LockFlg::Generic); break;
        case Status::SwitchAnim:
            OffButtonLockFlg(LockFlg::SwitchAnim);
            animObjRoot->SetActive(false);
            break;
        case Status::BuildingCancel:
            OffLongPressLockFlg(LockFlg::Generic);
            OffFlickLockFlg(LockFlg::Generic);
            break;
        default: break;
    }
}

void SkillButton::UpdateLogic() {
    UpdateStatus();
    if (drawState == DrawStateType::Timer) SetCoolDown(timerValue);
}

void SkillButton::UpdateStatus() {
    const BattleActionButtonData* action = SkillData().get();
    switch (status) {
        case Status::Standby:
            if (!IsActive()) StatusTransition(Status::Inactive);
            break;
        case Status::Cast:
            if (!action) break;
            if (action->CastTime > 0) statusTime -= Quon::Sys::AppManager::GetLimitedDeltaTime(2);
            timerValue = Share(statusTime, action->CooldownTime);
            break;
        case Status::Cooldown:
            statusTime = action ? action->CurCooldownTime : 0;
            timerValue = action ? Share(statusTime, action->CooldownTime) : 0;
            if (statusTime > 0) break;
            StatusTransition(Status::Standby);
            ctFullAnim->StartAnim(false, true);
            break;
        case Status::Inactive:
            if (IsActive()) StatusTransition(Status::Standby);
            break;
        case Status::TargetCancel:
            if (!IsPlayerTarget()) StatusTransition(IsActive() ? Status::Standby : Status::Inactive);
            break;
        case Status::SwitchAnim:
            if (!myAnimation->IsPlaying()) StatusUpdate();
            break;
        default: break;
    }
}

// --- how it looks

/// A seal covers whatever the action does meanwhile.
void SkillButton::Draw(DrawStateType next, bool isForced) {
    if (!isForced && drawState == DrawStateType::Seal && next != DrawStateType::Seal) return;
    switch (drawState) {
        case DrawStateType::Timer:
        case DrawStateType::CantUse: ShowGauge(false); break;
        case DrawStateType::Cancel:
            if (SkillData()) SetNameText(SkillData()->Name);
            break;
        case DrawStateType::Seal: SetSealInactive(); break;
        default: break;
    }
    drawState = next;
    switch (next) {
        case DrawStateType::Timer: ShowGauge(true); break;
        case DrawStateType::Cancel: SetNameText(MessageText("Msg_Public_10008800")); break;
        case DrawStateType::CantUse:
            ShowGauge(true);
            SetCoolDown(1);
            break;
        case DrawStateType::Seal: SetSealActive(); break;
        default: break;
    }
}

void SkillButton::SealActivate() {
    Draw(DrawStateType::Seal, false);
    OnButtonLockFlg(LockFlg::Seal);
    if (status == Status::TargetCancel) closeSelect();
}
void SkillButton::SealInactivate() {
    Draw(DrawStateOf(status), true);
    OffButtonLockFlg(LockFlg::Seal);
}

// --- locks

void SkillButton::Lock(std::uint32_t& locks, LockFlg flag) {
    locks |= 1u << static_cast<int>(flag);
    UpdateButtonActive();
}
void SkillButton::Unlock(std::uint32_t& locks, LockFlg flag) {
    locks &= ~(1u << static_cast<int>(flag));
    UpdateButtonActive();
}
void SkillButton::OnButtonLockFlg(std::uint32_t tapFlg, std::uint32_t longTapFlg) {
    clickLockFlg |= tapFlg;
    longPressLockFlg |= longTapFlg;
    UpdateButtonActive();
}
void SkillButton::OffButtonLockFlg(std::uint32_t tapFlg, std::uint32_t longTapFlg) {
    clickLockFlg &= ~tapFlg;
    longPressLockFlg &= ~longTapFlg;
    UpdateButtonActive();
}
void SkillButton::ForceButtonActivate() {
    clickLockFlg = longPressLockFlg = flickLockFlg = 0;
    UpdateButtonActive();
}
void SkillButton::UpdateButtonActive() {
    button->SetEnableClick(clickLockFlg == 0);
    button->SetEnableLongPress(longPressLockFlg == 0);
}
