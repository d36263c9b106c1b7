#pragma once

#include <string>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;

/// The item at hand. It tells a tap, a press that is held, and a flick up or down.
class BattlePaletteItemSlot : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{100, 100};
    static constexpr float successTime = 1, successDistanceFit = 60, successDistanceOver = 50,
                           longPressThresholdTime = 0.5f, dragThreshold = 10;
    /// One of its two pictures: the item, and the one that a flick brings in.
    struct Picture {
        engine::Image &icon, &timer;
        engine::Text& value;
        void SetActive(bool isActive) const;
        void SetIcon(const engine::SpritePtr& sprite, const engine::MaterialPtr& material) const;
    };
    Picture Main() const { return {*mainIcon, *mainTimerIcon, *mainValueText}; }
    Picture Sub() const { return {*subIcon, *subTimerIcon, *subValueText}; }

    void Init();
    void SetCallback(engine::Action push, engine::Action longPress, engine::Callback<void(bool isUp)> flick);
    void InstantiateAnim(const char* recastAnimResource, const char* executeAnimResource);
    void PlayRecastAnim();
    void PlayExecuteAnim();
    void ActivateMain() { SetMainActive(true); }
    void InactivateMain() { SetMainActive(false); }
    void ActivateSub() { Sub().SetActive(true); }
    void InactivateSub() { Sub().SetActive(false); }
    void SetNameText(const std::string& text) { nameText->SetText(text); }
    /// After a flick has moved it.
    void ResetMainIcon();
    void UpdateLogic();

    void OnPointerDown(engine::PointerEvent& event);
    void OnPointerUp(engine::PointerEvent& event);
    void OnPointerExit(engine::PointerEvent&) { isPressing = false; }
    void OnSelected() {}  // so that it can be the selected thing

private:
    void SetMainActive(bool isActive);

    PART(engine::SceneObject, mainIconRoot);
    PART(engine::Image, mainIcon, "mainIconRoot/");
    PART(engine::Image, mainTimerIcon, "mainIconRoot/");
    PART(engine::Text, mainValueText, "mainIconRoot/");
    PART(engine::Image, subIcon);
    PART(engine::Image, subTimerIcon);
    PART(engine::Text, subValueText);
    PART(engine::Text, nameText);
    PART(engine::SceneObject, effectRoot);

    engine::Ref<BattleAnim> recastAnim, executeAnim;
    engine::Action pushCallback, longPressCallback;
    engine::Callback<void(bool)> flickCallback;
    engine::Vec2 dragStartPos{0, 0};
    engine::Time pressingTime;  // when it began
    bool enablePointerUpEvent = false, isPressing = false;
};
