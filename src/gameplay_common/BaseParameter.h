#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "gameplay_common/ActorType.h"

struct StatusEffectValue;

namespace Ostravins {

struct ActorParameter;
struct SubWeaponParameter;
namespace Master {
struct MasterParameter;
}

/// The combat values of one source: a job's level, a piece of equipment, or sums of them.
struct BaseParameter {
    std::int64_t Hp = 0;
    std::int32_t Str = 0, Int = 0, Tec = 0, Cri = 0, Grd = 0, Mnd = 0, Def = 0;
    std::int32_t KnockbackDef = 0, KnockbackResist = 0, FaintDef = 0;
    std::int32_t FireAttack = 0, WaterAttack = 0, WindAttack = 0, EarthAttack = 0, LightAttack = 0, DarkAttack = 0;
    std::int32_t ElementAttackValue = 0;  // the largest of the six
    std::int32_t FireResist = 0, WaterResist = 0, WindResist = 0, EarthResist = 0, LightResist = 0, DarkResist = 0;
    std::int32_t KillerTarget = 0;    // a bit for each species that it works against
    AttackAttribute baseAttribute{};  // the element of the largest attack

    void SetFromMaster(const Master::MasterParameter& masterParameter);
    /// Finds the strongest element again; the first of equals.
    void SetElementAttackValue();
    /// Cri, KnockbackDef, KnockbackResist and FaintDef keep their values.
    void Reset();
    BaseParameter Clone() const { return *this; }
    void CopyFromNowParameters(const ActorParameter& sourceParam);
    void Add(const BaseParameter& sourceParam);
    void Add(const SubWeaponParameter& sourceParam);
    /// Turns the values into what the status effects, listed by kind, change of them.
    void SetCorrectionParam(std::span<const StatusEffectValue, 126> effectParams);
    std::string ToString() const;
};

/// Calls `visit` with each value, HP aside, that two records of combat values have in common.
template <class A, class B, class Visit>
void EachCombatValue(A& a, B& b, Visit visit) {
    visit(a.Str, b.Str);
    visit(a.Int, b.Int);
    visit(a.Def, b.Def);
    visit(a.Mnd, b.Mnd);
    visit(a.Tec, b.Tec);
    visit(a.Cri, b.Cri);
    visit(a.Grd, b.Grd);
    visit(a.FireAttack, b.FireAttack);
    visit(a.WaterAttack, b.WaterAttack);
    visit(a.WindAttack, b.WindAttack);
    visit(a.EarthAttack, b.EarthAttack);
    visit(a.LightAttack, b.LightAttack);
    visit(a.DarkAttack, b.DarkAttack);
    visit(a.FireResist, b.FireResist);
    visit(a.WaterResist, b.WaterResist);
    visit(a.WindResist, b.WindResist);
    visit(a.EarthResist, b.EarthResist);
    visit(a.LightResist, b.LightResist);
    visit(a.DarkResist, b.DarkResist);
}

}  // namespace Ostravins
