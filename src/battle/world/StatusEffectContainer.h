#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "battle/actors/PassiveController.h"
#include "battle/world/BuffController.h"
#include "battle/world/BuffHistory.h"
#include "battle/world/BuildingBuffController.h"
#include "gameplay_common/OstravinsXorShift.h"

class TableContainer;
namespace Ostravins {
struct OstravinsBattleDefine;
namespace Master {
struct BuffMasterData;
}
}  // namespace Ostravins

/// How a buff comes to an actor, which tells its category. BuildingBuff, CompositeBuff and None go to none.
enum class StatusEffectContainer_ApplyType : int { MainBuff, SubBuff, BuildingBuff, SpecialBuff, CompositeBuff, None };

/// All that changes an actor's values in battle, apart from equipment and ailments.
class StatusEffectContainer {
public:
    enum class BuffCategory : int { Skill, Item, Special, Composite, Max };
    using ApplyType = StatusEffectContainer_ApplyType;

    /// A random source that repeats itself every 256 draws and can be brought to the same place elsewhere.
    class Random {
    public:
        explicit Random(std::uint32_t seed) : ordSeed(seed), own(seed) {}
        /// Draws from another generator, which it shares with its lender, without an end.
        explicit Random(std::shared_ptr<Ostravins::OstravinsXorShift> externRandom) : lent(std::move(externRandom)) {}
        Ostravins::OstravinsXorShift& OstravinsXorShift() { return lent ? *lent : own; }
        void ResetSeed() { OstravinsXorShift().ResetSeed(ordSeed); }
        void SetCount(std::int32_t drawn);
        std::int32_t GetPercent();
        std::uint8_t GetCount() const { return count; }

    private:
        std::uint32_t ordSeed = 0;
        std::uint8_t count = 0;
        Ostravins::OstravinsXorShift own{0};
        std::shared_ptr<Ostravins::OstravinsXorShift> lent;
    };

    StatusEffectContainer(std::uint32_t randomSeed, std::int32_t perLimit);
    void Clear();
    ::BuffController& GetBuffController(BuffCategory no) { return buffControllers[static_cast<std::size_t>(no)]; }
    const ::BuffController& GetBuffController(BuffCategory no) const {
        return buffControllers[static_cast<std::size_t>(no)];
    }
    ::BuildingBuffController& BuildingBuffController() { return buildingBuffs; }
    const ::BuildingBuffController& BuildingBuffController() const { return buildingBuffs; }
    ::PassiveController& PassiveController() { return passives; }
    const ::PassiveController& PassiveController() const { return passives; }
    ::PassiveController& FoodController() { return food; }
    ::BuffHistory& BuffHistory() { return history; }
    Random& CalcRandom() { return random; }
    Random& CurrentRandom() { return random; }

    /// Applies the effects whose bits are set in `riseFlags`, and returns them as they are afterwards: refused ones are
    /// not active. The result is good until the next call.
    std::span<const BuffController::BuffData> Apply(
        const TableContainer& tableContainer, ApplyType applyType, const Ostravins::Master::BuffMasterData& masterData,
        std::uint8_t riseFlags, const Ostravins::OstravinsBattleDefine& battleDefine);
    void ApplyFromServerSyncCommand(const Ostravins::WorldSyncActorSocketTypeBase& syncCommand);
    void UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter);

    /// The sum of the actor's buffs, by kind; percentages are of the whole. It stays until it is asked for again.
    BuffDatas GetCompositeBuffDatas(bool isItemOn, bool isSpecialOn, bool isBuildingOn);
    void GetCompositePassiveData(StatusEffectValues result);
    void GetPassiveData(StatusEffectValues result) const;
    std::int32_t GetValue(std::uint32_t type) const { return passives.GetValue(type); }
    std::int32_t GetPercent(std::uint32_t type) const { return passives.GetPercent(type); }

    /// Takes the damage as far as the barrier reaches and returns what is left of it.
    std::int32_t ApplyDamageBarrier(std::int32_t damage);
    void CheckLimitedTriggerEffect(const Ostravins::ActorParameter& actorParameter, std::uint32_t conditionType,
                                   const std::function<void(const ::PassiveController::PassiveData&)>& onRiseCallback) {
        passives.RiseLimitedTriggerEffects(actorParameter, conditionType, onRiseCallback);
    }

    static ApplyType ConvertCategoryToApplyType(BuffCategory category);
    static BuffCategory ConvertApplyTypeToCategory(ApplyType applyType);

private:
    std::array<::BuffController, static_cast<std::size_t>(BuffCategory::Max)> buffControllers;
    ::BuildingBuffController buildingBuffs;
    ::BuffHistory history;
    ::PassiveController passives, food;
    std::int32_t damageBarrier = 0;
    Random random;
    std::vector<BuffController::BuffData> applied;

    /// What the sum was last made of, so that it is made anew only when something changed.
    struct Composition {
        int parts = -1;
        std::array<std::uint32_t, 4> changes{};
        bool operator==(const Composition&) const = default;
    };
    Composition composition;
};
