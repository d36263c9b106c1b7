#pragma once

#include <cstdint>
#include <span>

#include "framework/DeviceCapability.h"
#include "framework/ISystem.h"
#include "framework/Singleton.h"

namespace Quon {

/// Counts the frames of windows of just over a second.
class FPSCounter {
public:
    FPSCounter() { Clear(); }
    void Clear();
    float Update();
    float CurrentFPS() const { return static_cast<float>(fps); }
    float DeltaTime() const { return deltaTime; }

private:
    std::uint32_t fps = 0, lastTick = 0, prevTick = 0, framecnt = 0;
    float deltaTime = 0;
};

}  // namespace Quon

namespace Quon::Sys {

/// The first module: frame times and what the device offers. Its static calls drive all modules.
class AppManager : public Tavro::Singleton<AppManager>, public ISystem {
public:
    using Systems = std::span<ISystem* const>;
    static void InvokeInit(Systems systems, AppDelegator* app);
    static void InvokeStart(Systems systems);
    static void InvokeUpdate(Systems systems);
    static void InvokeDestroy(Systems systems);
    static void InvokeSignal(Systems systems, const Signal& signal);
    /// To all modules of the running root, at once.
    static void Broadcast(const Signal& signal) { InvokeSignal(running, signal); }

    static float GetFPS() { return IsValid() ? Instance()->fps.CurrentFPS() : 0; }
    /// Seconds of game time that the last frame took.
    static float GetDeltaTime();
    /// The same, but no more than `limitRate` frames of the target frame rate: animations do not jump after a long one.
    static float GetLimitedDeltaTime(float limitRate);
    static Device::DeviceCapability& GetDeviceCapability() { return Instance()->devcaps; }

    void OnSignal(const Signal&) override {}
    void OnInit(AppDelegator* app) override;
    void OnStart() override {}
    void OnDestroy() override {}
    void OnUpdate() override { fps.Update(); }

private:
    static inline Systems running;
    FPSCounter fps;
    Device::DeviceCapability devcaps;
};

}  // namespace Quon::Sys
