/*
 * Builds a player's combat parameters, finds the map of a battle, switches an enemy's mode and
 * measures what sub-equipment, a rune or one source of passives adds. Both player builders start
 * from MakeContainer and fill the container from differently shaped input. The two measuring
 * functions load the job's base values into the caller's ActorParameter, apply the effects there
 * and take the base off again. Nothing is kept between calls.
 */
#include "battle/actors/ActorUtility.h"

#include "battle/actors/ActorParamContainer.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

using namespace Ostravins;
using namespace Ostravins::WebApi;

namespace {

std::unique_ptr<ActorParamContainer> MakeContainer(std::uint32_t jobId, std::uint32_t jobLevel,
                                                   const TableContainer& table) {
    Master::SystemDefinesMaster system;
    Master::BattleDefinesMaster battle;
    table.GetSystemDefines(system);
    // Without this sheet the lookup is skipped, and the two-weapon percentage keeps the initial
    // value of the row.
    if (table.BattleDefinesAccessor()) table.BattleDefinesAccessor()->FindUInt32(1, battle);
    auto container =
        std::make_unique<ActorParamContainer>(true, system.PassivePerMax, battle.TwoWeaponReducePercent, 0);
    container->SetBaseParameter(ActorType::Player, jobId, jobLevel, table);
    return container;
}

// The battle lists have row types of their own, each with a BaseMapId, so one template serves
// them. The caller must pair the type with its own sheet ID.
template <class Battle>
std::uint32_t MapOf(const Quon::BinarySheet::AccessorManager* sheets, std::uint32_t sheetId, std::uint32_t battleId) {
    Battle battle;
    std::shared_ptr<Quon::BinarySheet::Accessor<Battle>> sheet;
    OstravinsAccessorUtil::TryGetAnyMasterData(battleId, sheetId, sheets, battle, sheet);
    return battle.BaseMapId;
}

}  // namespace

std::unique_ptr<ActorParamContainer> ActorUtility::CreateActorParameterFromAPIResponse(
    const Container::UserData& user, const engine::List<Container::Equipment>& subEquips, const TableContainer& table) {
    auto container = MakeContainer(user.jID, user.jLV, table);
    // The index becomes the EquipParts value, so this order has to follow that enum.
    const engine::List<std::uint32_t>* const slots[] = {
        &user.slot1, &user.slot2, &user.slot3, &user.slot4, &user.ac1, &user.ac2, &user.ac3};
    for (std::size_t part = 0; part < std::size(slots); ++part) {
        const engine::List<std::uint32_t>& slot = *slots[part];
        // Four entries are read, so a shorter list is skipped. The index still moves on, and a
        // part without equipment doesn't shift the ones after it.
        if (slot.size() >= 4)  // another player's record, as the server has it
            container->SetEquipment(static_cast<EquipParts>(part), slot[0], slot[1], slot[2], slot[3], table);
    }
    // A passive comes as one 64-bit key here, while CreateActorParameterFromUserData gets sID and
    // sLV apart; hence the different AddPassive call.
    for (const std::int64_t key : user.pskills)
        container->AddPassive(PassiveSourceType::JobSkill, user.jID, 0, key, table);
    CalculationSubEquipParam(table, subEquips, container->SubWeapon());
    container->SetFood(user.fmID, table);
    const engine::List<std::uint32_t>* const runes[] = {&user.srunes1, &user.srunes2, &user.srunes3, &user.srunes4};
    for (std::size_t part = 0; part < std::size(runes); ++part) {
        std::int32_t slot = 0;
        for (const std::uint32_t rune : *runes[part])
            container->SetRune(static_cast<EquipParts>(part), slot++, rune, table);
    }
    return container;
}

std::unique_ptr<ActorParamContainer> ActorUtility::CreateActorParameterFromUserData(
    std::uint32_t jobId, std::uint32_t jobLevel, std::uint16_t foodId,
    const engine::List<Container::Equipment>& equipments, const engine::List<Container::Equipment>& subEquipments,
    const engine::List<engine::List<Container::SkillRune>>& srunes, const engine::List<Container::Skill>& passiveSkills,
    const TableContainer& table) {
    auto container = MakeContainer(jobId, jobLevel, table);
    for (const Container::Skill& skill : passiveSkills)
        container->AddPassive(PassiveSourceType::JobSkill, jobId, 0, skill.sID, skill.sLV, table);
    // The position in the list is the part, so a part without equipment still needs its entry, or
    // later pieces would land one part too early.
    int part = 0;
    for (const Container::Equipment& worn : equipments)
        container->SetEquipment(static_cast<EquipParts>(part++), worn.iID, worn.eLV, worn.syLV, worn.coLV, table);
    part = 0;
    for (const engine::List<Container::SkillRune>& runes : srunes) {
        std::int32_t slot = 0;
        for (const Container::SkillRune& rune : runes)
            container->SetRune(static_cast<EquipParts>(part), slot++, rune.iID, table);
        // Moves on for an empty list too, which keeps the runes of later parts in place.
        ++part;
    }
    CalculationSubEquipParam(table, subEquipments, container->SubWeapon());
    container->SetFood(foodId, table);
    return container;
}

std::uint32_t ActorUtility::GetBaseMapId(const Quon::BinarySheet::AccessorManager* sheets, BattleType type,
                                         std::uint32_t battleId) {
    switch (type) {
        case BattleType::Quest:
            return MapOf<Master::QuestBattleList>(sheets, TableDefines::QuestBattleListCrc32, battleId);
        case BattleType::World:
            return MapOf<Master::WorldBattleList>(sheets, TableDefines::WorldBattleListCrc32, battleId);
        case BattleType::Raid:
            return MapOf<Master::RaidBattleList>(sheets, TableDefines::RaidBattleListCrc32, battleId);
        default: return 0;
    }
}

bool ActorUtility::ChangeMode(std::uint32_t enemyId, std::uint32_t level, std::uint8_t modeId,
                              Master::EnemyModeData& mode, ActorParamContainer& numbers, const TableContainer& tables) {
    Master::EnemyList kind;
    Master::EnemyTuningData tuning;
    Master::EnemyModeData next;
    next.MotionSpeedRatio = 100;
    // Everything is looked up before anything is written, so on false the mode and the numbers are
    // as they were. Mode 0 reads no mode row: `next` keeps its initial values and the motion speed
    // of 100.
    if (!tables.GetEnemyListData(enemyId, kind) || !tables.GetEnemyTuningData(enemyId, level, tuning) ||
        (modeId != 0 && !tables.GetEnemyModeData(kind.ModeDataId, modeId, next)))
        return false;
    // The exchange stores the new mode and hands back the old one's group; it must come first,
    // since `group` reads the new mode. From a mode with group 7 to mode 0, `before` is 7 and the
    // tuning row's group is taken. If `before` is 0, mode 0 gives group 0 and the numbers stay.
    const std::uint32_t before = std::exchange(mode, next).ParameterGroupId,
                        group = modeId != 0   ? mode.ParameterGroupId
                                : before != 0 ? tuning.GroupId
                                              : 0;
    // If this row is missing, the numbers stay, but the mode has changed and the result is still
    // true.
    Master::MasterParameter parameter;
    if (group != 0 &&
        tables.GetMasterParameter(OstravinsSharedUtil::GenerateIdFromGroupAndLevel(group, level), parameter))
        numbers.Recalculation(parameter, false, false);
    return true;
}

void ActorUtility::CalculationSubEquipParam(const TableContainer& container,
                                            const engine::List<Container::Equipment>& subEquipment,
                                            ActorParamContainer_Subweapon& subweapon) {
    subweapon.Reset();
    for (const Container::Equipment& equipment : subEquipment) {
        Master::EquipList row;
        // A piece that fails here or at a check below goes into neither the sum nor the counts.
        if (!container.GetEquipment(equipment.iID, row)) continue;
        const auto group = static_cast<EquipGroup>(row.EquipGroup);
        if (group != EquipGroup::Weapon && group != EquipGroup::Armor) continue;
        EquipParameter parameter;
        if (!OstravinsSharedUtil::GetEquipParameter(
                container, equipment.iID, equipment.eLV, equipment.syLV, equipment.coLV, parameter))
            continue;
        subweapon.sum.Add(parameter.BaseParameter);
        subweapon.AddCount(static_cast<EquipmentType>(row.EquipType), 1);
    }
    // Works on the finished sum, so it runs once, after the last Add.
    subweapon.sum.Calculation();
}

// Measures the rune alone on top of the job's values: with Str 200 in the base and 220 after the
// effects, resultParam gets 20. A value that the rune lowers comes out negative, unlike in
// CalculationPassiveParam.
void ActorUtility::CalculationSkillRunePassiveParam(
    const TableContainer& container, const Master::SkillRuneList& rune, const BaseParameter& baseJobParam,
    ActorParameter& calcParam, PassiveController& passiveCtrl, StatusEffectValues statusPassives,
    BaseParameter& resultParam) {
    calcParam.Reset();
    calcParam.Add(baseJobParam, 100);
    // The controller belongs to the caller and may still hold the rune of an earlier call, which
    // would be measured too.
    passiveCtrl.Reset();
    passiveCtrl.Set(PassiveSourceType::SkillRune, 0, 0, rune.UniqueSkill, rune.SkillLevel, container);
    passiveCtrl.GetStatusEffectValues(PassiveSourceType::SkillRune, statusPassives);
    calcParam.ApplyStatusEffect(statusPassives);
    resultParam.Reset();
    // Hp is taken by itself: it has 64 bits in ActorParameter, while the lambdas below work on
    // 32-bit values.
    resultParam.Hp = calcParam.Hp - baseJobParam.Hp;
    EachCombatValue(resultParam, calcParam, [](std::int32_t& to, std::int32_t from) { to = from; });
    EachCombatValue(resultParam, baseJobParam, [](std::int32_t& to, std::int32_t base) { to -= base; });
}

std::int32_t ActorUtility::CalculationPassiveParam(
    const ActorParamContainer& paramContainer, PassiveSourceType sourceType,
    const Master::BattlePowerCalcParam& factors, ActorParameter& calcParam, StatusEffectValues statusPassives) {
    const BaseParameter& base = paramContainer.JobParameter().BaseParameter;
    calcParam.Reset();
    calcParam.Add(base, 100);
    // For another source nothing is fetched, and the effects that the caller left in
    // statusPassives are applied as they are.
    if (sourceType == PassiveSourceType::JobSkill || sourceType == PassiveSourceType::Equipment ||
        sourceType == PassiveSourceType::SkillRune)
        paramContainer.StatusEffectContainer().PassiveController().GetStatusEffectValues(sourceType, statusPassives);
    calcParam.ApplyStatusEffect(statusPassives);

    // Only gains count.
    BaseParameter gain;
    gain.Hp = std::max<std::int32_t>(0, static_cast<std::int32_t>(calcParam.Hp - base.Hp));
    EachCombatValue(gain, calcParam, [](std::int32_t& to, std::int32_t from) { to = from; });
    // Cut off at 0 value by value, so a loss can't eat up a gain elsewhere: Str from 200 to 230
    // and Def from 100 to 80 give 30 and 0.
    EachCombatValue(gain, base, [](std::int32_t& to, std::int32_t from) { to = std::max(0, to - from); });
    return ActorParamContainer::GetCorrectionParam(gain, nullptr, false, factors);
}
