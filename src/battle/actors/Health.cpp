#include "battle/actors/Health.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/MasterEnumerations.h"

using Effects = StatusEffectContainer;
using Ostravins::ActorParameter;
using Ostravins::Master::StAilmentType;

namespace {

void EndHarm(Health::Numbers& numbers, std::initializer_list<Effects::BuffCategory> categories) {
    numbers.StAilmentController().HealAll();
    for (const auto category : categories)
        numbers.StatusEffectContainer().GetBuffController(category).DenyAllBuff(StatusEffectValue::EffectType::Debuff);
}

}  // namespace

void Health::Clear(Numbers& numbers) {
    numbers.StatusEffectContainer().Clear();
    numbers.StAilmentController().HealAll();
}

void Health::Fall(Numbers& numbers) {
    numbers.GetTotalParameter().Hp = 0;
    Clear(numbers);
}

void Health::Revive(Numbers& numbers, bool isMealLost, const Ostravins::OstravinsBattleDefine& define) {
    ActorParameter& total = numbers.GetTotalParameter();
    const std::int64_t before = total.Hp;
    if (isMealLost) {
        numbers.ResetFood();
        numbers.Recalculation(false);
    }
    EndHarm(numbers, {Effects::BuffCategory::Skill, Effects::BuffCategory::Item});
    total.Revive(define.IsRecoverHpPercent, define.RecoverHpValue);
    total.Hp = std::max(total.Hp, std::min(before, total.MaxHp));
}

void Health::LevelUp(Numbers& numbers, std::uint32_t levels, const TableContainer& tables) {
    const std::uint32_t level = numbers.Level() + levels;
    numbers.SetBaseParameter(numbers.ActorType(), numbers.BaseId(), level, tables);
    numbers.SetDamageCalcLevel(static_cast<std::int32_t>(level));
    EndHarm(numbers, {Effects::BuffCategory::Skill});
    if (numbers.GetTotalParameter().Hp > 0) numbers.Calculation(true);
    else numbers.Recalculation(true);  // nobody gets up by it
}

void Health::Cure(Numbers& numbers, std::int32_t healAttribute) {
    // The bits stand in the order of the ailments.
    for (std::uint32_t type = StAilmentType::Poison; type <= StAilmentType::Seal; ++type)
        if (healAttribute >> (type - 1) & 1) numbers.StAilmentController().Clear(type);
}

std::int32_t Health::Drain(Numbers& numbers, std::int64_t amount) {
    ActorParameter& total = numbers.GetTotalParameter();
    if (total.Hp <= 0) return 0;
    total.ApplyDamage(0, total.Hp + amount, true, 0);
    return static_cast<std::int32_t>(amount);
}
