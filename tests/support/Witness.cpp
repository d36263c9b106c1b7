/*
 * Follows one actor through a battle and tells in a line what he did and what happened around him.
 * A component notes his motions, nearby effects, sounds, numbers and shaking in each late frame,
 * and Tell puts together what has gathered and clears it. Effects are the exception: they stay
 * known by their handles, so that each is told once however long it lasts. Music stands apart and
 * describes the streaming voices as they are at that moment.
 */
#include "tests/support/Witness.h"

#include <cmath>
#include <map>
#include <set>

#include <fmt/ranges.h>

#include "battle/actors/ActorBase.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/Fx.h"
#include "framework/SoundManager.h"
#include "framework/Voice.h"
#include "gameplay_common/CameraShaker.h"
#include "gameplay_common/GameSound.h"
#include "tests/support/BattleSenses.h"
#include "tests/support/Senses.h"

namespace {

/// His steps differ by chance, and monsters walk about all the time.
constexpr std::uint32_t step = 4, otherSteps = 4000, stepsOfMonsters = 160131, lastSteps = 160134;

}  // namespace

/// Looks after all else of a frame.
class WitnessEyes : public engine::Component {
public:
    void OnLateFrame() {
        if (!actor) return;
        NoteMotion();
        NoteEffects();
        NoteSounds();
        NoteNumbers();
        // Once set, this stays until the next Tell, so that a short shake between two questions
        // isn't missed.
        for (const auto& shaker : shakers) isShaking = isShaking || (shaker && shaker->IsShaking());
    }
    void Watch(ActorBase& watched) {
        actor = &watched;
        auto& world = engine::World::Get();
        numbers.Find();
        // Effects are sought among the siblings of whichever one is found here. If there is none
        // at this moment, effectRoot stays empty and no effects are noted.
        if (const auto* effect = world.Find<Quon::FX::Fx>(true)) effectRoot = effect->Object()->Parent();
        for (const engine::SceneObject* root : world.AllRoots())
            for (CameraShaker* shaker : root->AllInChildren<CameraShaker>(true)) shakers.emplace_back(shaker);
        OnLateFrame();
        Tell();  // what went on before
    }
    std::string Tell() {
        std::vector<std::string> shone, heard, all;
        // An effect is told at the first Tell after it was noted, with "..." if it was running in
        // a loop at the last look.
        for (const auto& [handle, effect] : effects)
            if (!told.contains(handle)) shone.push_back(effect + (endless.contains(handle) ? "..." : ""));
        // The map goes by handles; sorting by words makes the line independent of the order in
        // which they were given out.
        std::ranges::sort(shone);
        for (const auto& [handle, effect] : effects) told.insert(handle);
        for (const std::uint32_t sound : sounds) heard.push_back(std::to_string(sound));
        if (!motions.empty()) all.push_back(engine::Join(motions, ", "));
        if (!read.empty()) all.push_back("reads " + engine::Join(read, ", "));
        if (!shone.empty()) all.push_back("shines " + engine::Join(shone, ", "));
        if (!heard.empty()) all.push_back("sounds " + engine::Join(heard, ", "));
        if (isShaking) all.emplace_back("shakes");
        // effects and told are kept on purpose: without them, an effect that still runs would be
        // told again.
        motions.clear(), read.clear(), sounds.clear();
        isShaking = false;
        return engine::Join(all, "; ");
    }

    std::string Lasting() const {
        std::vector<std::string> all;
        // at() finds each handle, because NoteEffects enters it in effects before it goes into
        // endless.
        for (const std::uint32_t handle : endless) all.push_back(effects.at(handle));
        std::ranges::sort(all);
        return engine::Join(all, ", ");
    }

private:
    void NoteMotion() {
        const std::string name = MotionOf(*actor);
        // Noted only when the name changes, so the same motion twice in a row with nothing between
        // counts as one.
        if (std::exchange(motion, name) != name) motions.push_back(name);
    }
    void NoteEffects() {
        constexpr float near = 3;
        // Built anew at each look, so a loop that has ended drops out by itself.
        endless.clear();
        for (std::size_t i = 0; effectRoot && i < effectRoot->ChildCount(); ++i) {
            const auto* effect = effectRoot->Child(i)->Get<Quon::FX::Fx>();
            if (!effect || !effect->FxSource()) continue;
            // Nearness decides only whether an effect is taken up. One that is known already is
            // followed on, even when it moves further away than that.
            if (!effects.contains(effect->HandleId) &&
                engine::Distance(effect->FxSourceObj()->Position(), actor->Position()) > near)
                continue;
            // Written again at each look, so Tell gives the latest description.
            effects[effect->HandleId] = TellEffect(*effect);
            if (effect->FxSource()->loops) endless.insert(effect->HandleId);
        }
    }
    void NoteSounds() {
        for (const std::uint32_t sound : ears.Listen()) {
            // Dropping the last digit puts ten sounds into one kind: 40000 to 40009 are kind 4000
            // and are all noted as 4, while 1601310 to 1601349 are left out.
            const std::uint32_t kind = sound / 10;
            if (!Ears::IsPress(sound) && (kind < stepsOfMonsters || kind > lastSteps))
                sounds.insert(kind == otherSteps ? step : sound);
        }
    }

    void NoteNumbers() {
        // Numbers belong to the actor if they stand within a distance of 1 from him; those of
        // others around him are passed over.
        for (const auto& number : numbers.Read())
            if (number.DistanceTo(*actor) <= 1) read.push_back(number.text);
    }

    NumberReader numbers;
    std::vector<std::string> read;
    engine::Ref<ActorBase> actor;
    engine::Ref<engine::SceneObject> effectRoot;
    std::vector<engine::Ref<CameraShaker>> shakers;
    std::string motion;
    std::vector<std::string> motions;
    std::map<std::uint32_t, std::string> effects;  // by their handles
    std::set<std::uint32_t> told, sounds, endless;
    Ears ears;
    bool isShaking = false;
};

REGISTER_COMPONENT(WitnessEyes)

Witness::Witness(ActorBase& actor) : eyes(engine::SceneObject::Make("Witness")) {
    eyes->Add<WitnessEyes>()->Watch(actor);
}

Witness::~Witness() {
    // The object may have been destroyed before the witness, and eyes is then empty; Lasting and
    // Tell allow for it too.
    if (eyes) engine::Destroy(eyes);
}

std::string Witness::Lasting() const { return eyes ? eyes->Get<WitnessEyes>()->Lasting() : ""; }
std::string Witness::Tell() { return eyes ? eyes->Get<WitnessEyes>()->Tell() : "the battle is over"; }

std::string Music() {
    // A multiset, so the order of the pool doesn't matter, yet the same piece in two voices is
    // told twice.
    std::multiset<std::string> all;
    const auto* voices = Quon::Sys::SoundManager::Instance()->GetStreamVoicePool();
    for (int i = 0; i < voices->ActiveCount(); ++i) {
        const auto& voice = *voices->AtActive(i);
        const std::string name = std::to_string(voice.ReqNo);
        const auto percent = std::lround(LoudnessOf(voice) * 100);
        // A voice in any state but Play stands in brackets, without its loudness. Otherwise the
        // loudness is told unless it rounds to 100: request 12 at 0.5 gives "12 at 50%".
        if (voice.GetStatus() != Quon::Snd::Voice::Status::Play) all.insert("(" + name + ")");
        else all.insert(name + (percent == 100 ? "" : fmt::format(" at {}%", percent)));
    }
    return fmt::format("{}", fmt::join(all, ", "));
}
