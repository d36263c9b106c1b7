#include "battle/hud/plates/BattleDamageUIManager.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/hud/plates/BattleFloating.h"
#include "battle/hud/plates/DamageNumbers.h"
#include "battle/scene/OstravinsBattleUtil.h"

using Attributes = Ostravins::OstravinsDamageParameter;

static constexpr float LargeDamageScale = 1.15f, NormalDamageScale = 1, SmallDamageScale = 0.85f;

static float SharedArea(const engine::Rect& a, const engine::Rect& b) {
    const float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x),
                height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    return std::max(width, 0.0f) * std::max(height, 0.0f);
}

void BattleDamageUIManager::Init(engine::SceneObject* parent) {
    for (auto& number : damageNumbers) {
        number = OstravinsBattleUtil::InstantiateObj<DamageNumbers>("UI/Battle/DamageNumbers", parent, true);
        if (!number) return;
        number->SetCompleteCallback(engine::Bind(
            this, [parent = engine::Ref(parent)](DamageNumbers* done) { done->Object()->SetParent(parent, false); }));
    }
}

float BattleDamageUIManager::GetDamageScale(int damageType, bool isPoison) {
    if (damageType & Attributes::HealAttribute || isPoison) return NormalDamageScale;
    if (damageType & (Attributes::CriticalAttribute | Attributes::WeakAttribute)) return LargeDamageScale;
    if (damageType & (Attributes::GuardAttribute | Attributes::ResistAttribute | Attributes::BarrierAttribute))
        return SmallDamageScale;
    return NormalDamageScale;
}

engine::Rect BattleDamageUIManager::PlaceOf(std::size_t index) const {
    const engine::SceneObject& number = *damageNumbers[index]->Object();
    const engine::Rect& box = boxes[index];
    const engine::Vec3 at = number.Parent()->LocalPosition() + number.LocalPosition();
    return {at.x + box.x, at.y + box.y, box.width, box.height};
}

void BattleDamageUIManager::ViewDamage(BattleFloating& plate, int damage, engine::Vec3 position, int damageType,
                                       Ostravins::ActorType actorType, bool isPoison,
                                       std::span<const engine::Rect> taken) {
    DamageNumbers* number = damageNumbers[damageTextIndex];
    if (!number || number->Object()->IsActive() || plate.IsBehindCamera(position)) return;
    number->StopAll();
    engine::SceneObject* rect = number->Object();
    rect->SetParent(plate.Object(), false);

    const float scale = GetDamageScale(damageType, isPoison);
    const engine::Rect box = number->BoxOf(damage, damageType);
    constexpr float gap = 9;  // to each side: two that touch read as one
    boxes[damageTextIndex] = {box.x * scale - gap, box.y * scale, box.width * scale + 2 * gap, box.height * scale};
    std::vector<engine::Rect>& others = Shown();
    others.insert(others.end(), taken.begin(), taken.end());

    // Where many hits fall on one spot they would cover each other: of several places the freest will do, and one
    // farther off if none nearby is free.
    constexpr int nearby = 16, tries = 64;
    engine::Vec3 best = rect->LocalPosition();
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < tries && least > 0; ++i) {
        const auto part = [this] { return static_cast<float>(random.RandRange(0, 1024)) / 1024; };
        const float angle = part() * 2 * std::numbers::pi_v<float>,
                    reach = 0.3f + 0.03f * static_cast<float>(std::max(i - nearby, 0)),
                    distance = std::sqrt(part()) * reach;
        rect->SetPosition(plate.WorldToCanvasPoint(
            position + plate.Aside() + engine::Vec3(std::cos(angle) * distance, std::sin(angle) * distance, 0)));
        float covered = 0;
        for (const engine::Rect& other : others) covered += SharedArea(PlaceOf(damageTextIndex), other);
        if (covered >= least) continue;
        least = covered;
        best = rect->LocalPosition();
    }
    rect->SetLocalPosition(best);
    places[damageTextIndex] = plate.Object()->LocalPosition() + best;
    rect->SetLocalScale({scale, scale, scale});

    if (damageType & Attributes::MissAttribute) number->SetMiss();
    else if (damageType & Attributes::HealAttribute) number->SetHeal(damage);
    else if (damageType & Attributes::BarrierAttribute) number->SetBarrier();
    else if (damage == 0 && damageType & Attributes::ResistAttribute) number->SetResist();
    else number->SetDamage(damage, damageType, actorType, isPoison);
    damageTextIndex = (damageTextIndex + 1) % numbersCount;
}

std::vector<engine::Rect>& BattleDamageUIManager::Shown() {
    occupied.clear();
    for (std::size_t i = 0; i < numbersCount; ++i)
        if (damageNumbers[i] && damageNumbers[i]->IsRunning()) occupied.push_back(PlaceOf(i));
    return occupied;
}

/// Each stays where it began: plates move on, and numbers that went along would meet and read as one.
void BattleDamageUIManager::UpdateLogic() {
    for (std::size_t i = 0; i < numbersCount; ++i) {
        DamageNumbers* number = damageNumbers[i];
        if (!number || !number->IsRunning()) continue;
        number->Object()->SetLocalPosition(places[i] - number->Object()->Parent()->LocalPosition());
        number->UpdateLogic();
    }
}
