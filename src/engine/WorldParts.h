#pragma once
// The inside of World. Only the engine's own sources include this.

#include "engine/Routine.h"
#include "engine/World.h"

namespace engine {

/// The components that have one certain hook, in order of creation.
class HookList {
public:
    void Add(std::uint64_t order, Component* component, void (*call)(Component*));
    void Remove(std::uint64_t order);
    /// What is made meanwhile waits for the next frame. `call` gives whether the entry's hook may run.
    template <class F>
    void Run(F mayRun);
    void Clear() { entries.clear(), holes = 0; }

private:
    struct Entry {
        std::uint64_t order;
        Component* component;  // none once it is gone
        void (*call)(Component*);
    };
    std::vector<Entry> entries;
    std::size_t holes = 0;
};

struct World::Parts {
    struct RunningRoutine {
        Component* owner;  // none once it has ended
        Routine routine;
        std::uint64_t steppedIn;
    };
    struct Dying {
        Ref<SceneObject> object;
        Ref<Component> component;
    };
    struct SceneChange {
        std::shared_ptr<SceneOperation> operation;
        std::string name;
        bool unloads, additive;
        std::uint64_t askedIn;
    };

    // Objects
    std::uint64_t created = 0;
    HookList frame, lateFrame, step, gui;
    std::vector<Component*> waking;  // OnStart is owed
    std::vector<RunningRoutine> routines;
    std::vector<Dying> dying;
    std::vector<std::unique_ptr<SceneObject>> goneObjects;  // their memory stays until the frame ends
    std::vector<std::unique_ptr<Component>> goneComponents;

    // Scenes
    Scene kept;
    std::vector<std::unique_ptr<Scene>> scenes, goneScenes;
    Scene* active = nullptr;
    std::vector<SceneChange> changes;

    bool isStepping = false, isQuitting = false, isHeadless = true, isHurried = false;
    int targetFrameRate = -1;
    Time stepsOwed;
    int stuckWork = 0;  // work that was waited for in vain
    std::chrono::steady_clock::time_point lastFrame{};

    void RunHooks(HookList& list);
    void RunStarts();
    void StepRoutine(std::size_t index);
    void RunRoutines();
    void RunDeaths();
    void FreeGone();
    void ApplySceneChanges(World& world);
    Scene* AddScene(std::string_view name);
    void EndScene(Scene* scene);
    void WaitForRealWork();
    void WaitForFrame();
};

template <class F>
void HookList::Run(F mayRun) {
    const std::size_t end = entries.size();
    const char* name = "";
    for (std::size_t i = 0; i < end;) {
        // One try around many calls; after a failure it goes on behind the one that threw.
        try {
            while (i < end) {
                const Entry entry = entries[i++];
                if (!entry.component) continue;
                name = entry.component->Type().name;
                if (mayRun(*entry.component)) entry.call(entry.component);
            }
        } catch (...) {
            ReportCaught(name);
        }
    }
    if (holes * 4 > entries.size()) {
        std::erase_if(entries, [](const Entry& entry) { return !entry.component; });
        holes = 0;
    }
}

}  // namespace engine
