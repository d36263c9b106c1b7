#pragma once

#include <cstdint>

#include "battle/menus/buttons/SkillButtonBase.h"
#include "engine/Animation.h"
#include "engine/Tween.h"

class BattleAnim;

/// A skill or an item that is used by a tap. It follows the life of its action and shows it; whoever owns it decides
/// what happens, steps it and tells it what became of the action.
class SkillButton : public SkillButtonBase {
public:
    enum class Status : int {
        Standby,
        Ready,
        Cast,
        Cooldown,
        Inactive,
        TargetCancel,
        CantUse,
        SwitchAnim,
        BuildingCancel
    };
    enum class DrawStateType : int { NoneLogic, Timer, Cancel, CantUse, Seal };
    enum class LockFlg : int { Generic, Seal, SwitchAnim };
    struct SkillParams {
        std::string Image, Name, Desc;
    };
    using SkillAction = engine::Callback<void(SkillButton*, std::uint32_t playerId)>;
    using UseItemCallback = engine::Callback<bool(SkillButton*)>;  // whether it was used
    using IndexAction = engine::Callback<void(int)>;
    using ChosenAction = engine::Callback<void(std::uint32_t playerId)>;
    using OpenSelect = engine::Callback<void(ChosenAction, std::int32_t healStAttribute, const SkillParams&)>;
    static constexpr float successTime = 1, successDistanceX = 60, successDistanceY = 100;  // of a flick

    // --- what its owner decides
    void SetPushAction(SkillAction useSkill, UseItemCallback useItem);
    void SetLongPressAction(IndexAction action);
    void SetFlickAction(IndexAction action) { onFlick = std::move(action); }
    void SetSingleSelectCall(OpenSelect open, engine::Action close);
    void SetBuildingCancelCallback(engine::Action callback) { buildingCancelAction = std::move(callback); }
    void RunBuildingCancel() { buildingCancelAction(); }
    PROPERTY(int, Index, 0)
    PROPERTY(bool, IsPlayerTarget, false)  // a target is being chosen

    void SetEmpty(const engine::MaterialPtr& skillMaterial = nullptr) override;
    void SetSkillInfo(const Data& action, bool copies, const engine::SpritePtr& sprite,
                      const engine::MaterialPtr& material, float scale) override;
    void SetNumText();
    void UpdateLogic();

    // --- what becomes of the action
    void ReadySkill();
    void CastSkill() { StatusTransition(Status::Cast); }
    void ExecuteSkill();
    void CancelSkill();
    void CantUse() { StatusTransition(Status::CantUse); }
    void ReadyBuilding() { StatusTransition(Status::BuildingCancel); }
    void ExeceuteBuilding();
    void OnStartBuilding();
    void PlaySwitchAnim() { StatusTransition(Status::SwitchAnim); }
    void StatusUpdate();
    void StatusTransition(Status next);
    void ResetCoolTime();
    bool IsState(Status value) const { return status == value; }
    void SealActivate();
    void SealInactivate();
    void ShakeButton();

    // --- locks on taps, long presses and flicks, which hold until the last one is taken off
    void OnButtonLockFlg(LockFlg flag) { Lock(clickLockFlg, flag), Lock(longPressLockFlg, flag); }
    void OffButtonLockFlg(LockFlg flag) { Unlock(clickLockFlg, flag), Unlock(longPressLockFlg, flag); }
    /// Several at once, a bit for each LockFlg.
    void OnButtonLockFlg(std::uint32_t tapFlg, std::uint32_t longTapFlg);
    void OffButtonLockFlg(std::uint32_t tapFlg, std::uint32_t longTapFlg);
    void OnClickLockFlg(LockFlg flag) { Lock(clickLockFlg, flag); }
    void OffClickLockFlg(LockFlg flag) { Unlock(clickLockFlg, flag); }
    void OnLongPressLockFlg(LockFlg flag) { Lock(longPressLockFlg, flag); }
    void OffLongPressLockFlg(LockFlg flag) { Unlock(longPressLockFlg, flag); }
    void OnFlickLockFlg(LockFlg flag) { Lock(flickLockFlg, flag); }
    void OffFlickLockFlg(LockFlg flag) { Unlock(flickLockFlg, flag); }
    void ForceButtonActivate();
    bool IsLockFlick() const { return flickLockFlg != 0; }

    void OnBeginDrag(engine::PointerEvent& event);
    void OnDrag(engine::PointerEvent& event);
    void OnEndDrag(engine::PointerEvent& event);

private:
    void Push(const SkillAction& useSkill, const UseItemCallback& useItem);
    void SkillButtonAction(const SkillAction& useSkill, const UseItemCallback& useItem);
    void ChooseTarget(const SkillAction& useSkill);
    void EnterStatus();
    void UpdateStatus();
    void LeaveStatus();
    void Draw(DrawStateType next, bool isForced);
    void Lock(std::uint32_t& locks, LockFlg flag);
    void Unlock(std::uint32_t& locks, LockFlg flag);
    void UpdateButtonActive();

    PART(engine::SceneObject, animObjRoot, "button/");
    PART(engine::ClipPlayer, myAnimation, "animObjRoot");
    PART(BattleAnim, ctFullAnim, "button/");
    PART(BattleAnim, activeAnim, "button/");

    Status status = Status::Standby;
    DrawStateType drawState = DrawStateType::NoneLogic;
    float statusTime = 0;  // seconds that are left of the cast or the cool-down
    float timerValue = 0;
    OpenSelect openSelect;
    engine::Action closeSelect, buildingCancelAction;
    IndexAction onFlick;
    std::uint32_t clickLockFlg = 0, longPressLockFlg = 0, flickLockFlg = 0;  // a bit for each LockFlg
    engine::Vec2 dragStartPos{0, 0};
    float pressingTime = 0;
    engine::TweenHandle shaking;
};
