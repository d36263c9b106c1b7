#pragma once

#include <array>
#include <cstdint>

#include "battle/world/StatusEffectValue.h"
#include "engine/Ref.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"

namespace Ostravins {
struct ActorParameter;
class WorldSyncActorSocketTypeBase;
}  // namespace Ostravins

/// An actor's buffs of one category: one slot for each kind, nothing is stacked. Buffs end when the room says so.
class BuffController {
public:
    using BuffData = BuffController_BuffData;
    using EffectType = StatusEffectValue::EffectType;
    static constexpr int TargetMax = 126;
    static constexpr int BuffTypeCheckNum = 16;
    using Bits = std::array<std::uint8_t, BuffTypeCheckNum>;

    BuffController() { Clear(); }
    void Clear();
    void Clear(std::int32_t no);
    BuffDatas GetBuffDatas() const { return buffDatas; }
    /// Ends the opposite of the same kind. False when the slot holds something better.
    bool Apply(const BuffData& buffData);
    void DenyBuff(std::uint32_t targetType, EffectType denyEffectType);
    void DenyAllBuff(EffectType denyEffectType);
    bool IsActiveCheck(std::int32_t typeID) const;
    /// Bits for the kinds that are active, and for those that do good.
    void GetBuffStatus(Bits& checks, Bits& status) const;

    /// Begins a sum of controllers; in it, percentages are of the whole.
    void StartMarge();
    void Marge(const BuffController& buff);
    void AddPercent(std::uint16_t type, std::int32_t percent);

    /// Regenerates, and finds the strongest element that buffs give to attacks.
    void UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter);
    void SyncFromRelay(const Ostravins::WorldSyncActorSocketTypeBase& syncCommand);

    PROPERTY(Ostravins::AttackAttribute, BaseAttribute, Ostravins::AttackAttribute::Basic)
    PROPERTY(std::int32_t, ElementValue, 0)

    /// Rises whenever a slot changes.
    std::uint32_t Changes() const { return changes; }

private:
    void UpdateBuffStatus(std::int32_t no, bool isActive, EffectType effectType);

    std::array<BuffData, TargetMax> buffDatas;
    bool isBuffActive = false;
    std::uint32_t changes = 0;
    Bits buffChecks{};
    Bits buffStatus{};
};
