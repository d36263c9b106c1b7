#pragma once

#include "framework/AndroidPluginHelper.h"

namespace Tavro {

/// Shows the phone's status bar, opaque or translucent, or hides it.
class StatusBarController {
public:
    void Disp() { Disp(false); }
    void DispTranslucent() { Disp(true); }
    void Disp(bool isTranslucent) {
        AndroidPluginHelper::SetFlag(WindowInScreen | WindowNoFullScreen | (isTranslucent ? WindowTranslucent : 0));
    }
    void Disp(float) {}  // no degrees of it on this phone
    void Hide() { AndroidPluginHelper::SetFlag(WindowInScreen | WindowFullScreen); }

private:
    static constexpr int WindowInScreen = 256, WindowNoFullScreen = 2048, WindowTranslucent = 67108864,
                         WindowFullScreen = 1024;
};

}  // namespace Tavro
