#include "gameplay_common/BaseParameter.h"

#include "battle/actors/ActorParameter.h"
#include "battle/world/StatusEffectValue.h"
#include "engine/Strings.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"

namespace Ostravins {

using Kind = Master::StatusEffectType;

namespace {
constexpr auto copy = [](std::int32_t& to, std::int32_t from) { to = from; };
constexpr auto add = [](std::int32_t& to, std::int32_t from) { to += from; };
}  // namespace

void BaseParameter::SetFromMaster(const Master::MasterParameter& row) {
    Hp = row.HP;
    EachCombatValue(*this, row, copy);
    KnockbackResist = row.KnockBackResist;
    KnockbackDef = row.KnockBackDef;
    FaintDef = row.FaintResist;
    KillerTarget = row.Killer;
    SetElementAttackValue();
}

void BaseParameter::SetElementAttackValue() {
    baseAttribute = AttackAttribute::Basic;
    ElementAttackValue = 0;
    int element = 0;
    for (const std::int32_t attack : {FireAttack, WaterAttack, WindAttack, EarthAttack, LightAttack, DarkAttack}) {
        ++element;
        if (attack <= ElementAttackValue) continue;
        ElementAttackValue = attack;
        baseAttribute = static_cast<AttackAttribute>(element);
    }
}

void BaseParameter::Reset() {
    BaseParameter empty;
    empty.Cri = Cri;
    empty.KnockbackDef = KnockbackDef;
    empty.KnockbackResist = KnockbackResist;
    empty.FaintDef = FaintDef;
    *this = empty;
}

void BaseParameter::CopyFromNowParameters(const ActorParameter& source) {
    Hp = source.MaxHp;
    EachCombatValue(*this, source, copy);
    SetElementAttackValue();
    KnockbackDef = source.KnockbackDef;
    KnockbackResist = source.KnockbackResist;
    FaintDef = source.FaintDef;
}

void BaseParameter::Add(const BaseParameter& source) {
    Hp += source.Hp;
    EachCombatValue(*this, source, add);
    SetElementAttackValue();
    KnockbackDef += source.KnockbackDef;
    KnockbackResist += source.KnockbackResist;
    FaintDef += source.FaintDef;
}

void BaseParameter::Add(const SubWeaponParameter& source) {
    Hp += source.Hp;
    Str += source.Atk;
    Int += source.Magic;
    Def += source.Def;
    Mnd += source.Mind;
    Tec += source.Technique;
    Cri += source.Cri;
}

void BaseParameter::SetCorrectionParam(std::span<const StatusEffectValue, 126> effects) {
    const auto percent = [&](int kind) { return effects[static_cast<std::size_t>(kind)].Percent; };
    const auto correction = [&](auto value, int flat, std::int32_t percent) {
        return effects[static_cast<std::size_t>(flat)].Value + value * percent / 100 - value;
    };
    const std::int32_t fromTec = Tec * percent(Kind::TecToStr) / 100 - Tec;
    const std::int32_t fromMnd = Mnd * percent(Kind::MndToInt) / 100 - Mnd;
    Hp = correction(Hp, Kind::Hp, percent(Kind::Hp));
    Str = correction(Str, Kind::Str, percent(Kind::Str)) + fromTec;
    Int = correction(Int, Kind::Int, percent(Kind::Int)) + fromMnd;
    Def = correction(Def, Kind::Def, percent(Kind::Def));
    Mnd = correction(Mnd, Kind::Mnd, percent(Kind::Mnd));
    Tec = correction(Tec, Kind::Tec, percent(Kind::Tec));
    Cri = correction(Cri, Kind::Cri, percent(Kind::Cri));
    Grd = correction(Grd, Kind::Guard, percent(Kind::Guard));
    int element = 0;
    for (std::int32_t* attack : {&FireAttack, &WaterAttack, &WindAttack, &EarthAttack, &LightAttack, &DarkAttack}) {
        *attack = correction(
            *attack, Kind::FireAtkAdd + element, percent(Kind::ElemAtkAll) + percent(Kind::FireAtk + element) - 100);
        ++element;
    }
    element = 0;
    for (std::int32_t* resist : {&FireResist, &WaterResist, &WindResist, &EarthResist, &LightResist, &DarkResist}) {
        *resist = correction(
            *resist, Kind::FireDefAdd + element, percent(Kind::ElemDefAll) + percent(Kind::FireDef + element) - 100);
        ++element;
    }
}

std::string BaseParameter::ToString() const {
    return engine::FormatText(
        "MaxHp = {0}, Str = {1}, Magic = {2}, Technique = {3}, Def = {4}", Hp, Str, Int, Tec, Def);
}

}  // namespace Ostravins
