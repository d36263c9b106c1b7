#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;
class LongPressButton;

/// One of the four skills at hand: shows it, and tells taps, long presses and upward flicks.
class BattlePaletteSlot : public Tavro::CustomBehaviour {
public:
    using Callback = engine::Callback<void(std::int32_t)>;
    static constexpr float successTime = 1, successDistanceX = 60, successDistanceY = 50;  // of a flick

    void Init(std::int32_t index);
    void SetCallback(Callback push, Callback longPress, Callback flick);
    void InstantiateAnim(const char* recastAnimResource, const char* executeAnimResource);
    void StopAllEffectAnim();
    void PlayRecastAnim();
    void PlayExecuteAnim();
    void SetIcon(const engine::SpritePtr& sprite, const engine::MaterialPtr& material);
    void SetIconActive(bool active);
    /// The words stand in its middle.
    void SetEmpty(const std::string& text);
    void SetTimerImageActive(bool active);
    float GetFillAmount() const { return timerImage->fillAmount; }
    void SetTimerImageFillAmount(float amount) { timerImage->fillAmount = amount; }
    void SetGrayoutActive(bool active) { grayoutImageObj->Object()->SetActive(active); }
    void SetChainImageAcive(bool active) { chainImageObj->Object()->SetActive(active); }
    void SetLabelText(const std::string& text) { label->SetText(text); }
    void PlayShake();

    void OnBeginDrag(engine::PointerEvent& event);
    void OnDrag(engine::PointerEvent&) {}
    void OnEndDrag(engine::PointerEvent& event);

private:
    PART(engine::Image, frame, ".");
    PART(engine::Image, icon);
    PART(engine::Image, timerImage);
    PART(engine::Text, emptyText);
    PART(engine::Image, grayoutImageObj);
    PART(engine::Image, chainImageObj);
    PART(engine::Text, label);
    PART(LongPressButton, button, ".");
    PART(engine::SceneObject, effectRoot);

    std::int32_t myIndex = 0;
    engine::Ref<BattleAnim> recastAnim, executeAnim;
    Callback pushCallbackCache, longPressCalllbackCache, flickCallbackCache;
    engine::Vec2 dragStartPos{0, 0}, orignalPos{0, 0};
    engine::Time dragStartTime;
    bool isDragged = false;
};
