#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "gameplay_common/ActorType.h"

class BattleSceneManager;

/// How much one actor has drawn the attention of another.
struct HateParameter {
    Ostravins::ActorType ActorType = Ostravins::ActorType::None;
    std::uint32_t ActorId = 0;
    std::int32_t Value = -1;  // -1 stays so, whatever is added
    std::int32_t AmountDamage = 0, AmountRestration = 0;

    void Set(Ostravins::ActorType actorType, std::uint32_t actorId, std::int32_t value) {
        ActorType = actorType, ActorId = actorId, Value = value;
    }
    void Clear() { *this = {}; }
};

/// Whom an actor hates. Every client counts for itself.
class HateController {
public:
    using ActorType = Ostravins::ActorType;
    static constexpr std::size_t MaxHateParameterSize = 32;

    /// Adds, then takes that per cent of the sum; at least 1 is left.
    void UpdateHate(ActorType type, std::uint32_t id, std::int32_t value, std::int32_t perValue);
    void SetHate(ActorType type, std::uint32_t id, std::int32_t value);
    void ResetHate(ActorType type, std::uint32_t id) { SetHate(type, id, 0); }
    void ResetAllHate();
    int FindHateIndex(ActorType type, std::uint32_t id) const;
    /// -1 when the table is full.
    int GetOrCreateIndex(ActorType type, std::uint32_t id);
    void SetHateParameter(ActorType type, std::uint32_t id, const HateParameter& parameter);
    bool TryGetParameters(std::vector<HateParameter>& found, ActorType type) const;
    bool TryGetParameter(HateParameter& found, ActorType type, std::uint32_t id) const;
    bool TryGetHighestParameter(HateParameter& found) const;
    void Clear();
    /// Forgets actors that are gone.
    void TrimHateParameters(const BattleSceneManager& bsm);
    std::span<const HateParameter> GetHateArray() const { return hateParameters; }
    std::size_t HateParameterCount() const { return count; }
    void SetHateParameterCount(std::size_t value) {
        count = value < MaxHateParameterSize ? value : MaxHateParameterSize;
    }

private:
    std::array<HateParameter, MaxHateParameterSize> hateParameters;
    std::size_t count = 0;
};
