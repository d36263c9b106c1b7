#include "home/blacksmith/list/HomeBlacksmithEquipToggles.h"

#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "home/town/ScreenModes.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(HomeBlacksmithEquipGroupToggle)
REGISTER_COMPONENT(HomeBlacksmithEquipTypeToggle)

static constexpr std::uint32_t SwitchSound = 1100120;

void HomeBlacksmithEquipGroupToggle::SetToggleIconSprite(Ostravins::EquipFuncType mode) {
    const int index = mode <= Ostravins::EquipFuncType::Awake ? static_cast<int>(mode) : 0;
    for (ChangeSpriteImage* icon : {equipOnIcon.Get(), equipOnIconCover.Get(), equipOffIcon.Get()})
        if (icon) icon->SetImageSprite(index);
}

void HomeBlacksmithEquipGroupToggle::SetText(Ostravins::EquipGroup group) {
    static constexpr const char* names[] = {"", "Msg_Public_10000400", "Msg_Public_10000500", "Msg_Public_10000600"};
    if (group != Ostravins::EquipGroup::None) SetText(MessageText(names[static_cast<int>(group)]));
}

void HomeBlacksmithEquipGroupToggle::SetCover(bool isActive) {
    if (equipOnIconCover) equipOnIconCover->Object()->SetActive(isActive);
}

void HomeBlacksmithEquipTypeToggle::OnStart() {
    using Ostravins::GameSound;
    toggle->OnValueChanged().Add(engine::Bind(this, &HomeBlacksmithEquipTypeToggle::OnValueChanged));
    sndCmnPlayer = GameSound::FindSoundPlayer(GameSound::PlayerType::Common);
}

void HomeBlacksmithEquipTypeToggle::OnValueChanged(bool isOn) {
    if (offOverSprite) offOverSprite->Object()->SetActive(!isOn);
    if (!isOn) return valueChangeOffCallback(type);
    SetToggleEnable(true);
    if (isSound && sndCmnPlayer) sndCmnPlayer->Request(SwitchSound);
    valueChangeCallback(type);
    onCallbackEquipGroup(equipGroup);
}

void HomeBlacksmithEquipTypeToggle::SetCallback(TypeAction callback) {
    valueChangeCallback = std::move(callback);
    isSound = true;
}
void HomeBlacksmithEquipTypeToggle::SetOnCallbackEquipGroup(EquipGroup group,
                                                            engine::Callback<void(EquipGroup)> callback) {
    equipGroup = group;
    onCallbackEquipGroup = std::move(callback);
    isSound = true;
}
void HomeBlacksmithEquipTypeToggle::SetNullCallback() {
    valueChangeCallback = nullptr;
    onCallbackEquipGroup = nullptr;
    isSound = true;
}
void HomeBlacksmithEquipTypeToggle::SetToggleEnable(bool isEnable) {
    if (toggle->targetGraphic) toggle->targetGraphic->SetColor(isEnable ? engine::White : engine::Grey);
}
