#include "engine/Component.h"

#include "engine/SceneObject.h"
#include "engine/WorldParts.h"

namespace engine {

void Component::SetEnabled(bool value) {
    enabled = value;
    if (object) UpdateRunning();
}

void Component::UpdateRunning() {
    if (making || gone) return;
    if (!made && object->GetScene()) {
        // What OnMade switches takes effect after it.
        making = true;
        if (type->made) Guard(type->name, [&] { type->made(this); });
        making = false;
        made = true;
        if (gone) return;
    }
    const bool now = enabled && object->IsActive();
    if (now == running) return;
    running = now;
    if (now && !started) {
        if (type->start) World::Get().parts->waking.push_back(this);
        else started = true;
    }
    if (const auto hook = now ? type->enabled : type->disabled) Guard(type->name, [&] { hook(this); });
}

void Component::Start() {
    started = true;
    if (type->start) Guard(type->name, [&] { type->start(this); });
}

void Component::StartRoutine(Routine routine) {
    if (!object || !object->IsActive()) {
        LogWarning(std::string(type ? type->name : "component") +
                   ": a routine was started on an inactive object and does not run");
        return;
    }
    auto& parts = *World::Get().parts;
    hasRoutines = true;
    parts.routines.push_back({this, std::move(routine), 0});
    parts.StepRoutine(parts.routines.size() - 1);
}

void Component::StopRoutines() {
    if (!hasRoutines) return;
    hasRoutines = false;
    for (auto& running : World::Get().parts->routines)
        if (running.owner == this) running.owner = nullptr;
}

}  // namespace engine
