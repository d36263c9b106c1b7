#include "battle/world/BuffController.h"

#include <algorithm>

#include "battle/actors/ActorParameter.h"
#include "masterdata/MasterEnumerations.h"
#include "realtime/WorldSyncMessages.h"

using Ostravins::AttackAttribute;
using Kind = Ostravins::Master::StatusEffectType;

namespace {
constexpr bool IsSlot(std::int64_t no) { return no >= 0 && no < BuffController::TargetMax; }
constexpr bool IsDamageTaken(int kind) {
    return kind == Kind::DamageCut || kind == Kind::PhysicsDamageCut || kind == Kind::MagicDamageCut;
}
constexpr bool IsElementAdd(int kind) { return kind >= Kind::FireAtkAdd && kind <= Kind::DarkAtkAdd; }
}  // namespace

void BuffController_BuffData::Reset(bool isPassive) {
    const BuffController_BuffData old = *this;
    *this = {};
    SourceId = old.SourceId;
    IsForceOverWrite = old.IsForceOverWrite;
    StatusEffectValue::Reset(isPassive);
}

StatusEffectValue::EffectType BuffController_BuffData::GetEffectType() const {
    if (!IsDamageTaken(TargetType)) return StatusEffectValue::GetEffectType();
    return Value < 0 || Percent < 0 ? EffectType::Buff : EffectType::Debuff;
}

void BuffController::Clear() {
    for (int no = 0; no < TargetMax; ++no) Clear(no);
    isBuffActive = false;
    SetBaseAttribute(AttackAttribute::Basic);
    SetElementValue(0);
    buffChecks = buffStatus = {};
}

void BuffController::Clear(std::int32_t no) {
    if (!IsSlot(no)) return;
    buffDatas[static_cast<std::size_t>(no)].Reset(false);
    UpdateBuffStatus(no, false, EffectType::None);
    ++changes;
}

void BuffController::UpdateBuffStatus(std::int32_t no, bool isActive, EffectType effectType) {
    const auto set = [&](Bits& bits, bool value) {
        std::uint8_t& byte = bits[static_cast<std::size_t>(no / 8)];
        const auto bit = static_cast<std::uint8_t>(1 << no % 8);
        byte = static_cast<std::uint8_t>(value ? byte | bit : byte & ~bit);
    };
    set(buffChecks, isActive);
    if (isActive) set(buffStatus, effectType == EffectType::Buff);
}

bool BuffController::Apply(const BuffData& buff) {
    if (!IsSlot(buff.TargetType)) return false;
    DenyBuff(buff.TargetType, buff.GetEffectType() == EffectType::Buff ? EffectType::Debuff : EffectType::Buff);
    BuffData& held = buffDatas[buff.TargetType];
    if (IsElementAdd(buff.TargetType)) {  // attacks have one added element at a time
        for (int other = Kind::FireAtkAdd; other <= Kind::DarkAtkAdd; ++other)
            if (other != buff.TargetType) Clear(other);
    }
    if (held.IsActive && !held.IsForceOverWrite &&
        (held.Value > buff.Value || (held.Value == buff.Value && buff.EndFrame < held.EndFrame)))
        return false;
    held = buff;
    held.IsActive = true;
    UpdateBuffStatus(buff.TargetType, true, buff.GetEffectType());
    isBuffActive = true;
    ++changes;
    return true;
}

void BuffController::DenyBuff(std::uint32_t targetType, EffectType denyEffectType) {
    for (int no = 0; no < TargetMax; ++no) {
        const BuffData& buff = buffDatas[static_cast<std::size_t>(no)];
        if (buff.TargetType == targetType && buff.GetEffectType() == denyEffectType) Clear(no);
    }
}

void BuffController::DenyAllBuff(EffectType denyEffectType) {
    for (int no = 0; no < TargetMax; ++no)
        if (buffDatas[static_cast<std::size_t>(no)].GetEffectType() == denyEffectType) Clear(no);
}

bool BuffController::IsActiveCheck(std::int32_t typeID) const {
    return IsSlot(typeID) && buffDatas[static_cast<std::size_t>(typeID)].IsActive;
}

void BuffController::GetBuffStatus(Bits& checks, Bits& status) const {
    checks = buffChecks;
    status = buffStatus;
}

void BuffController::StartMarge() {
    Clear();
    for (BuffData& buff : buffDatas) buff.Percent = 100;
}

void BuffController::Marge(const BuffController& other) {
    for (std::size_t no = 0; no < buffDatas.size(); ++no) {
        BuffData& sum = buffDatas[no];
        const BuffData& buff = other.buffDatas[no];
        sum.Value += buff.Value;
        sum.ApplyValue += buff.ApplyValue;
        sum.Percent += buff.Percent;
        sum.IsActive |= buff.IsActive;
        sum.TargetType = buff.TargetType;
    }
}

void BuffController::AddPercent(std::uint16_t type, std::int32_t percent) {
    if (!IsSlot(type)) return;
    buffDatas[type].Percent += percent;
    buffDatas[type].IsActive = true;
}

void BuffController::UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter) {
    if (!isBuffActive) return;
    isBuffActive = std::ranges::any_of(buffDatas, &BuffData::IsActive);

    BuffData& regene = buffDatas[Kind::Regene];
    if (regene.IsActive && Count(curRoomFrame) < static_cast<std::int64_t>(regene.EndFrame)) {
        if (regene.ApplyValue != 0) ++changes;
        regene.ApplyValue = 0;
        // Who has lost the last HP dies, even if the next regeneration comes before death does.
        if (curRoomFrame - regene.PrevFrame >= regene.Interval && actorParameter.Hp > 0) {
            regene.ApplyValue = static_cast<std::int32_t>(regene.Value + actorParameter.MaxHp * regene.Percent / 100);
            actorParameter.ApplyDamage(regene.ApplyValue, actorParameter.Hp + regene.ApplyValue, true, 0);
            regene.PrevFrame = regene.PrevFrame != RoomFrame{} ? regene.PrevFrame + regene.Interval : curRoomFrame;
            ++changes;
        }
    }

    SetBaseAttribute(AttackAttribute::Basic);
    SetElementValue(0);
    for (int i = 0; i < 6; ++i) {
        const BuffData& buff = buffDatas[static_cast<std::size_t>(Kind::FireAtkAdd + i)];
        const std::int32_t value = buff.Value * (buff.Percent + 100) / 100;
        if (!buff.IsActive || value <= ElementValue()) continue;
        SetBaseAttribute(static_cast<AttackAttribute>(i + 1));
        SetElementValue(value);
    }
}

void BuffController::SyncFromRelay(const Ostravins::WorldSyncActorSocketTypeBase& command) {
    const std::size_t count = std::min(command.BuffChecks.size(), command.BuffStatus.size());
    for (std::size_t no = 0; no < count * 8 && no < buffDatas.size(); ++no) {
        const int bit = 1 << no % 8;
        BuffData& buff = buffDatas[no];
        if (!(command.BuffChecks[no / 8] & bit) || buff.IsActive) continue;
        buff.IsActive = true;
        buff.IsForceOverWrite = true;  // how strong it is isn't told
        buff.TargetType = static_cast<std::uint16_t>(no);
        buff.Value = command.BuffStatus[no / 8] & bit ? IsDamageTaken(static_cast<int>(no)) ? -1 : 1 : 0;
    }
    ++changes;
}
