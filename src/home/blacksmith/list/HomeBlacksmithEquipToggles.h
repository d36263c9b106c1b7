#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/EquipmentType.h"
#include "ui/BaseToggle.h"

class ChangeSpriteImage;
namespace Ostravins {
class GameSoundPlayer;
enum class EquipFuncType : int;
}  // namespace Ostravins

/// Lists the weapons, the armour or the accessories; its type is the group's number.
class HomeBlacksmithEquipGroupToggle : public BaseToggle {
public:
    void SetToggleIconSprite(Ostravins::EquipFuncType mode);
    using BaseToggle::SetText;
    void SetText(Ostravins::EquipGroup group);
    void SetCover(bool isActive);

private:
    PART(ChangeSpriteImage, equipOnIcon, engine::Optional);
    PART(ChangeSpriteImage, equipOnIconCover, engine::Optional);
    PART(ChangeSpriteImage, equipOffIcon, engine::Optional);
};

/// Lists one type of equipment.
class HomeBlacksmithEquipTypeToggle : public Tavro::CustomBehaviour {
public:
    using EquipmentType = Ostravins::EquipmentType;
    using EquipGroup = Ostravins::EquipGroup;
    using TypeAction = engine::Callback<void(EquipmentType)>;

    void SetCallback(TypeAction callback);
    void SetOffCallback(TypeAction callback) { valueChangeOffCallback = std::move(callback); }
    void SetOnCallbackEquipGroup(EquipGroup group, engine::Callback<void(EquipGroup)> callback);
    void SetNullCallback();
    void NotSE() { isSound = false; }
    bool IsOn() const { return toggle->IsOn(); }
    void SetIsOn(bool isOn) { toggle->SetIsOn(isOn); }
    void SetGroup(engine::ToggleGroup* group) { toggle->SetGroup(group); }
    EquipmentType EquipType() const { return type; }
    void SetToggleEnable(bool isEnable);

    void OnStart();

private:
    void OnValueChanged(bool isOn);

    PART(engine::Toggle, toggle, ".");
    PART(engine::Text, text);
    PART(engine::Image, offOverSprite, engine::Optional);
    FIELD(EquipmentType, type, EquipmentType::None);
    EquipGroup equipGroup = EquipGroup::None;
    TypeAction valueChangeCallback, valueChangeOffCallback;
    engine::Callback<void(EquipGroup)> onCallbackEquipGroup;
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;
    bool isSound = true;
};
