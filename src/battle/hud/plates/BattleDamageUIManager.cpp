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

void BattleDamageUIManager::ViewDamage(BattleFloating& plate, int damage, engine::Vec3 position, int damageType,
                                       Ostravins::ActorType actorType, bool isPoison,
                                       std::span<const engine::Rect> taken) {
    DamageNumbers* number = damageNumbers[damageTextIndex];
    if (!number || number->Object()->IsActive() || plate.IsBehindCamera(position)) return;
    number->StopAll();
    engine::SceneObject* rect = number->Object();
    rect->SetParent(plate.Object(), false);

    // Where many hits fall on one spot they would cover each other: of several places nearby the freest will do.
    constexpr int tries = 16;
    const engine::Vec2 middle(plate.Object()->LocalPosition());
    engine::Vec3 best = rect->LocalPosition();
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < tries && least > 0; ++i) {
        const auto part = [this] { return static_cast<float>(random.RandRange(0, 1024)) / 1024; };
        const float angle = part() * 2 * std::numbers::pi_v<float>, distance = std::sqrt(part()) * 0.3f;
        rect->SetPosition(plate.WorldToCanvasPoint(
            position + plate.Aside() + engine::Vec3(std::cos(angle) * distance, std::sin(angle) * distance, 0)));
        const engine::Rect place = number->BoxOf(middle + engine::Vec2(rect->LocalPosition()), damage, damageType);
        float covered = 0;
        for (const engine::Rect& other : taken) covered += SharedArea(place, other);
        for (std::size_t other = 0; other < numbersCount; ++other)
            if (damageNumbers[other]->IsRunning()) covered += SharedArea(place, places[other]);
        if (covered >= least) continue;
        least = covered;
        best = rect->LocalPosition();
        places[damageTextIndex] = place;
    }
    rect->SetLocalPosition(best);
    const float scale = GetDamageScale(damageType, isPoison);
    rect->SetLocalScale({scale, scale, scale});

    if (damageType & Attributes::MissAttribute) number->SetMiss();
    else if (damageType & Attributes::HealAttribute) number->SetHeal(damage);
    else if (damageType & Attributes::BarrierAttribute) number->SetBarrier();
    else if (damage == 0 && damageType & Attributes::ResistAttribute) number->SetResist();
    else number->SetDamage(damage, damageType, actorType, isPoison);
    damageTextIndex = (damageTextIndex + 1) % numbersCount;
}

void BattleDamageUIManager::UpdateLogic() {
    for (const auto& number : damageNumbers)
        if (number && number->IsRunning()) number->UpdateLogic();
}
