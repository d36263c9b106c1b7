#pragma once

#include <cstdint>
#include <span>

#include "gameplay_common/BattleTime.h"

/// What a status effect adds to one kind of value: a flat amount and a percentage.
struct StatusEffectValue {
    enum class EffectType : int { None, Buff, Debuff };

    std::int32_t Percent = 0;
    std::int32_t Value = 0;

    /// Passives count in percent of the whole, buffs in percent more or less.
    void Reset(bool isPassive) {
        Percent = isPassive ? 100 : 0;
        Value = 0;
    }
    EffectType GetEffectType() const { return Value > 0 || Percent >= 1 ? EffectType::Buff : EffectType::Debuff; }
    /// `kind` is the master data's: 2 for a percentage.
    void Add(std::int32_t value, std::int8_t kind) { (kind == 2 ? Percent : Value) += value; }
};

/// A buff or debuff of one kind.
struct BuffController_BuffData : StatusEffectValue {
    std::uint32_t SourceId = 0;
    bool IsActive = false;
    std::uint32_t EndFrame = 0;    // in room frames
    std::uint16_t TargetType = 0;  // its kind, and the number of its slot
    RoomFrame PrevFrame{};         // of the last regeneration, 0 before the first
    std::int32_t Interval = 0;     // between regenerations
    std::int32_t ApplyValue = 0;   // HP regenerated in this frame
    bool IsForceOverWrite = false;

    /// The source and IsForceOverWrite stay.
    void Reset(bool isPassive);
    /// Of the damage that somebody takes, less is better.
    EffectType GetEffectType() const;
};

/// An amount for each kind of status effect, by its number.
using StatusEffectValues = std::span<StatusEffectValue, 126>;
using ConstStatusEffectValues = std::span<const StatusEffectValue, 126>;
using BuffDatas = std::span<const BuffController_BuffData, 126>;
