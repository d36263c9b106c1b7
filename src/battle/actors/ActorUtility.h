#pragma once

#include <cstdint>
#include <memory>

#include "battle/world/StatusEffectValue.h"
#include "engine/List.h"

class PassiveController;
class TableContainer;

namespace Quon::BinarySheet {
class AccessorManager;
}
namespace Ostravins {
class ActorParamContainer;
struct ActorParamContainer_Subweapon;
struct ActorParameter;
struct BaseParameter;
enum class BattleType : int;
enum class PassiveSourceType : int;
namespace Master {
struct BattlePowerCalcParam;
struct EnemyModeData;
struct SkillRuneList;
}  // namespace Master
namespace WebApi::Container {
struct Equipment;
struct Skill;
struct SkillRune;
struct UserData;
}  // namespace WebApi::Container
}  // namespace Ostravins

/// Makes combat parameters from what the server keeps of a player. They are not composed yet: run Calculation.
class ActorUtility {
public:
    /// Another player.
    static std::unique_ptr<Ostravins::ActorParamContainer> CreateActorParameterFromAPIResponse(
        const Ostravins::WebApi::Container::UserData& userData,
        const engine::List<Ostravins::WebApi::Container::Equipment>& subEquips, const TableContainer& tableContainer);
    /// The player of this device. Equipment and runes come by part of the body.
    static std::unique_ptr<Ostravins::ActorParamContainer> CreateActorParameterFromUserData(
        std::uint32_t jobId, std::uint32_t jobLevel, std::uint16_t foodId,
        const engine::List<Ostravins::WebApi::Container::Equipment>& equipments,
        const engine::List<Ostravins::WebApi::Container::Equipment>& subEquipments,
        const engine::List<engine::List<Ostravins::WebApi::Container::SkillRune>>& srunes,
        const engine::List<Ostravins::WebApi::Container::Skill>& passiveSkills, const TableContainer& tableContainer);

    /// Where a battle takes place. Some passives and meals work only there.
    static std::uint32_t GetBaseMapId(const Quon::BinarySheet::AccessorManager* sheets, Ostravins::BattleType type,
                                      std::uint32_t battleId);
    static void CalculationSubEquipParam(const TableContainer& container,
                                         const engine::List<Ostravins::WebApi::Container::Equipment>& subEquipment,
                                         Ostravins::ActorParamContainer_Subweapon& subweapon);
    /// An enemy rages, or calms down with mode 0: its new mode, and what that does to its numbers. Its HP stay. False
    /// for one that it doesn't have.
    static bool ChangeMode(std::uint32_t enemyId, std::uint32_t level, std::uint8_t modeId,
                           Ostravins::Master::EnemyModeData& mode, Ostravins::ActorParamContainer& numbers,
                           const TableContainer& tables);
    static std::int32_t CalcParam(std::int32_t baseParam, std::int32_t correction) {
        return baseParam < 1 ? 0 : baseParam * correction / 100;
    }
    /// What a rune adds to the values of a job. The parameters before the last are work space of the caller.
    static void CalculationSkillRunePassiveParam(
        const TableContainer& container, const Ostravins::Master::SkillRuneList& skillRuneData,
        const Ostravins::BaseParameter& baseJobParam, Ostravins::ActorParameter& calcParam,
        PassiveController& passiveCtrl, StatusEffectValues statusPassives, Ostravins::BaseParameter& resultParam);
    /// What the passives of one source add to the battle power.
    static std::int32_t CalculationPassiveParam(
        const Ostravins::ActorParamContainer& paramContainer, Ostravins::PassiveSourceType sourceType,
        const Ostravins::Master::BattlePowerCalcParam& factors, Ostravins::ActorParameter& calcParam,
        StatusEffectValues statusPassives);
};
