/*
 * Shows or hides the strip and the device's own status bar together.
 */
#include "ui/CommonUIStatusBarCtrl.h"

#include "app/AppDelegator.h"
#include "framework/StatusBarController.h"

REGISTER_COMPONENT(CommonUIStatusBarCtrl)

namespace {
Tavro::StatusBarController* DeviceBar() {
    AppDelegator* app = AppDelegator::Instance();
    // Null while there is no app; the strip still changes then, only the device call drops out.
    return app ? app->StatusBarController() : nullptr;
}
}  // namespace

void CommonUIStatusBarCtrl::Disp(float alpha) {
    SetBgActive(true);
    SetBgAlpha(alpha);
    if (auto* bar = DeviceBar()) bar->DispTranslucent();
}

void CommonUIStatusBarCtrl::Hide() {
    SetBgActive(false);
    if (auto* bar = DeviceBar()) bar->Hide();
}
