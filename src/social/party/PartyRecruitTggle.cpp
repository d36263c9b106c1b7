#include "social/party/PartyRecruitTggle.h"

#include "gameplay_common/MessageText.h"
#include "ui/WidgetSound.h"

REGISTER_COMPONENT(PartyRecruitTggle)

using namespace Ostravins;

namespace {

struct Value {
    RecruitSettingType setting;
    std::uint32_t type;
    const char* caption;
};
constexpr Value values[] = {
    {RecruitSettingType::Condition, std::uint32_t(RecruitCondition::All), "Msg_Guild_10000811"},
    {RecruitSettingType::Condition, std::uint32_t(RecruitCondition::Friend), "Msg_Guild_10000812"},
    {RecruitSettingType::Condition, std::uint32_t(RecruitCondition::Vemo), "Msg_Guild_10000813"},
    {RecruitSettingType::Composition, std::uint32_t(RecruitJobType::Tank), "Msg_Guild_10000823"},
    {RecruitSettingType::Composition, std::uint32_t(RecruitJobType::Attacker), "Msg_Guild_10000824"},
    {RecruitSettingType::Composition, std::uint32_t(RecruitJobType::Healer), "Msg_Guild_10000825"},
    {RecruitSettingType::Composition, std::uint32_t(RecruitJobType::All), "Msg_Guild_10000822"},
    {RecruitSettingType::Level, std::uint32_t(RecruitLevelType::All), "Msg_Guild_10000831"},
    {RecruitSettingType::Level, std::uint32_t(RecruitLevelType::Near), "Msg_Guild_10000832"},
    {RecruitSettingType::Password, 0, "Msg_Public_10002800"},
    {RecruitSettingType::Password, 1, "Msg_Guild_10013800"},
};

}  // namespace

void PartyRecruitTggle::OnStart() {
    for (const Value& value : values)
        if (value.setting == settingType && value.type == type) toggleText->SetText(MessageText(value.caption));
    ShowState();
    toggle->OnValueChanged().Add(engine::Bind(this, &PartyRecruitTggle::OnValueChanged));
}

void PartyRecruitTggle::ShowState() {
    if (offOverSprite) offOverSprite->SetEnabled(!toggle->IsOn());
    if (onImage) onImage->SetEnabled(toggle->IsOn());
}

void PartyRecruitTggle::OnValueChanged(bool isOn) {
    // A window that closes with the choice also closes when the chosen one is pressed: its row lets all be off.
    if (!isOn && toggle->Group() && toggle->Group()->ActiveToggles().empty()) return SetIsOn(true);
    ShowState();
    if (!isOn || !valueChangeCallback) return;
    Quon::UI::PlayWidgetSound(Quon::UI::TapSound);
    valueChangeCallback(settingType, type);
}
