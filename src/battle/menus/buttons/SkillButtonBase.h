#pragma once

#include <memory>
#include <string>

#include "battle/hud/palette/BattleActionButtonData.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class LongPressButton;

/// A skill or an item as a button: its picture, cool-down, seal, name and number.
class SkillButtonBase : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{100, 100};
    using Data = std::shared_ptr<BattleActionButtonData>;

    virtual ~SkillButtonBase() = default;
    virtual void SetEmpty(const engine::MaterialPtr& skillMaterial = nullptr);
    /// With `copies` the button keeps a record of its own.
    virtual void SetSkillInfo(const Data& action, bool copies, const engine::SpritePtr& sprite,
                              const engine::MaterialPtr& material, float scale);
    bool IsEmpty() const { return !skillData || skillData->Id == 0; }
    const Data& SkillData() const { return skillData; }
    PROPERTY(bool, IsActive, true)  // the action may be used now

    void SetCoolDown(float value) { skillGaugeImage->fillAmount = value; }
    void SetNameText(const std::string& text);
    void HideName() { nameBg->SetActive(false); }
    void SetSealActive() { ShowSeal(true); }
    void SetSealInactive() { ShowSeal(false); }
    void SetButtonActive() { EnableButton(true); }
    void SetButtonInActive() { EnableButton(false); }
    void SetPushAciton(engine::Action action);
    void SetLongPressAction(engine::Action action);
    void SetPointerExitAction(engine::Action action);
    engine::SceneObject* CachedRectTransform() const { return Object(); }

protected:
    void ShowGauge(bool isShown) { skillGaugeImage->Object()->SetActive(isShown); }

    // What drags take away a click only from another object than their own.
    PART(LongPressButton, button);
    PART(ChangeSpriteImage, changeBackImage, "button/");
    PART(engine::Image, skillImg, "button/");
    PART(engine::Image, skillGaugeImage, "button/");  // lies over the icon and empties
    PART(ChangeSpriteImage, changeImage, "button/");
    PART(engine::Image, maskImg, "button/");
    PART(engine::SceneObject, sealObj, "button/");
    PART(engine::Text, numTextTM, "button/");
    PART(engine::SceneObject, nameBg, "button/");
    PART(engine::Text, nameText, "nameBg/");

private:
    void ShowSeal(bool isSealed);
    void EnableButton(bool isEnabled);
    Data skillData, ownData;
};
