#pragma once
// All that lives, and the one frame in its fixed order. See CONTRIBUTING.md for the order.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "engine/Clock.h"
#include "engine/SceneObject.h"

namespace engine {

/// A loaded scene: a name and its roots.
class Scene {
public:
    const std::string& Name() const { return name; }
    std::vector<SceneObject*> Roots() const;

private:
    friend class World;
    friend class SceneObject;
    friend struct ObjectTree;
    std::string name;
    std::vector<std::unique_ptr<SceneObject>> roots;
};

/// A scene on its way in or out. It always ends; never inside the call that began it.
class SceneOperation {
public:
    bool IsDone() const { return done; }
    float Progress() const { return done ? 1.0f : 0.0f; }

private:
    friend class World;
    bool done = false;
};

class World {
public:
    static World& Get();

    /// One frame in which `span` of real time passes. Headless, the clocks stand still while real work is under way: it
    /// is waited for, two real seconds at most.
    void Step(Time span = FrameAt60);
    /// Steps until it holds, or that many frames have passed: false then.
    bool StepUntil(const std::function<bool()>& holds, int frames = 600);

    // --- scenes, by the names under which they are registered
    /// Takes the place of all scenes but what was kept; `additive` leaves them. An unknown name ends with a log line
    /// and an empty scene of that name.
    std::shared_ptr<SceneOperation> LoadScene(std::string_view name, bool additive = false);
    std::shared_ptr<SceneOperation> UnloadScene(std::string_view name);
    Scene& ActiveScene();
    bool IsLoaded(std::string_view name) const;
    std::vector<std::string> LoadedScenes() const;
    Event<const std::string&> SceneChanged;  // the active one's name

    /// The first component of that class in the loaded scenes; in no particular order.
    template <class T>
    T* Find(bool alsoInactive = false) {
        for (SceneObject* root : AllRoots())
            if (T* found = root->GetInChildren<T>(alsoInactive)) return found;
        return nullptr;
    }
    SceneObject* FindObject(std::string_view nameOrPath);
    /// As the flat ones lie over one another: what is kept across scenes lies above them.
    std::vector<SceneObject*> AllRoots() const;

    void Pause(bool paused);  // the app goes to the background or comes back
    void Quit();              // OnQuit runs, then everything goes
    bool IsQuitting() const;

    /// Between tests: everything goes, the clocks start anew.
    void Reset();
    /// The program follows the machine's clock; tests do not.
    void SetHeadless(bool value);
    bool IsHeadless() const;
    /// -1 or 0: none is set.
    int TargetFrameRate() const;
    void SetTargetFrameRate(int value);
    /// The next frame comes as soon as it can, since nobody sees this one.
    void HurryFrame();

private:
    friend class SceneObject;
    friend class Component;
    friend struct ObjectTree;
    World();
    ~World();
    struct Parts;
    std::unique_ptr<Parts> parts;
};

/// Held by whatever does real work for the game: a transfer, or a worker's task. The headless clocks wait while any is
/// held. Any thread may hold one.
class RealWork {
public:
    RealWork();
    RealWork(const RealWork&) : RealWork() {}
    RealWork& operator=(const RealWork&) { return *this; }
    ~RealWork();
    static int Count();
};

/// What other threads leave for the main thread; run once a frame in the order in which it came. What is queued
/// meanwhile waits for the next frame.
class Dispatcher {
public:
    /// From any thread. The action and all it captured end on the main thread.
    static void Post(std::function<void()> action);
    static void Run();
    static void Clear();
};

}  // namespace engine
