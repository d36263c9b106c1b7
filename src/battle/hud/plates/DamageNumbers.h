#pragma once

#include <array>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
namespace Ostravins {
enum class ActorType : int;
}

/// What may stand above a number, or instead of one.
class DamageWord : public Tavro::CustomBehaviour {
public:
    void Play();
    bool IsPlaying() const { return anim->IsPlaying(); }

private:
    PART(engine::ClipPlayer, anim, ".");
    PART(engine::Text, words, ".");
};

/// A number that pops up over whom it concerns, or a word such as "miss".
class DamageNumbers : public Tavro::CustomBehaviour {
public:
    enum class ColorType : int { Player, Enemy, Building, Heal, Poison, WeakAttack, ResistAttack };
    enum class EffectType : int { None = -1, Critical, Weak, Miss, Guard, Resist, Barrier };
    static constexpr int DispMaxDamage = 99999;

    /// What such a number covers, seen from where it starts.
    engine::Rect BoxOf(int number, int damageType) const;
    void SetDamage(int damage, int damageType, Ostravins::ActorType actorType, bool isPoison);
    void SetHeal(int heal);
    void SetMiss() { SetEffectAnimation(EffectType::Miss); }
    void SetResist() { SetEffectAnimation(EffectType::Resist); }
    void SetBarrier() { SetEffectAnimation(EffectType::Barrier); }
    /// Ends what it showed before.
    void StopAll();
    void OnMade() { HideEffectAnimations(); }
    void UpdateLogic();
    void SetCompleteCallback(engine::Callback<void(DamageNumbers*)> callback) {
        completeCallback = std::move(callback);
    }
    bool IsRunning() const { return isRunning; }

private:
    void SetEffectAnimation(EffectType type);
    void HideEffectAnimations();
    void FinishEffectAnimation();
    void SetNumberSprite(int number);
    void SetNumberPosition();
    void PlayFading();
    void PlayMovement(engine::Sequence movement, double length);

    PART(engine::SceneObject, numbersRoot);
    PARTS(ChangeSpriteImage, numbers, "numbersRoot/");  // the last digit first
    PART(engine::SceneObject, effectRoot);
    PARTS(DamageWord, effectAnimations, "effectRoot/");  // by EffectType

    engine::Ref<DamageWord> currentAnimation;
    std::array<engine::TweenHandle, 3> sequences;  // movement, fading, size
    ColorType color = ColorType::Player;
    int digits = 0;
    engine::Callback<void(DamageNumbers*)> completeCallback;
    bool isRunning = false;
};
