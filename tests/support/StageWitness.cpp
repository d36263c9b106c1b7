#include "tests/support/StageWitness.h"

#include <map>
#include <set>

#include "engine/Animation.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/Fx.h"
#include "gameplay_common/CameraShaker.h"
#include "home/hall/HomeBaseBackground.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "tests/support/Senses.h"

/// Looks after all else of a frame.
class StageEyes : public engine::Component {
public:
    void Watch(SceneHome& town) {
        home = &town;
        OnLateFrame();
        Tell();  // what went on before
    }
    void OnLateFrame() {
        constexpr int pause = 20;  // frames between two looks for who is there
        if (!home) return;
        if (frame++ % pause == 0) Gather();
        for (const auto& animator : animators)
            if (animator && animator->Object()->IsActive()) NoteMotion(*animator);
        for (const auto& shaker : shakers) isShaking = isShaking || (shaker && shaker->IsShaking());
        shining.clear();
        for (std::size_t i = 0; effectRoot && i < effectRoot->ChildCount(); ++i)
            if (const auto* effect = effectRoot->Child(i)->Get<Quon::FX::Fx>()) NoteEffect(*effect);
    }
    std::string Tell() {
        std::vector<std::string> all;
        for (const auto& [name, states] : motions) all.push_back(name + " " + engine::Join(states, ", "));
        std::map<std::string, std::string> now;
        if (const auto* stage = home ? home->GetUIManager()->GetBackground<HomeBaseBackground>() : nullptr)
            Collect(*stage->Object(), "", now);
        AddNews("shows ", now, standing, all);
        AddNews("hides ", standing, now, all);
        standing = std::move(now);
        std::vector<std::string> shone;
        for (const auto& [handle, line] : effects) shone.push_back(line + (shining.contains(handle) ? "..." : ""));
        std::ranges::sort(shone);
        if (!shone.empty()) all.push_back("shines " + engine::Join(shone, ", "));
        if (isShaking) all.emplace_back("shakes");
        motions.clear(), effects.clear();
        isShaking = false;
        return engine::Join(all, "; ");
    }

private:
    using Parts = std::map<std::string, std::string>;  // by their paths

    void Gather() {
        animators.clear(), shakers.clear();
        for (const engine::SceneObject* root : engine::World::Get().AllRoots()) {
            for (engine::Animator* animator : root->AllInChildren<engine::Animator>(true))
                animators.emplace_back(animator);
            for (CameraShaker* shaker : root->AllInChildren<CameraShaker>(true)) shakers.emplace_back(shaker);
        }
        if (const auto* effect = effectRoot ? nullptr : engine::World::Get().Find<Quon::FX::Fx>(true))
            effectRoot = effect->Object()->Parent();
    }
    void NoteMotion(const engine::Animator& animator) {
        static constexpr const char* names[]{
            "Idle",  "HIdle", "Stand",  "Talk",   "Work", "Win",  "WinLoop", "Action1", "Action2", "Ingot",
            "Forge", "End",   "Result", "Change", "Skip", "Next", "Shot0",   "Shot1",   "Shot2",   "Shot3"};
        const std::uint32_t state = animator.StateHash();
        if (std::exchange(states[&animator], state) == state) return;
        for (const char* name : names)
            if (engine::Animator::Hash(name) == state) motions[animator.Object()->Name()].emplace_back(name);
    }
    void NoteEffect(const Quon::FX::Fx& effect) {
        if (!effect.FxSource()) return;
        effects[effect.HandleId] = TellEffect(effect);
        shining.insert(effect.HandleId);
    }
    static void Collect(const engine::SceneObject& object, const std::string& above, Parts& parts) {
        for (std::size_t i = 0; i < object.ChildCount(); ++i) {
            const engine::SceneObject& part = *object.Child(i);
            if (!part.IsActiveSelf()) continue;
            const std::string path = above + "/" + part.Name();
            parts[path] = part.Name();
            Collect(part, path, parts);
        }
    }
    /// The uppermost of what stands in one and not in the other.
    static void AddNews(const char* what, const Parts& in, const Parts& notIn, std::vector<std::string>& all) {
        std::vector<std::string> names;
        for (const auto& [path, name] : in) {
            const std::string above = path.substr(0, path.rfind('/'));
            if (!notIn.contains(path) && (above.empty() || notIn.contains(above))) names.push_back(name);
        }
        if (!names.empty()) all.push_back(what + engine::Join(names, ", "));
    }

    engine::Ref<SceneHome> home;
    int frame = 0;
    std::vector<engine::Ref<engine::Animator>> animators;
    std::vector<engine::Ref<CameraShaker>> shakers;
    engine::Ref<engine::SceneObject> effectRoot;
    std::map<const engine::Animator*, std::uint32_t> states;
    std::map<std::string, std::vector<std::string>> motions;
    std::map<std::uint32_t, std::string> effects;  // by their handles
    std::set<std::uint32_t> shining;
    Parts standing;
    bool isShaking = false;
};
REGISTER_COMPONENT(StageEyes)

StageWitness::StageWitness(SceneHome& home) : eyes(engine::SceneObject::Make("StageWitness")) {
    eyes->Add<StageEyes>()->Watch(home);
}
StageWitness::~StageWitness() {
    if (eyes) engine::Destroy(eyes);
}
std::string StageWitness::Tell() { return eyes ? eyes->Get<StageEyes>()->Tell() : "the town is gone"; }
