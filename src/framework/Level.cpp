#include "framework/Level.h"

#include "framework/LevelManager.h"
#include "framework/TimeBase.h"

namespace Quon {

Level::Level() { SetStateFunc({this, &Level::StateInitialize}); }

void Level::Destroy() {
    if (bDestroyed) return;
    bDestroyed = true;
    Sys::LevelManager::DeleteLevel(this);
}

void Level::AddChild(Level* child) {
    if (child->parent) child->parent->RemoveChild(child);
    children.emplace_back(child);
    child->parent = this;
}

void Level::RemoveChild(Level* child) {
    if (child->parent != this) return;
    std::erase_if(children, [child](const engine::Ref<Level>& level) { return level == child; });
    child->parent = nullptr;
}

int Level::StateInitialize(int signal) {
    switch (signal) {
        case Enter: OnInitialize(); break;
        case Execute: OnTransition({this, &Level::StateLoading}); break;
        case Kill: OnTransition({this, &Level::StateFinalize}); break;
    }
    return 0;
}

int Level::StateLoading(int signal) {
    switch (signal) {
        case Enter:
            loadStartTime = TimeBase::CurrentTick();
            OnLoadStart();
            break;
        case Execute:
            OnLoading();
            // What it loaded may have ended it.
            if (!bDestroyed && IsLoadComplete()) OnTransition({this, &Level::StateMain});
            break;
        case Exit:
            loadEndTime = TimeBase::CurrentTick();
            loadElapsedTime = TimeBase::GetSecondsFromTicks(loadEndTime - loadStartTime);
            OnLoadEnd();
            break;
        case Kill: OnTransition({this, &Level::StateFinalize}); break;
    }
    return 0;
}

int Level::StateMain(int signal) {
    switch (signal) {
        case Execute: OnMain(); break;
        case Kill: OnTransition({this, &Level::StateFinalize}); break;
    }
    return 0;
}

int Level::StateFinalize(int signal) {
    if (signal == Enter) {
        OnFinalize();
        bFinished = true;
    }
    return 0;
}

}  // namespace Quon
