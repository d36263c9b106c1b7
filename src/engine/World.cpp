/*
 * Drives the game frame by frame and owns its scenes and objects. Step is the main path: it waits,
 * advances the clock, takes in input, finished loads, queued scene changes and posted actions,
 * then runs starts, physics, hooks and routines, and ends by destroying and freeing. Scene changes
 * and deaths are queued and carried out at fixed points of that path. Other threads meet it in one
 * mutex-guarded place, which holds the count of work under way and the posted actions; the world's
 * own state has no lock and belongs to the thread that steps it.
 */
#include "engine/World.h"

#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>

#include "engine/FrameParts.h"
#include "engine/NearLine.h"
#include "engine/ObjectTree.h"
#include "engine/Physics.h"
#include "engine/TemplateBuilder.h"
#include "engine/Trail.h"
#include "engine/WorldParts.h"

namespace engine {

namespace {

// --- real work and what other threads leave

struct Shared {
    // Guards all the fields below. It isn't recursive, so no foreign code may run while it is
    // held.
    std::mutex mutex;
    std::condition_variable workEnded;
    int work = 0;
    bool hasNews = false;  // some has ended since the last frame
    std::vector<std::function<void()>> posted;
};
/// Never destroyed: threads may still use it while the program ends.
Shared& GetShared() {
    static Shared& shared = *new Shared;
    return shared;
}

// The first is the length of one round of waiting for real work, the second the time between two
// looks at the other threads: about 40 looks a round.
constexpr std::chrono::milliseconds LongestWait{2000}, LookPause{50};
/// After a longer pause the game goes on where it was, and not that much later.
constexpr Time LongestFrame = Time::Seconds(1.0 / 3);

void Collect(SceneObject& object, std::vector<Ref<Component>>& all) {
    for (const auto& component : object.Components()) all.push_back(component.get());
    for (std::size_t i = 0; i < object.ChildCount(); ++i) Collect(*object.Child(i), all);
}

/// Tells every component something that happens rarely.
template <class... P, class... A>
void TellAll(const World& world, void (*ComponentType::*hook)(Component*, P...), A... arguments) {
    // Gathered in full before the first call, since a hook may create or end objects. Each entry
    // is tested again just before its call, and what is created meanwhile isn't told.
    std::vector<Ref<Component>> all;
    for (SceneObject* root : world.AllRoots()) Collect(*root, all);
    for (const auto& component : all)
        if (component && component->IsActiveAndEnabled())
            if (const auto call = component->Type().*hook)
                Guard(component->Type().name, [&] { call(component, arguments...); });
}

}  // namespace

// Only an end of work wakes the waiting frame. The flag is set under the same lock, so an end that
// comes while nobody waits is still noticed by the next WaitForFrame.
static void ChangeWork(int by) {
    std::lock_guard lock(GetShared().mutex);
    GetShared().work += by;
    if (by >= 0) return;
    GetShared().hasNews = true;
    GetShared().workEnded.notify_all();
}

RealWork::RealWork() { ChangeWork(1); }
RealWork::~RealWork() { ChangeWork(-1); }

int RealWork::Count() {
    std::lock_guard lock(GetShared().mutex);
    return GetShared().work;
}

void Dispatcher::Post(std::function<void()> action) {
    std::lock_guard lock(GetShared().mutex);
    GetShared().posted.push_back(std::move(action));
}

void Dispatcher::Run() {
    // The queue is swapped out so that the actions run unlocked. One that posts again would
    // otherwise block on the mutex; now its action lands in the emptied queue and waits for the
    // next run.
    std::vector<std::function<void()>> now;
    {
        std::lock_guard lock(GetShared().mutex);
        now.swap(GetShared().posted);
    }
    for (auto& action : now) {
        Guard("posted action", action);
        // Lets go of the captures right after the call instead of holding them until the last
        // action has run.
        action = nullptr;
    }
}

void Dispatcher::Clear() {
    std::vector<std::function<void()>> dropped;  // ends unlocked, since what it captured may post
    // Taken after `dropped` is declared, hence released before `dropped` is destroyed.
    std::lock_guard lock(GetShared().mutex);
    dropped.swap(GetShared().posted);
}

// --- the frame

void HookList::Add(std::uint64_t order, Component* component, void (*call)(Component*)) {
    // Only appended, so `order` must be higher than that of the entries before it: Remove relies
    // on a sorted list.
    entries.push_back({order, component, call});
}

// Blanks the entry instead of erasing it, because Run may be walking the list by index. Blank
// entries keep their order, so the binary search still works. A second removal changes nothing and
// isn't counted. Run sweeps once holes exceed a quarter: of 10 entries, 2 holes stay and 3 are
// swept.
void HookList::Remove(std::uint64_t order) {
    const auto at = std::lower_bound(entries.begin(), entries.end(), order,
                                     [](const Entry& entry, std::uint64_t value) { return entry.order < value; });
    if (at == entries.end() || at->order != order || !at->component) return;
    at->component = nullptr;
    ++holes;
}

// A component that still owes its start gets it here, just before its first hook. `running` is
// read again afterwards, since Start may have switched the component off.
void World::Parts::RunHooks(HookList& list) {
    list.Run([](Component& component) {
        if (!component.running) return false;
        if (!component.started) component.Start();
        return component.running;
    });
}

void World::Parts::RunStarts() {
    // Those that wake meanwhile wait for their first OnFrame, or for the next frame.
    for (std::size_t i = 0, end = waking.size(); i < end; ++i) {
        // A reference to the component, not to its slot in the list: the list may grow and move
        // while Start runs.
        Component& component = *waking[i];
        if (component.running && !component.started) component.Start();
    }
    // Drops those that stopped before they could start, too. Those that woke during the loop stay
    // for the next frame.
    std::erase_if(waking, [](const Component* component) { return component->started || !component->running; });
}

void World::Parts::StepRoutine(std::size_t index) {
    // It may start and stop routines, its own included.
    Component* owner = routines[index].owner;
    // Moved out for the time of the step, since a routine started meanwhile may make the list move
    // its entries.
    Routine routine = std::move(routines[index].routine);
    routines[index].steppedIn = Clock::Get().FrameCount();
    // Stays false unless Step returns true, so a step that fails ends its routine.
    bool goesOn = false;
    Guard(owner->type->name, [&] { goesOn = routine.Step(); });
    // Looked up again by index, as the list may have moved. If the owner was cleared during the
    // step, the routine was stopped from inside and isn't put back.
    RunningRoutine& entry = routines[index];
    if (goesOn && entry.owner) entry.routine = std::move(routine);
    else entry.owner = nullptr;
}

void World::Parts::RunRoutines() {
    const std::uint64_t now = Clock::Get().FrameCount();
    // The end is fixed beforehand, so routines started in this pass aren't reached by it. The
    // frame stamp skips those already stepped in this frame.
    for (std::size_t i = 0, end = routines.size(); i < end; ++i)
        if (routines[i].owner && routines[i].steppedIn != now) StepRoutine(i);
    // Entries are erased only after the loop; StepRoutine needs its index to stay valid across the
    // step.
    std::erase_if(routines, [](const RunningRoutine& routine) { return !routine.owner; });
}

void World::Parts::RunDeaths() {
    // The size is read anew each time, so deaths caused by other deaths are dealt with in the same
    // pass.
    for (std::size_t i = 0; i < dying.size(); ++i) {
        // A copy, because destroying may add to the list and move it.
        const Dying next = dying[i];
        if (next.object) DestroyNow(next.object.Get());
        if (next.component) DestroyNow(next.component.Get());
    }
    dying.clear();
}

void World::Parts::FreeGone() {
    // `waking` holds plain pointers, so the gone ones must leave it before their memory is freed.
    if (!goneObjects.empty() || !goneComponents.empty())
        std::erase_if(waking, [](const Component* component) { return component->gone; });
    // Their destructors may end others.
    while (!goneObjects.empty() || !goneComponents.empty()) {
        // Both lists are emptied into locals that end with each round. Destructors can thus add to
        // the members safely, and the loop repeats until nothing is added.
        const auto components = std::exchange(goneComponents, {});
        const auto objects = std::exchange(goneObjects, {});
    }
    goneScenes.clear();
}

namespace {
/// Whether another thread runs, waits for a processor, or for the disk.
bool AreOthersBusy() {
    const std::string self = std::to_string(gettid());
    // Without a readable directory the loop has nothing to visit, and the answer is false.
    std::error_code failed;
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task", failed)) {
        if (thread.path().filename() == self) continue;
        // The thread may have ended since it was listed. The line then stays empty, no state is
        // found and the thread is passed over.
        std::ifstream file(thread.path() / "stat");
        std::string line;
        std::getline(file, line);
        // With "7 (a) b) R 1" the search from the back finds the bracket before R, where one from
        // the front would stop inside the name.
        const std::size_t name = line.rfind(") ");  // the state follows the name, which may hold anything
        if (name != line.npos && name + 2 < line.size() && (line[name + 2] == 'R' || line[name + 2] == 'D'))
            return true;
    }
    return false;
}
}  // namespace

/// Or until something has come that the game waits for: a scene loads in many small steps, and each would take a frame.
void World::Parts::WaitForFrame() {
    // A rate of 50 gives 20 ms; -1 or 0 counts as 60, about 16.7 ms.
    const auto length = std::chrono::nanoseconds(std::int64_t(1e9) / (targetFrameRate > 0 ? targetFrameRate : 60));
    constexpr int mostQuickly = 8;  // in the time of one
    // The shortest frame, even when hurried: about 2.1 ms at a rate of 60. Without it, steady news
    // or loading would spin without pause.
    std::this_thread::sleep_until(lastFrame + length / mostQuickly);
    Shared& shared = GetShared();
    std::unique_lock lock(shared.mutex);
    // The exchange comes first so that a hurry is used up by this frame even while loads are
    // pending. Otherwise it waits out the full length, or until some work ends.
    if (!std::exchange(isHurried, false) && !HasLoads())
        shared.workEnded.wait_until(lock, lastFrame + length, [&] { return shared.hasNews; });
    shared.hasNews = false;
}

void World::Parts::WaitForRealWork() {
    Shared& shared = GetShared();
    std::unique_lock lock(shared.mutex);
    // Lowered as stuck work ends, so that new work isn't mistaken for it. With 2 stuck and one
    // ended it becomes 1; a new piece makes 2 again, and is waited for.
    stuckWork = std::min(stuckWork, shared.work);
    if (shared.work <= stuckWork) return;
    // It may be work that nobody does, such as an answer that a test holds back. On a busy machine it may only be slow.
    const auto start = std::chrono::steady_clock::now();
    auto nextLook = start + LookPause, deadline = start + LongestWait;
    int looks = 0, busy = 0;
    while (shared.work > stuckWork) {
        // Polling runs unlocked, because any RealWork that ends in it takes this same mutex.
        lock.unlock();
        PollTransfers();
        const auto now = std::chrono::steady_clock::now();
        if (now >= nextLook) {
            nextLook = now + LookPause;
            ++looks;
            busy += AreOthersBusy();
        }
        lock.lock();
        if (shared.work <= stuckWork) break;
        if (now >= deadline) {
            // Gives up if fewer than a quarter of the looks found another thread busy: of 40
            // looks, 9 end the wait and 10 grant another round. After 30 rounds' time, a minute,
            // it gives up regardless.
            if (busy * 4 < looks || now >= start + LongestWait * 30) {
                stuckWork = shared.work;  // each piece of work is waited for once, not in every frame
                break;
            }
            // Each round is judged by its own looks, so an early busy spell can't prolong the wait
            // later on.
            deadline = now + LongestWait;
            looks = busy = 0;
        }
        // Short, so that transfers are polled again soon even if no work ends.
        shared.workEnded.wait_for(lock, std::chrono::milliseconds(1));
    }
}

// There is a scene from the start, since ActiveScene dereferences the pointer without a test.
World::World() : parts(std::make_unique<Parts>()) { parts->active = parts->AddScene(""); }
World::~World() = default;

World& World::Get() {
    // Never destroyed: objects that end with the program would look for others that are gone already.
    static World& world = *new World;
    return world;
}

void World::Step(Time span) {
    Parts& p = *parts;
    if (p.isStepping) throw std::logic_error("a frame was begun inside a frame");
    p.isStepping = true;
    // Clears the flag even when something below throws; otherwise every later Step would be
    // refused.
    struct End {
        bool& isStepping;
        ~End() { isStepping = false; }
    } end{p.isStepping};

    if (p.isHeadless) {
        p.WaitForRealWork();
        Neighbour::StepAll(span);
    } else {
        p.WaitForFrame();
        const auto now = std::chrono::steady_clock::now();
        // The measured time replaces the caller's. After a pause of 2 s the game moves on by a
        // third of a second, and the rest is dropped, as `lastFrame` becomes now all the same.
        span = std::min(Time{std::chrono::nanoseconds(now - p.lastFrame).count()}, LongestFrame);
        p.lastFrame = now;
    }
    Clock::Get().Advance(span);
    UpdateInput();
    UpdatePointer();

    TakeNearAnswers();
    PollTransfers();
    FinishLoads();
    p.ApplySceneChanges(*this);
    Dispatcher::Run();

    // Comes after scene changes and posted actions, so that what they woke can start in this same
    // frame.
    p.RunStarts();

    // Physics moves in equal steps, and the remainder is carried over. If a step were 0.02 s, a
    // frame of 0.05 s would run two and leave 0.01 s owed. A short frame may run none.
    for (p.stepsOwed += Clock::Get().Delta(); p.stepsOwed >= Time::Seconds(PhysicsStep);
         p.stepsOwed -= Time::Seconds(PhysicsStep)) {
        p.RunHooks(p.step);
        StepPhysics();
    }

    p.RunHooks(p.frame);
    p.RunRoutines();

    UpdateTweens();
    UpdateAnimations();
    UpdateMedia();

    p.RunHooks(p.lateFrame);
    p.RunHooks(p.gui);
    EndGui();
    UpdateLayout();

    // Last, so that what was marked for destruction stays usable for the rest of the frame; memory
    // is freed only after all deaths.
    p.RunDeaths();
    p.FreeGone();
}

// The condition is tested before each frame and once after the last, so zero frames still test it
// once.
bool World::StepUntil(const std::function<bool()>& holds, int frames) {
    for (int i = 0; i < frames; ++i) {
        if (holds()) return true;
        Step();
    }
    return holds();
}

// --- scenes

std::vector<SceneObject*> Scene::Roots() const {
    std::vector<SceneObject*> all;
    for (const auto& root : roots) all.push_back(root.get());
    return all;
}

Scene* World::Parts::AddScene(std::string_view name) {
    scenes.push_back(std::make_unique<Scene>());
    scenes.back()->name = name;
    return scenes.back().get();
}

// Relies on ObjectTree::End taking the root out of the list. The scene itself is only set aside
// until FreeGone, so pointers to it hold until then. If it is the active one, the caller must have
// chosen another first.
void World::Parts::EndScene(Scene* scene) {
    while (!scene->roots.empty()) ObjectTree::End(*scene->roots.front());
    const auto at = std::find_if(scenes.begin(), scenes.end(), [&](const auto& other) { return other.get() == scene; });
    if (at == scenes.end()) return;
    goneScenes.push_back(std::move(*at));
    scenes.erase(at);
}

std::shared_ptr<SceneOperation> World::LoadScene(std::string_view name, bool additive) {
    Trace("scene", name);
    auto operation = std::make_shared<SceneOperation>();
    // Only queued, with the current frame count, which ApplySceneChanges compares to keep it out
    // of the frame that asked.
    parts->changes.push_back({operation, std::string(name), false, additive, Clock::Get().FrameCount()});
    return operation;
}

std::shared_ptr<SceneOperation> World::UnloadScene(std::string_view name) {
    auto operation = std::make_shared<SceneOperation>();
    parts->changes.push_back({operation, std::string(name), true, false, Clock::Get().FrameCount()});
    return operation;
}

void World::Parts::ApplySceneChanges(World& world) {
    const std::uint64_t now = Clock::Get().FrameCount();
    // A change asked for at count 7 is applied at 8 or later. One queued while another is being
    // applied carries the current count, so it stops the loop and waits.
    while (!changes.empty() && changes.front().askedIn < now) {
        // Taken out of the queue before it is applied, as building or ending a scene may queue
        // further changes.
        const SceneChange change = std::move(changes.front());
        changes.erase(changes.begin());
        const Scene* before = active;
        if (change.unloads) {
            const auto at = std::find_if(
                scenes.begin(), scenes.end(), [&](const auto& scene) { return scene->name == change.name; });
            if (at == scenes.end()) LogWarning("scene " + change.name + " is to be unloaded, but is not loaded");
            else if (Scene* old = at->get(); scenes.size() == 1) active = AddScene(""), EndScene(old);
            else {
                // Takes the first scene that remains: the second in the list if the old one is at
                // the front, else the front one.
                if (active == old) active = scenes[at == scenes.begin() ? 1 : 0].get();
                EndScene(old);
            }
        } else {
            auto root = BuildScene(change.name);
            // Added at the back before the others end, so there is always a scene to be active.
            // The loop below ends scenes from the front until it meets this one; kept objects
            // aren't in that list.
            Scene* scene = AddScene(change.name);
            if (!change.additive) {
                active = scene;
                while (scenes.front().get() != scene) EndScene(scenes.front().get());
            }
            if (root) ObjectTree::WakeAll(*ObjectTree::Enter(std::move(root), nullptr, scene));
        }
        // Set for a failed unload as well, so whoever waits for the operation isn't left hanging,
        // and set before listeners hear of the change.
        change.operation->done = true;
        if (active != before) world.SceneChanged.Raise(active->name);
    }
}

Scene& World::ActiveScene() { return *parts->active; }

bool World::IsLoaded(std::string_view name) const {
    return std::ranges::any_of(parts->scenes, [&](const auto& scene) { return scene->name == name; });
}

std::vector<std::string> World::LoadedScenes() const {
    std::vector<std::string> names;
    for (const auto& scene : parts->scenes) names.push_back(scene->name);
    return names;
}

std::vector<SceneObject*> World::AllRoots() const {
    // A list of its own, so callers may destroy roots while they go through it.
    std::vector<SceneObject*> all;
    for (const auto& scene : parts->scenes)
        for (const auto& root : scene->roots) all.push_back(root.get());
    for (const auto& root : parts->kept.roots) all.push_back(root.get());
    return all;
}

namespace {
/// The object itself, or one below it. Lists keep the hidden model of their cells under the cells' own name.
SceneObject* FollowActive(SceneObject* object, std::string_view path) {
    // For "a/b" this object must be called "a", and the rest, "b", is sought among its children.
    // Without a slash the whole path is the name. If one child of that name leads nowhere, the
    // next is tried.
    const std::size_t slash = path.find('/');
    if (!object->IsActive() || object->Name() != path.substr(0, slash)) return nullptr;
    if (slash == std::string_view::npos) return object;
    for (std::size_t i = 0; i < object->ChildCount(); ++i)
        if (SceneObject* found = FollowActive(object->Child(i), path.substr(slash + 1))) return found;
    return nullptr;
}
// The path may begin at any depth: "b/c" is also found below "a". An inactive object hides
// everything beneath it.
SceneObject* FindActive(SceneObject* object, std::string_view path) {
    if (!object->IsActive()) return nullptr;
    if (SceneObject* found = FollowActive(object, path)) return found;
    for (std::size_t i = 0; i < object->ChildCount(); ++i)
        if (SceneObject* found = FindActive(object->Child(i), path)) return found;
    return nullptr;
}
}  // namespace

SceneObject* World::FindObject(std::string_view nameOrPath) {
    // A leading slash is merely dropped; it doesn't tie the path to a root.
    if (nameOrPath.starts_with('/')) nameOrPath.remove_prefix(1);
    for (SceneObject* root : AllRoots())
        if (SceneObject* found = FindActive(root, nameOrPath)) return found;
    return nullptr;
}

// --- the whole program

void World::Pause(bool paused) { TellAll(*this, &ComponentType::pause, paused); }

void World::Quit() {
    if (parts->isQuitting) return;
    // Set before the hooks run, so a hook that calls Quit again returns at once.
    parts->isQuitting = true;
    TellAll(*this, &ComponentType::quit);
    for (SceneObject* root : AllRoots()) Destroy(root);
    // Inside a frame, the end of Step does this; outside there may be no further frame to do it.
    if (!parts->isStepping) parts->RunDeaths(), parts->FreeGone();
}

bool World::IsQuitting() const { return parts->isQuitting; }

void World::Reset() {
    Parts& p = *parts;
    if (p.isStepping) throw std::logic_error("the world can't be reset inside a frame");
    // Cleared by hand because it belongs to World itself, not to the Parts replaced below.
    SceneChanged.Clear();
    // What ends may leave new things behind; those that always do go without their hooks.
    for (int round = 0; round < 5; ++round)
        for (SceneObject* root : AllRoots()) DestroyNow(root);
    Dispatcher::Clear();
    p.RunDeaths();
    p.FreeGone();
    for (const auto reset :
         {ResetTweens, ResetAnimations, ResetMedia, ResetPhysics, ResetTransfers, ResetInput, ResetAssets})
        reset();
    // Puts every setting back to its default too, headless and frame rate included. The active
    // scene is null until the next line adds one.
    p = Parts();
    p.active = p.AddScene("");
    Clock::Get().Reset();
}

void World::SetHeadless(bool value) {
    parts->isHeadless = value;
    // The first real frame is measured from here, not from the default time or a frame long ago.
    parts->lastFrame = std::chrono::steady_clock::now();
}
bool World::IsHeadless() const { return parts->isHeadless; }
int World::TargetFrameRate() const { return parts->targetFrameRate; }
void World::SetTargetFrameRate(int value) { parts->targetFrameRate = value; }
void World::HurryFrame() { parts->isHurried = true; }

}  // namespace engine
