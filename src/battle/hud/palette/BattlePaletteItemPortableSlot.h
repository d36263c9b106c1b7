#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;
class FlipButton;

/// One of the other items, which a long press shows.
class BattlePaletteItemPortableSlot : public Tavro::CustomBehaviour {
public:
    void Init();
    void SetCallback(engine::Callback<void(std::int32_t)> callback) { pushCallback = std::move(callback); }
    void InstantiateAnim(const char* recastAnimResource);
    void SetTimerAmount(float amount) { timerIcon->fillAmount = amount; }
    void PlayRecastAnim();
    void Activate() { SetItemActive(true); }
    void SetEmpty() { SetItemActive(false); }
    void SetIcon(const engine::SpritePtr& sprite, const engine::MaterialPtr& material);
    void SetIconColor(engine::Color color) { icon->SetColor(color); }
    void SetValueText(const std::string& text) { valueText->SetText(text); }
    void SetNameText(const std::string& text) { nameText->SetText(text); }
    engine::SceneObject* ButtonObject() const;
    /// Of the item it shows.
    std::int32_t GetIndex() const { return myIndex; }
    void SetIndex(std::int32_t index) { myIndex = index; }

private:
    void SetItemActive(bool isActive);

    PART(FlipButton, button);
    PART(engine::Image, icon, "button/");
    PART(engine::Image, timerIcon, "button/");
    PART(engine::Text, valueText, "button/");
    PART(engine::Text, nameText);
    PART(engine::Text, emptyText);
    PART(engine::SceneObject, effectRoot);

    std::int32_t myIndex = 0;
    engine::Callback<void(std::int32_t)> pushCallback;
    engine::Ref<BattleAnim> recastAnim;
};
