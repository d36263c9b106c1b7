#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/scene/OstravinsBattleUtil.h"

class TimeLineFlowData;
namespace Quon::BinarySheet {
class AccessorManager;
template <class T>
class Accessor;
}  // namespace Quon::BinarySheet
namespace Ostravins::Master {
struct HealParamMasterData;
struct Message;
struct SkillMasterData;
struct SkillUpgradeData;
}  // namespace Ostravins::Master

/// Where an action comes from. The game server uses the same numbers.
struct BattleActionButtonType {
    static constexpr std::uint32_t WeaponSkill = 1, ArmorSkill = 2, AccessorySkill = 3, JobSkill = 10, RuneSkill = 20,
                                   Item = 100;
};

/// A skill or an item that the player can use in a battle.
struct BattleActionButtonData {
    using Type = OstravinsBattleUtil::BattleActionButtonType;
    template <class T>
    using Rows = const Quon::BinarySheet::Accessor<T>&;

    std::int32_t Index = 0;        // on the action board
    std::int32_t SourceIndex = 0;  // in the list it belongs to
    bool IsSetShortCut = false;    // on the action board
    Type ActionType{};
    std::uint32_t ActionTypeId = 0;               // a BattleActionButtonType
    std::int64_t SourceId = 0;                    // of the equipment, rune or job that gives it
    std::uint32_t Id = 0;                         // 0: no action
    float CastTime = 0;                           // -1: building
    float CooldownTime = 0, CurCooldownTime = 0;  // seconds
    std::string Image, NameImage;
    bool IsBuildSkill = false;
    std::int32_t Level = 0, MaxLevel = 0;
    bool IsMagic = false;
    bool IsSingleTarget = false;
    std::int32_t HealStAttribute = 0;  // bits of the ailments that it cures
    std::uint32_t Num = 0;
    std::string Name, Desc;

    void Reset() { Id = 0; }
    void SetFullCoolDownTime() { CurCooldownTime = CooldownTime; }
    void UseItem(std::uint32_t num = 1) { Num -= std::min(Num, num); }
    /// None left.
    bool IsCantUse() const { return ActionType == Type::Item && Num == 0; }
    /// Leaves what an item or skill is only known to be by its rows: building, target and cures.
    void Copy(const BattleActionButtonData* sourceData);
    void SetItemData(const Quon::BinarySheet::AccessorManager& accessor, std::uint32_t itemId, std::uint32_t remainNum,
                     std::uint32_t typeId);
    void SetSkillData(Rows<Ostravins::Master::SkillMasterData> skillAccessor,
                      Rows<Ostravins::Master::SkillUpgradeData> skillUpgradeAccessor,
                      Rows<Ostravins::Master::Message> skillNameAccessor,
                      Rows<Ostravins::Master::Message> skillDescAccessor, std::uint32_t skillId, std::int32_t level,
                      std::uint32_t typeId, std::int64_t sourceId);
    void SetHealStAttribute(Rows<Ostravins::Master::HealParamMasterData> accessor, const TimeLineFlowData& timeLine,
                            std::int32_t level);
};

/// Lists share their records: a slot, a window and the list mean the same one.
using BattleActionButtonDatas = std::vector<std::shared_ptr<BattleActionButtonData>>;

/// What a slot of the palette or a shortcut holds: a reference to one of the actions.
struct BattleActionShortCutData {
    std::uint32_t Id = 0;  // 0: empty
    BattleActionButtonData::Type ActionType{};
    std::uint32_t ActionTypeId = 0;
    std::int64_t SourceId = 0;
    std::int32_t IndexAtSourceList = 0;

    void SetFromActionData(const BattleActionButtonData& sourceData);
    void Copy(const BattleActionShortCutData& sourceData) { *this = sourceData; }
    void SetEmpty();
};
