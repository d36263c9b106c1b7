#include "realtime/DamageCommand.h"

#include "battle/actors/OstravinsDamageParameter.h"

using Bits = Ostravins::OstravinsDamageParameter;

void DamageCommand::SetAttribute(std::int32_t value) {
    attribute = value;
    IsMiss = value & Bits::MissAttribute;
    IsCritical = value & Bits::CriticalAttribute;
    IsHpHeal = value & Bits::HealAttribute;
    IsStHeal = value & Bits::StHealAttribute;
    IsHeal = IsHpHeal || IsStHeal;
    IsWince = value & Bits::WinceAttribute;
    IsKnockBack = value & Bits::KnockBackAttribute;
    IsBlow = value & Bits::BlowAttribute;
    IsGuard = value & Bits::GuardAttribute;
    IsFaint = value & Bits::FaintAttribute;
    IsFaintForceFinish = value & Bits::FaintForceFinishAttribute;
    IsResist = value & Bits::ResistAttribute;
    IsBarrier = value & Bits::BarrierAttribute;
    IsMinimumKnockBack = value & Bits::MinimumKnockBackAttribute;
    IsHealDispOff = value & Bits::HealDispOff;
    IsBarrierBreak = value & Bits::BarrierBreakAttribute;
}

void DamageCommand::SetHealAttribute(std::int32_t value) {
    healAttribute = value;
    IsHealPoison = value & Bits::PoisonAttribute;
    IsHealParalysis = value & Bits::ParalysisAttribute;
    IsHealDarkness = value & Bits::DarknessAttribute;
    IsHealCurse = value & Bits::CurseAttribute;
    IsHealSilence = value & Bits::SilenceAttribute;
    IsHealSeal = value & Bits::SealAttribute;
}
