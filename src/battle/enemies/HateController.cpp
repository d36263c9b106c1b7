#include "battle/enemies/HateController.h"

#include <algorithm>

#include "battle/scene/BattleSceneManager.h"

int HateController::FindHateIndex(ActorType type, std::uint32_t id) const {
    for (std::size_t i = 0; i < count; ++i)
        if (hateParameters[i].ActorType == type && hateParameters[i].ActorId == id) return static_cast<int>(i);
    return -1;
}

int HateController::GetOrCreateIndex(ActorType type, std::uint32_t id) {
    if (const int known = FindHateIndex(type, id); known >= 0) return known;
    if (count >= MaxHateParameterSize) return -1;
    hateParameters[count].Set(type, id, 0);
    return static_cast<int>(count++);
}

void HateController::UpdateHate(ActorType type, std::uint32_t id, std::int32_t value, std::int32_t perValue) {
    const int index = GetOrCreateIndex(type, id);
    if (index < 0) return;
    std::int32_t& hate = hateParameters[static_cast<std::size_t>(index)].Value;
    if (hate == -1) return;
    // In 64 bits: a long fight would else carry the most hated one over the top, down to 1.
    const std::int64_t sum = (std::int64_t{value} + hate) * perValue / 100;
    hate = static_cast<std::int32_t>(std::clamp<std::int64_t>(sum, 1, INT32_MAX));
}

void HateController::SetHate(ActorType type, std::uint32_t id, std::int32_t value) {
    if (const int index = GetOrCreateIndex(type, id); index >= 0)
        hateParameters[static_cast<std::size_t>(index)].Value = value;
}

void HateController::ResetAllHate() {
    for (std::size_t i = 0; i < count; ++i) hateParameters[i].Value = 0;
}

void HateController::SetHateParameter(ActorType type, std::uint32_t id, const HateParameter& parameter) {
    if (const int index = GetOrCreateIndex(type, id); index >= 0)
        hateParameters[static_cast<std::size_t>(index)] = parameter;
}

bool HateController::TryGetParameters(std::vector<HateParameter>& found, ActorType type) const {
    found.clear();
    std::copy_if(
        hateParameters.begin(), hateParameters.begin() + static_cast<std::ptrdiff_t>(count), std::back_inserter(found),
        [type](const HateParameter& parameter) { return parameter.ActorType == type; });
    return !found.empty();
}

bool HateController::TryGetParameter(HateParameter& found, ActorType type, std::uint32_t id) const {
    const int index = FindHateIndex(type, id);
    found = index >= 0 ? hateParameters[static_cast<std::size_t>(index)] : HateParameter{ActorType::Player, 0, 0, 0, 0};
    return index >= 0;
}

bool HateController::TryGetHighestParameter(HateParameter& found) const {
    found = {ActorType::Player, 0, 0, 0, 0};
    if (count == 0) return false;
    std::size_t best = 0;
    std::int32_t most = -1;
    for (std::size_t i = 0; i < count; ++i)
        if (hateParameters[i].Value > most) most = hateParameters[best = i].Value;
    found = hateParameters[best];
    return true;
}

void HateController::Clear() {
    hateParameters.fill({});
    count = 0;
}

void HateController::TrimHateParameters(const BattleSceneManager& bsm) {
    for (std::size_t i = 0; i < count;) {
        if (bsm.GetActor(hateParameters[i].ActorType, hateParameters[i].ActorId)) ++i;
        else hateParameters[i] = hateParameters[--count];
    }
}
