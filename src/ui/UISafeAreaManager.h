#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// The part of the screen that no notch and no rounded corner covers, as anchors from 0 to 1. At its top it may reach a
/// little into the inset, as high as a status bar.
class UISafeAreaManager {
public:
    void SetDefaultSafeArea() { *this = UISafeAreaManager(); }  // the whole screen
    void CalculateSafeArea();
    engine::Vec2 SafeAreaAnchorMin() const { return safeAreaAnchorMin; }
    engine::Vec2 SafeAreaAnchorMax() const { return safeAreaAnchorMax; }
    /// Without what is allowed at the top.
    engine::Vec2 TrueSafeAreaAnchorMax() const { return trueSafeAreaAnchorMax; }
    bool IsOutSideBottom() const { return safeAreaAnchorMin.y > 0; }

private:
    static constexpr float statusBarHeight = 44, baseCanvasHeight = 1280;
    engine::Vec2 safeAreaAnchorMin{0, 0}, safeAreaAnchorMax{1, 1}, trueSafeAreaAnchorMax{1, 1};
};

/// Stretches one rectangle over the safe area and two others over the strips above and below it.
class UISafeAreaScaler : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void Show() { SetFillersActive(true); }
    void Hide() { SetFillersActive(false); }

private:
    void SetFillersActive(bool value);
    PART(engine::SceneObject, safeArea, engine::Optional);
    PART(engine::SceneObject, top, engine::Optional);
    PART(engine::SceneObject, bottom, engine::Optional);
    FIELD(bool, isUseTrueSafeArea, false);
};

/// Fits a rectangle that was made for one resolution to the screen's shape, by its size or by its scale.
class UICanvasScalerSimulator : public Tavro::CustomBehaviour {
public:
    enum class TargetType : int { RectSize, Scale };
    enum class ScreenMatchModeType : int { MatchWidth, MatchHeight, Expand, Shrink };

    void Calculation();
    void CalculationRectSize();
    void CalculationScale();
    void SetReferenceResolution(engine::Vec2 value);
    void SetScreenMatchMode(ScreenMatchModeType value);
    void SetRectSize(engine::Vec2 value);
    void SetScale(engine::Vec3 value);

    void OnStart() { Calculation(); }
    void OnFrame() {
        if (isUpdate) Calculation();
    }

private:
    /// Whether the width decides, on a screen that is `aspect` times as wide as the reference.
    bool IsWidthFixed(float aspect) const;

    PART(engine::SceneObject, targetRect, ".");
    FIELD(TargetType, target, TargetType::RectSize);
    FIELD(engine::Vec2, referenceResolution, 720, 1280);
    FIELD(ScreenMatchModeType, screenMatchMode, ScreenMatchModeType::Expand);
    FIELD(bool, isUpdate, false);
};

/// Chooses the resolution in which the game renders, by the screen's density and the player's option.
class ScreenDpiController {
public:
    void Init();
    /// An option that it does not know keeps the full scale.
    void SetResolution(int resolutionId);
    float UserSettingScale() const { return userSettingScale; }

private:
    static constexpr float baseDpi = 326, resolutionValues[] = {1.0f, 0.75f, 0.5f};
    int defaultWidth = 720, defaultHeight = 1280;
    float defaultScale = 1, defaultDpi = 326, userSettingScale = 1;
};
