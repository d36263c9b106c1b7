/*
 * Keeps a strip that starts hidden and whose alpha the caller chooses.
 */
#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// A coloured strip behind the device's status bar.
class CommonUIStatusBarCtrl : public Tavro::CustomBehaviour {
public:
    static constexpr float translucentAlphaValue = 0.6f;

    // The alpha reaches only the strip; the device's bar gets the same translucent call for every
    // value.
    void Disp(float alpha = 1);
    void DispTranslucent() { Disp(translucentAlphaValue); }
    void Hide();
    void SetBgActive(bool isActive) { statusBarBg->Object()->SetActive(isActive); }
    void SetBgAlpha(float alpha) { statusBarBg->SetAlpha(alpha); }
    void OnStart() { SetBgActive(false); }

private:
    PART(engine::Image, statusBarBg);
};
