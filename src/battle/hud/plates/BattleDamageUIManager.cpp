#include "battle/hud/plates/BattleDamageUIManager.h"

#include <cmath>
#include <numbers>

#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/hud/plates/BattleFloating.h"
#include "battle/hud/plates/DamageNumbers.h"
#include "battle/scene/OstravinsBattleUtil.h"

using Attributes = Ostravins::OstravinsDamageParameter;

static constexpr float LargeDamageScale = 1.15f, NormalDamageScale = 1, SmallDamageScale = 0.85f;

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
                                       Ostravins::ActorType actorType, bool isPoison) {
    DamageNumbers* number = damageNumbers[damageTextIndex];
    if (!number || number->Object()->IsActive() || plate.IsBehindCamera(position)) return;
    number->StopAll();
    engine::SceneObject* rect = number->Object();
    rect->SetParent(plate.Object(), false);

    // Where many hits fall on one spot they would cover each other.
    const auto part = [this] { return static_cast<float>(random.RandRange(0, 1024)) / 1024; };
    const float angle = part() * 2 * std::numbers::pi_v<float>, distance = std::sqrt(part()) * 0.3f;
    rect->SetPosition(
        plate.WorldToCanvasPoint(position + engine::Vec3(std::cos(angle) * distance, std::sin(angle) * distance, 0)));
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
