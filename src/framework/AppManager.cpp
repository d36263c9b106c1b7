/*
 * Passes each stage of the program's life to a list of modules, one after another, and measures
 * frames for the module that counts them. InvokeInit remembers the list for Broadcast until
 * InvokeDestroy forgets it.
 */
#include "framework/AppManager.h"

#include <algorithm>

#include "framework/TimeBase.h"

namespace Quon {

void FPSCounter::Clear() {
    fps = framecnt = 0;
    deltaTime = 0;
    lastTick = prevTick = TimeBase::CurrentTick();
}

float FPSCounter::Update() {
    const std::uint32_t now = TimeBase::CurrentTick();
    if (now < lastTick) lastTick = now;  // it wrapped
    // Unsigned subtraction holds across the wrap: 5 - 0xFFFFFFFB is 10.
    deltaTime = TimeBase::GetSecondsFromTicks(now - prevTick);
    ++framecnt;
    if (now - lastTick > engine::TicksPerSecond) {
        fps = framecnt;
        framecnt = 0;
        lastTick = now;
    }
    prevTick = now;
    return CurrentFPS();
}

}  // namespace Quon

namespace Quon::Sys {

namespace {
// One module that fails must not keep the others from their turn.
template <class... P, class... A>
void Each(AppManager::Systems systems, void (ISystem::*operation)(P...), A&&... arguments) {
    // The arguments are not forwarded: each module needs them, and the first would otherwise move
    // them away.
    for (ISystem* system : systems) engine::Guard("system module", [&] { (system->*operation)(arguments...); });
}
}  // namespace

void AppManager::InvokeInit(Systems systems, AppDelegator* app) {
    // Set before the modules start, so that one can broadcast from its OnInit. Only a view: the
    // caller's array must live until InvokeDestroy.
    running = systems;
    Each(systems, &ISystem::OnInit, app);
}
void AppManager::InvokeStart(Systems systems) { Each(systems, &ISystem::OnStart); }
void AppManager::InvokeUpdate(Systems systems) { Each(systems, &ISystem::OnUpdate); }
void AppManager::InvokeDestroy(Systems systems) {
    Each(systems, &ISystem::OnDestroy);
    running = {};
}
void AppManager::InvokeSignal(Systems systems, const Signal& signal) { Each(systems, &ISystem::OnSignal, signal); }

float AppManager::GetDeltaTime() { return engine::Clock::Get().DeltaSeconds(); }

float AppManager::GetLimitedDeltaTime(float limitRate) {
    const int target = engine::World::Get().TargetFrameRate();
    // With a limit of 2 and a target of 60, at most 1/30 second. A target below 1 sets no limit.
    return target >= 1 ? std::min(GetDeltaTime(), limitRate / static_cast<float>(target)) : GetDeltaTime();
}

void AppManager::OnInit(AppDelegator*) {
    TimeBase::Init();
    fps.Clear();
    devcaps.Init();
}

}  // namespace Quon::Sys
