#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/GameSound.h"

class CustomToggle;
class FlipButton;
namespace Ostravins {
class Config;
}

/// A group of options. What the player chooses holds at once.
class OptionSettingBase : public Tavro::CustomBehaviour {
public:
    using Toggles = std::vector<engine::Ref<CustomToggle>>;
    /// The battle's window shows the groups without backgrounds.
    virtual void Init(bool isBgVisible);
    virtual void PlaySE();

protected:
    using Option = const int& (Ostravins::Config::*)() const;
    using SetOption = void (Ostravins::Config::*)(int);
    /// One option: the number of the toggle that is on.
    struct Row {
        const Toggles* toggles;
        Option get;
        SetOption set;
        engine::Callback<void(int)> changed{};
    };
    void AddRow(Row row);
    void ShowRows();

    PARTS(engine::Image, bgImages);
    PART(engine::Text, titile);
    engine::Ref<Ostravins::GameSoundPlayer> sePlayer;
    bool isPlaySE = true;

private:
    static constexpr float IntervalOffset = 70;
    std::vector<Row> rows;
};

class OptionBattleSetting : public OptionSettingBase {
public:
    void Init(bool isBgVisible) override;
    void UpdateUI() { ShowRows(); }

private:
    PARTS(engine::Text, settingNameText);
    PARTS(CustomToggle, autoCameraZoomToggles);
    PARTS(CustomToggle, playerSkillEffectToggles);
    PARTS(CustomToggle, monsterAttackEffectToggles);
    PARTS(CustomToggle, bgEffectToggles);
};

class OptionGraphicSetting : public OptionSettingBase {
public:
    using OptionSettingBase::Init;
    void Init(bool isBgVisible, engine::Callback<void(int)> qualityCallback,
              engine::Callback<void(int)> frameRateCallback);
    void UpdateUI() { ShowRows(); }

private:
    PARTS(engine::Text, settingNameText);
    PARTS(CustomToggle, qualityToggles);
    PARTS(CustomToggle, frameRateToggles);
    bool isInitialized = false;
};

class OptionChatSetting : public OptionSettingBase {
public:
    void Init(bool isBgVisible) override;
    void UpdateUI() { ShowRows(); }

private:
    PARTS(engine::Text, settingNameText);
    PARTS(CustomToggle, chatUIVisibleToggles);
    PARTS(CustomToggle, chatRangeToggles);
};

/// Plays a sample when the player lets go of its slider.
class OptionSlider : public Tavro::CustomBehaviour {
public:
    void Init();
    void OnPointerUp(engine::PointerEvent& event);
    void OnEndDrag(engine::PointerEvent& event);

private:
    void PlaySample();
    FIELD(Ostravins::GameSound::PlayerType, type, Ostravins::GameSound::PlayerType::Common);
    FIELD(std::uint32_t, seRequestId, 0);
    engine::Ref<Ostravins::GameSoundPlayer> sndPlayer;
};

class OptionSoundSetting : public OptionSettingBase {
public:
    enum class SettingType : int { BGM, SE, Voice, Max };
    void Init(bool isBgVisible) override;
    void UpdateUI();
    void PlaySE() override;
    /// Halves to the even neighbour.
    static int GetValueToInt(float value);
    static float GetValueToFloat(int value) { return static_cast<float>(value) / 100; }

private:
    float Volume(SettingType row) const;
    void SetVolume(SettingType row, float value);
    void Change(SettingType row, float value);

    PARTS(engine::Text, settingNameText);
    PARTS(engine::Text, settingValues);
    PARTS(engine::Text, settingValueMin);
    PARTS(engine::Text, settingValueMax);
    PARTS(engine::Slider, sliders);
    PARTS(FlipButton, Adds);
    PARTS(FlipButton, Decs);
    PARTS(OptionSlider, handles, "sliders");
    FIELD(std::uint32_t, SeRequestId, 1100120);
    FIELD(bool, WaitSeFinish, true);
    bool isInitialized = false;
    std::uint32_t sample = 0;
};

/// All options of the device, for the town and the battle.
class OptionBody : public Tavro::CustomBehaviour {
public:
    void Init(bool isBgVisible);
    void UpdateUI();
    void SaveSettings();
    void OnChangeGraphicQuality(int quality);
    void OnChangeGraphicFrameRate(int frameRate);

private:
    PART(OptionBattleSetting, battleSetting);
    PART(OptionGraphicSetting, graphicSetting);
    PART(OptionChatSetting, chatSetting);
    PART(OptionSoundSetting, soundSetting);
};
