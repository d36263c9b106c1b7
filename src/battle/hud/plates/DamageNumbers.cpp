#include "battle/hud/plates/DamageNumbers.h"

#include <algorithm>

#include "battle/actors/OstravinsDamageParameter.h"
#include "engine/Canvas.h"
#include "gameplay_common/ActorType.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(DamageWord)
REGISTER_TEMPLATE("UI/Battle/DamageNumbers", DamageNumbers)

using engine::Ease, engine::Sequence, engine::Vec3;
using Attributes = Ostravins::OstravinsDamageParameter;

namespace {

constexpr double Fps = 1.0 / 30;  // in which the lengths below count
constexpr Vec3 DamageAnimStartY{0, 50, 0}, HealAnimStartY{0, -50, 0}, DamageAnimMoveValue{0, 40, 0};
constexpr float largest = 1.4f;  // as it appears

}  // namespace

void DamageWord::Play() {
    Object()->SetActive(true);
    anim->SetTime(0);
    anim->Play();
}

void DamageNumbers::StopAll() {
    for (const engine::TweenHandle& sequence : sequences) engine::Stop(sequence);
    for (const auto& digit : numbers) digit->Object()->SetActive(false);
    HideEffectAnimations();
    isRunning = false;
}

engine::Rect DamageNumbers::BoxOf(int number, int damageType) const {
    constexpr int withWord = Attributes::CriticalAttribute | Attributes::KillerAttribute | Attributes::WeakAttribute |
                             Attributes::GuardAttribute | Attributes::ResistAttribute;
    constexpr engine::Vec2 word(120, 30);
    const bool isHeal = damageType & Attributes::HealAttribute, hasWord = !isHeal && damageType & withWord;
    const engine::Vec2 digit = numbers.empty() ? engine::Vec2(0) : numbers[0]->Object()->Size(),
                       middle(isHeal ? HealAnimStartY : DamageAnimStartY);
    const float width = digit.x * static_cast<float>(std::to_string(std::clamp(number, 0, DispMaxDamage)).size());
    const engine::Vec2 size(hasWord ? std::max(width, word.x) : width, hasWord ? digit.y + word.y : digit.y);
    return {middle.x - size.x / 2, middle.y - digit.y / 2, size.x, size.y};
}

void DamageNumbers::SetNumberSprite(int number) {
    number = std::clamp(number, 0, DispMaxDamage);
    const int ofColor = 10 * static_cast<int>(color);
    digits = 0;
    do {
        if (static_cast<std::size_t>(digits) == numbers.size()) break;
        numbers[static_cast<std::size_t>(digits++)]->SetImageSprite(number % 10 + ofColor);
        number /= 10;
    } while (number != 0);
    SetNumberPosition();
}

void DamageNumbers::SetNumberPosition() {
    float right = 0;  // of the middle
    for (int i = 0; i < digits; ++i) right += numbers[static_cast<std::size_t>(i)]->Object()->Size().x / 2;
    for (int i = 0; i < digits; ++i) {
        engine::SceneObject* digit = numbers[static_cast<std::size_t>(i)]->Object();
        digit->SetActive(true);
        digit->SetAnchoredPosition({right - digit->Size().x / 2, 0});
        right -= digit->Size().x;
        numbers[static_cast<std::size_t>(i)]->Image()->SetColor({1, 1, 1, 0});
    }
}

void DamageNumbers::SetDamage(int damage, int damageType, Ostravins::ActorType actorType, bool isPoison) {
    using Ostravins::ActorType;
    if (isPoison) color = ColorType::Poison;
    else if (actorType == ActorType::Enemy) color = ColorType::Enemy;
    else if (actorType == ActorType::Player || actorType == ActorType::Building ||
             actorType == ActorType::SummonMonster)
        color = ColorType::Player;

    EffectType effect = damageType & Attributes::GuardAttribute ? EffectType::Guard : EffectType::None;
    const bool isCritical = damageType & Attributes::CriticalAttribute;
    if (isCritical || damageType & (Attributes::KillerAttribute | Attributes::WeakAttribute)) {
        effect = isCritical ? EffectType::Critical : EffectType::Weak;
        if (actorType != ActorType::Enemy) color = ColorType::WeakAttack;
    }
    if (damageType & Attributes::ResistAttribute) effect = EffectType::Resist;

    SetNumberSprite(damage);
    numbersRoot->SetLocalPosition(DamageAnimStartY);
    effectRoot->SetLocalPosition(effect == EffectType::None ? Vec3(0, 0, 0) : DamageAnimStartY);
    SetEffectAnimation(effect);
    if (currentAnimation && !numbers.empty())
        currentAnimation->Object()->SetAnchoredPosition({0, numbers[0]->Object()->Size().y * largest / 2});

    PlayFading();
    numbersRoot->SetLocalScale({0, 0, 0});
    sequences[2] =
        engine::Play(Sequence()
                         .Append(engine::Scale(numbersRoot, {largest, largest, 1}, 2 * Fps).SetEase(Ease::InCirc))
                         .Append(engine::Scale(numbersRoot, {1, 1, 1}, 2 * Fps).SetEase(Ease::OutCirc)));
    PlayMovement(Sequence().Wait(14 * Fps).Append(
                     engine::Move(numbersRoot, DamageAnimStartY + DamageAnimMoveValue, 3 * Fps).SetEase(Ease::InCirc)),
                 1 * Fps);
}

void DamageNumbers::SetHeal(int heal) {
    color = ColorType::Heal;
    HideEffectAnimations();
    SetNumberSprite(heal);
    numbersRoot->SetLocalPosition(HealAnimStartY - DamageAnimMoveValue);
    PlayFading();
    Sequence movement;
    const auto move = [&](Vec3 to, int frames) {
        movement.Append(engine::Move(numbersRoot, to, frames * Fps).SetEase(Ease::InCirc));
    };
    move(HealAnimStartY, 4);
    move(HealAnimStartY - Vec3(0, 8, 0), 4);
    move(HealAnimStartY, 6);
    move(HealAnimStartY + DamageAnimMoveValue, 3);
    PlayMovement(std::move(movement), 0);
}

void DamageNumbers::PlayFading() {
    const auto fade = [this](float to) {
        return engine::Count(
            this, [this] { return numbers.empty() ? 0 : numbers[0]->Image()->GetColor().a; },
            [this](float alpha) {
                for (int i = 0; i < digits; ++i) numbers[static_cast<std::size_t>(i)]->Image()->SetAlpha(alpha);
            },
            to, (to > 0 ? 2 : 4) * Fps);
    };
    sequences[1] = engine::Play(
        Sequence().Append(fade(1).SetEase(Ease::OutCirc)).Wait(14 * Fps).Append(fade(0).SetEase(Ease::InCirc)));
}

void DamageNumbers::PlayMovement(Sequence movement, double rest) {
    isRunning = true;
    movement.Wait(rest).Then(engine::Bind(this, [this] {
        numbersRoot->SetLocalPosition({0, 0, 0});
        for (const auto& digit : numbers) digit->Object()->SetActive(false);
        FinishEffectAnimation();
    }));
    sequences[0] = engine::Play(std::move(movement));
}

void DamageNumbers::HideEffectAnimations() {
    for (const auto& word : effectAnimations) word->Object()->SetActive(false);
    currentAnimation = nullptr;
}

void DamageNumbers::SetEffectAnimation(EffectType type) {
    HideEffectAnimations();
    const auto index = static_cast<std::size_t>(type);
    if (type == EffectType::None || index >= effectAnimations.size()) return;
    isRunning = true;
    currentAnimation = effectAnimations[index];
    currentAnimation->Play();
}

void DamageNumbers::UpdateLogic() {
    if (currentAnimation && !currentAnimation->IsPlaying()) FinishEffectAnimation();
}

void DamageNumbers::FinishEffectAnimation() {
    HideEffectAnimations();
    completeCallback(this);
    isRunning = false;
}
