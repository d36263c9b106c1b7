#pragma once

#include <memory>

#include "framework/ISystem.h"
#include "framework/Mouse.h"
#include "framework/Singleton.h"
#include "framework/Touchpane.h"

namespace Quon::Sys {

/// Samples touches and mouse once a frame, and tells the modules when the back key goes down.
class InputManager : public Tavro::Singleton<InputManager>, public ISystem {
public:
    enum class ORIENTATION : int { Unknown, Portrait, PortraitRev, LandscapeL, LandscapeR, FaceUp, FaceDown };

    static ORIENTATION Orientation();
    static bool IsUsableMouse();
    static bool IsUsableTouchpane();
    /// None on a device without it.
    static Device::Mouse* GetMouse() { return Instance()->mouse.get(); }
    static Device::Touchpane* GetTouchpane() { return Instance()->touch.get(); }

    void OnSignal(const Signal&) override {}
    void OnInit(AppDelegator* app) override;
    void OnStart() override {}
    void OnDestroy() override {}
    void OnUpdate() override;

private:
    void CheckBackKey();

    std::unique_ptr<Device::Mouse> mouse;
    std::unique_ptr<Device::Touchpane> touch;
    bool isKeyDownEscape = false;
};

}  // namespace Quon::Sys
