#include "gameplay_common/OptionBody.h"

#include <cmath>

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "engine/Assets.h"
#include "engine/Storage.h"
#include "framework/SoundManager.h"
#include "gameplay_common/MessageText.h"
#include "ui/BaseToggle.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"

REGISTER_COMPONENT(OptionBattleSetting)
REGISTER_COMPONENT(OptionGraphicSetting)
REGISTER_COMPONENT(OptionChatSetting)
REGISTER_COMPONENT(OptionSoundSetting)
REGISTER_COMPONENT(OptionSlider)
REGISTER_TEMPLATE("UI/OptionBody", OptionBody)

using Ostravins::Config;
using Ostravins::GameSound;
using Quon::Snd::SoundCategory;

namespace {

constexpr std::uint32_t tapSound = 1100120;

Config* Settings() { return AppDelegator::Instance()->ConfigInstance(); }

void Name(const std::vector<engine::Ref<engine::Text>>& texts, std::initializer_list<const char*> names) {
    std::size_t i = 0;
    for (const char* name : names)
        if (i < texts.size()) texts[i++]->SetText(MessageText(name));
}
void Name(const OptionSettingBase::Toggles& toggles, std::initializer_list<const char*> names) {
    std::size_t i = 0;
    for (const char* name : names)
        if (i < toggles.size()) toggles[i++]->SetWord(MessageText(name));
}
void NameOnOff(const OptionSettingBase::Toggles& toggles) {
    Name(toggles, {"Msg_Public_10001300", "Msg_Public_10001400"});
}

}  // namespace

// --- what the groups share

void OptionSettingBase::Init(bool isBgVisible) {
    isPlaySE = false;
    sePlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::Common);
    if (isBgVisible) return;
    for (const auto& image : bgImages) image->SetEnabled(false);
    const engine::Vec2 size = Object()->Size();
    Object()->SetSize({size.x, size.y - IntervalOffset});
}

void OptionSettingBase::PlaySE() {
    if (isPlaySE && sePlayer) sePlayer->Request(tapSound);
}

void OptionSettingBase::AddRow(Row row) {
    auto* group = Object()->Add<engine::ToggleGroup>();
    for (std::size_t i = 0; i < row.toggles->size(); ++i) {
        CustomToggle* toggle = (*row.toggles)[i];
        toggle->SetCallback(engine::Bind(this, [this, row, i](bool isOn) {
            if (!isOn) return;
            (Settings()->*row.set)(static_cast<int>(i));
            PlaySE();
            row.changed(static_cast<int>(i));
        }));
        toggle->SetGroup(group);
        toggle->SetIsSoundPlay(false);  // the group has its own
    }
    rows.push_back(std::move(row));
}

void OptionSettingBase::ShowRows() {
    isPlaySE = false;
    for (const Row& row : rows) {
        const int stored = (Settings()->*row.get)();
        const bool isKnown = stored >= 0 && stored < static_cast<int>(row.toggles->size());
        for (std::size_t i = 0; i < row.toggles->size(); ++i)
            (*row.toggles)[i]->SetIsOn(static_cast<int>(i) == (isKnown ? stored : 0));
    }
    isPlaySE = true;
}

// --- the groups

void OptionBattleSetting::Init(bool isBgVisible) {
    OptionSettingBase::Init(isBgVisible);
    titile->SetText(MessageText("Msg_System_10000210"));
    Name(settingNameText, {"Msg_System_10000212", "Msg_System_10000213", "Msg_System_10000214", "Msg_System_10000215"});
    for (const Toggles* toggles :
         {&autoCameraZoomToggles, &playerSkillEffectToggles, &monsterAttackEffectToggles, &bgEffectToggles})
        NameOnOff(*toggles);
    AddRow({&autoCameraZoomToggles, &Config::OptionAutoCameraZoom, &Config::SetOptionAutoCameraZoom});
    AddRow({&playerSkillEffectToggles, &Config::OptionPlayerSkillEffect, &Config::SetOptionPlayerSkillEffect});
    AddRow({&monsterAttackEffectToggles, &Config::OptionMonsterAttackEffect, &Config::SetOptionMonsterAttackEffect});
    AddRow({&bgEffectToggles, &Config::OptionBGEffect, &Config::SetOptionBGEffect});
}

void OptionGraphicSetting::Init(bool isBgVisible, engine::Callback<void(int)> qualityCallback,
                                engine::Callback<void(int)> frameRateCallback) {
    if (std::exchange(isInitialized, true)) return;
    OptionSettingBase::Init(isBgVisible);
    titile->SetText(MessageText("Msg_System_10010400"));
    Name(settingNameText, {"Msg_System_10010500", "Msg_System_10013000"});
    Name(qualityToggles, {"Msg_System_10010600", "Msg_System_10010700", "Msg_System_10010800"});
    Name(frameRateToggles, {"Msg_System_10013100", "Msg_System_10013200"});
    AddRow(
        {&qualityToggles, &Config::OptionGraphicQuality, &Config::SetOptionGraphicQuality, std::move(qualityCallback)});
    AddRow({&frameRateToggles, &Config::OptionGraphicFrameRate, &Config::SetOptionGraphicFrameRate,
            std::move(frameRateCallback)});
}

void OptionChatSetting::Init(bool isBgVisible) {
    OptionSettingBase::Init(isBgVisible);
    titile->SetText(MessageText("Msg_System_10000220"));
    Name(settingNameText, {"Msg_System_10010300", "Msg_System_10000224"});
    NameOnOff(chatUIVisibleToggles);
    Name(chatRangeToggles, {"Msg_System_10000225", "Msg_System_10000226", "Msg_System_10000227"});
    AddRow({&chatUIVisibleToggles, &Config::OptionChatUIVisible, &Config::SetOptionChatUIVisible});
    AddRow({&chatRangeToggles, &Config::OptionChatRange, &Config::SetOptionChatRange});
}

// --- volumes

void OptionSlider::Init() {
    if (seRequestId != 0) sndPlayer = GameSound::CreateSoundPlayer(type);
}
void OptionSlider::OnPointerUp(engine::PointerEvent& event) {
    if (!event.isDragging) PlaySample();
}
void OptionSlider::OnEndDrag(engine::PointerEvent&) { PlaySample(); }
void OptionSlider::PlaySample() {
    if (sndPlayer) sndPlayer->Request(seRequestId);
}

int OptionSoundSetting::GetValueToInt(float value) { return static_cast<int>(std::nearbyint(value * 100)); }

float OptionSoundSetting::Volume(SettingType row) const {
    const Config& config = *Settings();
    const float volume = row == SettingType::BGM  ? config.UserBgmVolume()
                         : row == SettingType::SE ? config.UserSEVolume()
                                                  : config.UserVoiceVolume();
    return std::clamp(volume, 0.0f, 1.0f);
}

void OptionSoundSetting::SetVolume(SettingType row, float value) {
    Config& config = *Settings();
    auto* sounds = Quon::Sys::SoundManager::Instance();
    if (row == SettingType::BGM) {
        config.SetUserBgmVolume(value);
        sounds->SetCategoryMasterVolume(SoundCategory::Bgm, config.BgmVolume());
    } else if (row == SettingType::SE) {
        config.SetUserSEVolume(value);
        config.SetUserSystemVolume(value);
        sounds->SetCategoryMasterVolume(SoundCategory::Se, config.SEVolume());
        sounds->SetCategoryMasterVolume(SoundCategory::System, config.SystemVolume());
    } else {
        config.SetUserVoiceVolume(value);
        sounds->SetCategoryMasterVolume(SoundCategory::Voice, config.VoiceVolume());
    }
}

void OptionSoundSetting::Change(SettingType row, float value) {
    SetVolume(row, value);
    settingValues[static_cast<std::size_t>(row)]->SetText(std::to_string(GetValueToInt(value)));
    if (row != SettingType::BGM) PlaySE();
}

void OptionSoundSetting::Init(bool isBgVisible) {
    OptionSettingBase::Init(isBgVisible);
    titile->SetText(MessageText("Msg_System_10000240"));
    Name(settingNameText, {"Msg_System_10000241", "Msg_System_10000242", "Msg_System_10000243"});
    UpdateUI();
    if (std::exchange(isInitialized, true)) return;
    for (std::size_t i = 0; i < static_cast<std::size_t>(SettingType::Max); ++i) {
        const auto row = static_cast<SettingType>(i);
        settingValueMin[i]->SetText(MessageText("Msg_System_10000244"));
        settingValueMax[i]->SetText(MessageText("Msg_System_10000245"));
        handles[i]->Init();
        engine::Slider* slider = sliders[i];
        slider->OnValueChanged().Add(engine::Bind(this, [this, row](float value) { Change(row, value); }));
        const auto step = [slider](int by) {
            return engine::Bind(
                slider, [slider, by] { slider->SetValue(GetValueToFloat(GetValueToInt(slider->Value()) + by)); });
        };
        Adds[i]->Setup(step(1));
        Decs[i]->Setup(step(-1));
    }
}

void OptionSoundSetting::UpdateUI() {
    for (std::size_t i = 0; i < static_cast<std::size_t>(SettingType::Max); ++i) {
        const float volume = Volume(static_cast<SettingType>(i));
        sliders[i]->SetValue(volume);
        settingValues[i]->SetText(std::to_string(GetValueToInt(volume)));
    }
}

void OptionSoundSetting::PlaySE() {
    if (!sePlayer || (WaitSeFinish && Quon::Sys::SoundManager::Instance()->IsPlaying(sample))) return;
    sample = sePlayer->Request(SeRequestId);
}

// --- all together

void OptionBody::Init(bool isBgVisible) {
    battleSetting->Init(isBgVisible);
    graphicSetting->Init(isBgVisible, engine::Bind(this, &OptionBody::OnChangeGraphicQuality),
                         engine::Bind(this, &OptionBody::OnChangeGraphicFrameRate));
    chatSetting->Init(isBgVisible);
    soundSetting->Init(isBgVisible);
}

void OptionBody::UpdateUI() {
    battleSetting->UpdateUI();
    graphicSetting->UpdateUI();
    chatSetting->UpdateUI();
    soundSetting->UpdateUI();
}

void OptionBody::SaveSettings() {
    Settings()->Save();
    if (engine::Settings::Get().Save() || AppDelegator::IsNoticeOpen()) return;
    CommonUI::Instance()->SetSystemDialogRoot();
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10006000"), BuiltinText("Msg_Buildin_10006100"), BuiltinText("Msg_Public_10000100"),
        nullptr);
}
void OptionBody::OnChangeGraphicQuality(int quality) { AppDelegator::Instance()->SetResolution(quality); }
void OptionBody::OnChangeGraphicFrameRate(int frameRate) { AppDelegator::Instance()->SetFrameRateSetting(frameRate); }
