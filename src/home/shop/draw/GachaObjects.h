#pragma once
// What the player handles and sees on the stage of the draw.

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/DemoCamera.h"
#include "ui/ResultAnim.h"

class ChangeSpriteImage;
namespace engine {}
namespace Ostravins {
class GameEffectPlayer;
}

/// Reads how far the string of the bow is pulled: by how much a finger moves down.
class GachaArrowDrag : public Tavro::CustomBehaviour {
public:
    void Init() { move = 0, isDrag = false; }
    void OnBeginDrag(engine::PointerEvent&) { Init(); }
    void OnDrag(engine::PointerEvent& event);
    void OnEndDrag(engine::PointerEvent&) { isDrag = false; }
    /// 0 to 1, in hundredths.
    float MoveValue() const { return move; }
    bool IsDrag() const { return isDrag; }

private:
    FIELD(float, dragLength, 200);  // of a full pull
    float move = 0;
    bool isDrag = false;
};

class GachaArrow : public Tavro::CustomBehaviour {
public:
    engine::SceneObject* HitPosition() const { return hitPosition; }
    engine::SceneObject* BodyPosition() const { return bodyPosition; }

private:
    PART(engine::SceneObject, hitPosition);
    PART(engine::SceneObject, bodyPosition);
};

/// A crystal that holds a result, in the colour of its rarity.
class GachaCrystalObject : public Tavro::CustomBehaviour {
public:
    void Init(int number);
    void SetCrystal(Ostravins::GameEffectPlayer& effects, std::uint32_t rarity, bool isIdleStart);
    /// It breaks, or comes back better.
    void Crash(Ostravins::GameEffectPlayer& effects, bool isPromotion);
    void Remove(Ostravins::GameEffectPlayer& effects);
    /// In front of the bow.
    void Run();
    void ToNext() { crystalAnimator->SetTrigger("Next"); }
    bool IsFinishRun() const { return crystalAnimator->NormalizedTime() >= 0.9f; }
    void SetOutSideMode() { Object()->SetLocalPosition({2000, 0, 0}); }

private:
    PART(engine::Animator, crystalAnimator, ".");
    PART(engine::SceneObject, crystalPosition);
    int index = 0;
    std::uint32_t crystalHandle = 0;
};

/// The camera of the stage. Its clips slow the time around a shot that is worth it.
class GachaCamera : public DemoCamera {
public:
    void SetSlowState(bool value) { isSlowState = value; }
    void StartSlowLogic();
    void EndSlowLogic();
    void OnClipEvent(const engine::ClipEvent& event);
    void OnDestroy() { EndSlowLogic(); }

private:
    bool isSlowState = false;
};

class GachaPullFontAnim : public ResultAnim {
public:
    enum class FontImageType : int { Pull, OneMore };
    void ChangeSprite(FontImageType type);

private:
    PART(ChangeSpriteImage, fontImg);
};
