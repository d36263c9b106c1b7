#include "battle/world/StatusEffectContainer.h"

#include "battle/world/StatusEffectRow.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableContainer.h"

using BuffData = BuffController::BuffData;
using Kind = Ostravins::Master::StatusEffectType;

void StatusEffectContainer::Random::SetCount(std::int32_t drawn) {
    ResetSeed();
    for (std::int32_t i = 0; i < drawn; ++i) OstravinsXorShift().Rand();
    count = static_cast<std::uint8_t>(drawn);
}

std::int32_t StatusEffectContainer::Random::GetPercent() {
    if (!lent && count++ == 255) ResetSeed();
    return OstravinsXorShift().RandRange(0, 100);
}

StatusEffectContainer::StatusEffectContainer(std::uint32_t randomSeed, std::int32_t perLimit)
    : passives(perLimit), food(perLimit), random(randomSeed) {}

void StatusEffectContainer::Clear() {
    for (::BuffController& buffs : buffControllers) buffs.Clear();
    buildingBuffs.Clear();
}

std::span<const BuffData> StatusEffectContainer::Apply(
    const TableContainer& tableContainer, ApplyType applyType, const Ostravins::Master::BuffMasterData& masterData,
    std::uint8_t riseFlags, const Ostravins::OstravinsBattleDefine& battleDefine) {
    applied.clear();
    const bool isApplied =
        applyType == ApplyType::MainBuff || applyType == ApplyType::SubBuff || applyType == ApplyType::SpecialBuff;
    ::BuffController& controller = GetBuffController(ConvertApplyTypeToCategory(applyType));
    std::array<std::uint32_t, 10> ids;  // the sheet has no more in a row
    const int count = masterData.StatusEffectIdsValue(tableContainer.BuffAccessor(), ids);
    for (int i = 0; i < count; ++i) {
        for (const StatusEffectRow::Effect& effect :
             StatusEffectRow(tableContainer, ids[static_cast<std::size_t>(i)])) {
            if (effect.index >= 8 || !(riseFlags >> effect.index & 1)) continue;
            BuffData& buff = applied.emplace_back();
            buff.EndFrame = 0xFFFFFFFF;  // the room ends it
            buff.TargetType = effect.type;
            buff.Add(effect.value, effect.valueType);
            if (effect.type == Kind::Regene) {
                buff.Interval = battleDefine.RegeneInterval;
                buff.IsForceOverWrite = true;
            }
            if (!isApplied || !controller.Apply(buff)) continue;
            buff.IsActive = true;
            if (applyType == ApplyType::MainBuff && effect.type == Kind::DamageBarrier) damageBarrier = buff.Value;
        }
    }
    // One effect of a row may have ended another.
    for (BuffData& buff : applied) {
        const BuffData& held = controller.GetBuffDatas()[buff.TargetType];
        if (buff.IsActive && (!held.IsActive || held.GetEffectType() != buff.GetEffectType())) buff.Reset(false);
    }
    return applied;
}

void StatusEffectContainer::ApplyFromServerSyncCommand(const Ostravins::WorldSyncActorSocketTypeBase& syncCommand) {
    GetBuffController(BuffCategory::Skill).SyncFromRelay(syncCommand);
}

void StatusEffectContainer::UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter) {
    GetBuffController(BuffCategory::Skill).UpdateLogic(curRoomFrame, actorParameter);
    if (!GetBuffController(BuffCategory::Skill).IsActiveCheck(Kind::DamageBarrier)) damageBarrier = 0;
    GetBuffController(BuffCategory::Item).UpdateLogic(curRoomFrame, actorParameter);
}

BuffDatas StatusEffectContainer::GetCompositeBuffDatas(bool isItemOn, bool isSpecialOn, bool isBuildingOn) {
    ::BuffController& sum = GetBuffController(BuffCategory::Composite);
    const ::BuffController& skill = GetBuffController(BuffCategory::Skill);
    const ::BuffController& item = GetBuffController(BuffCategory::Item);
    const ::BuffController& special = GetBuffController(BuffCategory::Special);
    const Composition wanted{isItemOn | isSpecialOn << 1 | isBuildingOn << 2,
                             {skill.Changes(), item.Changes(), special.Changes(), buildingBuffs.Changes()}};
    if (wanted == composition) return sum.GetBuffDatas();
    composition = wanted;

    sum.StartMarge();
    sum.Marge(skill);
    if (isItemOn) sum.Marge(item);
    if (isSpecialOn) sum.Marge(special);
    if (isBuildingOn) {
        for (const BuildingBuffData& buff : buildingBuffs.GetBuffDatas()) {
            if (!buff.IsEnabled) continue;
            for (std::size_t i = 0; i < static_cast<std::size_t>(buff.StatusEffectNum); ++i)
                if (buff.StatusEffectType[i] != Kind::None)
                    sum.AddPercent(buff.StatusEffectType[i], buff.StatusEffectValue[i]);
        }
    }
    return sum.GetBuffDatas();
}

void StatusEffectContainer::GetCompositePassiveData(StatusEffectValues result) {
    food.SetTotalEquipPassiveValues(nullptr);
    for (std::uint32_t type = 0; type < result.size(); ++type)
        result[type] = {
            passives.GetPercent(type) + food.GetPercent(type) - 100, passives.GetValue(type) + food.GetValue(type)};
}

void StatusEffectContainer::GetPassiveData(StatusEffectValues result) const {
    std::ranges::copy(passives.GetStatusPassiveDatas(), result.begin());
}

std::int32_t StatusEffectContainer::ApplyDamageBarrier(std::int32_t damage) {
    ::BuffController& skill = GetBuffController(BuffCategory::Skill);
    if (!skill.IsActiveCheck(Kind::DamageBarrier)) return damage;
    damageBarrier -= damage;
    if (damageBarrier >= 0) return 0;
    const std::int32_t left = -damageBarrier;
    damageBarrier = 0;
    skill.Clear(Kind::DamageBarrier);
    return left;
}

StatusEffectContainer::ApplyType StatusEffectContainer::ConvertCategoryToApplyType(BuffCategory category) {
    if (category == BuffCategory::Item) return ApplyType::SubBuff;
    return category == BuffCategory::Special ? ApplyType::SpecialBuff : ApplyType::MainBuff;
}

StatusEffectContainer::BuffCategory StatusEffectContainer::ConvertApplyTypeToCategory(ApplyType applyType) {
    if (applyType == ApplyType::SubBuff) return BuffCategory::Item;
    return applyType == ApplyType::SpecialBuff ? BuffCategory::Special : BuffCategory::Skill;
}
