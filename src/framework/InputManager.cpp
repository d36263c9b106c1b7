#include "framework/InputManager.h"

#include "engine/Input.h"
#include "framework/AppManager.h"
#include "framework/Signal.h"

namespace Quon::Sys {

InputManager::ORIENTATION InputManager::Orientation() {
    return static_cast<ORIENTATION>(engine::Screen::GetOrientation());
}
bool InputManager::IsUsableMouse() { return AppManager::GetDeviceCapability().IsUsableMouse(); }
bool InputManager::IsUsableTouchpane() { return AppManager::GetDeviceCapability().IsUsableTouchpane(); }

void InputManager::OnInit(AppDelegator*) {
    if (IsUsableMouse()) {
        mouse = std::make_unique<Device::Mouse>();
        mouse->init();
    }
    if (IsUsableTouchpane()) {
        touch = std::make_unique<Device::Touchpane>();
        touch->init();
    }
}

void InputManager::OnUpdate() {
    const float dt = AppManager::GetDeltaTime();
    if (mouse) mouse->update(dt);
    if (touch) touch->update(dt);
    CheckBackKey();
}

void InputManager::CheckBackKey() {
    const bool pressed =
        AppManager::GetDeviceCapability().IsUsableSystemEscape() && engine::Input::KeyDown(engine::Key::Back);
    if (pressed == isKeyDownEscape) return;
    isKeyDownEscape = pressed;
    if (pressed) AppManager::Broadcast(SigSystemEscape());
}

}  // namespace Quon::Sys
