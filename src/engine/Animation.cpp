#include "engine/Animation.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/FrameParts.h"
#include "engine/Roster.h"
#include "engine/SceneObject.h"
#include "engine/TemplateData.h"

namespace engine {

REGISTER_COMPONENT(ClipPlayer)
REGISTER_COMPONENT(Animator)
REGISTER_DATA_ASSET(AnimatorOverride)

AnimatorOverride::AnimatorOverride(std::string name, const std::string& description)
    : Asset(std::move(name)),
      controller(
          nlohmann::json::parse(description, nullptr, false).value("controller", std::string(NameOfAsset(Name())))) {}

/// What the data file says of one controller, class or template.
struct Motion {
    struct Start {
        std::uint32_t parameter = 0;
        std::optional<double> number;
        std::string state;
    };
    std::map<std::uint32_t, ClipInfo> clips;  // by the hash of their name
    std::vector<Start> starts;
    ClipInfo other;  // for names without an entry
    bool knowsOther = false;

    const ClipInfo& Find(std::uint32_t hash) const {
        const auto found = clips.find(hash);
        return found == clips.end() ? other : found->second;
    }
};

namespace {

using nlohmann::json;

ClipInfo ReadClip(const std::string& name, const json& data) {
    ClipInfo clip{.name = name};
    clip.length = data.is_number() ? data.get<float>() : data.value("length", clip.length);
    clip.events = {{"OnFinish", clip.length, 0, {}}};
    if (!data.is_object()) return clip;
    clip.loops = data.value("loops", false);
    clip.next = data.value("next", "");
    if (clip.loops) clip.events.clear();
    if (!data.contains("events")) return clip;
    clip.events.clear();
    for (const json& listed : data["events"]) {
        ClipEvent event{.name = listed.at(1), .time = std::min(listed.at(0).get<float>(), clip.length)};
        if (listed.size() > 2 && listed[2].is_number()) event.number = listed[2];
        if (listed.size() > 2 && listed[2].is_string()) event.text = listed[2];
        clip.events.push_back(std::move(event));
    }
    std::ranges::stable_sort(clip.events, {}, &ClipEvent::time);
    // Those of one moment stand just before one another, or the first would take the others' place.
    for (std::size_t i = clip.events.size(); i > 1; --i) {
        float& earlier = clip.events[i - 2].time;
        const float later = clip.events[i - 1].time;
        if (earlier >= later) earlier = std::nextafter(later, -1.0f);
    }
    return clip;
}

/// What is known already holds.
void AddMotion(Motion& motion, const json& data) {
    const json clips = data.value("clips", json::object()), starts = data.value("on", json::object());
    for (const auto& [name, clip] : clips.items()) {
        if (name != "*") motion.clips.try_emplace(Animator::Hash(name), ReadClip(name, clip));
        else if (!std::exchange(motion.knowsOther, true)) motion.other = ReadClip(name, clip);
    }
    for (const auto& [name, state] : starts.items()) {
        const auto equals = name.find('=');
        Motion::Start start{.parameter = Animator::Hash(name.substr(0, equals)), .state = state};
        if (equals != name.npos) start.number = std::stod(name.substr(equals + 1));
        const auto isSame = [&](const Motion::Start& known) {
            return known.parameter == start.parameter && known.number == start.number;
        };
        if (std::ranges::none_of(motion.starts, isSame)) motion.starts.push_back(std::move(start));
    }
}

/// Controller, object and classes add up, the more particular first; what says nothing itself has its parent's.
const Motion& FindMotion(const SceneObject& object, const std::string& controller) {
    std::vector<const json*> sources;
    const auto add = [&](const json* data) {
        if (data && data->is_object() && (data->contains("clips") || data->contains("on")) &&
            std::ranges::find(sources, data) == sources.end())
            sources.push_back(data);
    };
    if (!controller.empty()) add(TemplateData(controller)), add(ClassData(controller));
    add(TemplateData(object.Name()));
    for (const auto& component : object.Components()) add(ClassData(component->Type().name));
    for (const SceneObject* at = object.Parent(); at && sources.empty(); at = at->Parent())
        add(TemplateData(at->Name()));

    static std::map<std::vector<const json*>, Motion> read;
    const auto [entry, isNew] = read.try_emplace(sources);
    if (isNew)
        for (const json* data : sources)
            Guard("clips of the data file", [&, motion = &entry->second] { AddMotion(*motion, *data); });
    return entry->second;
}

}  // namespace

const Motion& MotionSource::Get(const SceneObject& object, const std::string& controller) const {
    if (!motion || known != controller) {
        motion = &FindMotion(object, controller);
        known = controller;
    }
    return *motion;
}

struct AnimationPlayer {
    Roster<ClipPlayer> clips;
    Roster<Animator> animators;

    static AnimationPlayer& Get() {
        static AnimationPlayer player;
        return player;
    }

    /// What began in this frame has not lasted yet.
    static float Passed(std::uint64_t playedIn) {
        return playedIn == Clock::Get().FrameCount() ? 0 : Clock::Get().DeltaSeconds();
    }

    /// The next event after `fired`, up to and with `time`.
    static const ClipEvent* NextEvent(const ClipInfo& clip, float fired, float time) {
        const auto next =
            std::ranges::find_if(clip.events, [&](const ClipEvent& e) { return e.time > fired && e.time <= time; });
        return next == clip.events.end() ? nullptr : &*next;
    }

    /// An event may stop, restart or destroy what fired it: then the rest of the frame is not for the old run.
    static bool Step(ClipPlayer& player) {
        if (!player.playing) return false;
        const Ref<ClipPlayer> alive = &player;
        const unsigned changes = player.changes;
        float goal = player.time + Passed(player.playedIn) * player.speed;
        while (true) {
            const ClipInfo& clip = *player.clip;
            while (const ClipEvent* event = NextEvent(clip, player.firedUpTo, goal)) {
                player.firedUpTo = event->time;
                player.time = std::max(player.time, event->time);  // a pause holds it exactly there
                Tell(*player.Object(), &ComponentType::clipEvent, *event);
                if (!alive || player.changes != changes) return alive && player.playing;
            }
            if (goal < clip.length) break;
            if (!clip.loops || clip.length <= 0) {
                player.time = clip.length;
                player.playing = false;
                return false;
            }
            goal = std::fmod(goal, clip.length);
            player.time = 0;
            player.firedUpTo = -1;
        }
        player.time = std::max(goal, 0.0f);
        return true;
    }

    static bool Step(Animator& animator) {
        if (!animator.IsActiveAndEnabled()) return false;
        const std::uint64_t frame = Clock::Get().FrameCount();
        std::erase_if(animator.parameters, [frame](const auto& parameter) {
            return parameter.triggeredIn && parameter.triggeredIn < frame;
        });
        const Ref<Animator> alive = &animator;
        for (std::size_t i = 0; alive && i < animator.layers.size(); ++i) Step(animator, i);
        return alive;
    }

    static void Step(Animator& animator, std::size_t index) {
        const auto layer = [&]() -> Animator::Layer& { return animator.layers[index]; };  // an event may add one
        if (!layer().clip) return;
        const float passed = Passed(layer().playedIn) * animator.speed;
        layer().time += passed;
        layer().fadeLeft = std::max(layer().fadeLeft - passed, 0.0f);
        const ClipInfo& clip = *layer().clip;
        const std::uint32_t state = layer().state;
        const Ref<Animator> alive = &animator;
        const float round = clip.loops && clip.length > 0 ? std::floor(layer().time / clip.length) * clip.length : 0;
        if (round > layer().round) layer().round = round, layer().firedUpTo = -1;
        while (const ClipEvent* event = NextEvent(clip, layer().firedUpTo, layer().time - round)) {
            layer().firedUpTo = event->time;
            Tell(*animator.Object(), &ComponentType::clipEvent, *event);
            if (!alive || layer().state != state) return;
        }
        if (!clip.next.empty() && layer().time >= clip.length) animator.Play(clip.next, static_cast<int>(index));
    }
};

void UpdateAnimations() {
    auto& player = AnimationPlayer::Get();
    const auto step = [](auto& member) { return AnimationPlayer::Step(member); };
    player.animators.Update(step);
    player.clips.Update(step);
}
void ResetAnimations() { AnimationPlayer::Get() = AnimationPlayer(); }

const ClipInfo& ClipPlayer::Find(std::string_view name) const {
    return source.Get(*Object(), {}).Find(Animator::Hash(name.empty() ? defaultClip : name));
}
void ClipPlayer::Play(std::string_view name) {
    if (name.empty()) name = defaultClip;
    if (playing && playingName == name) return;
    clip = &Find(name);
    playingName = name;
    if (!std::exchange(placed, false) || time >= clip->length) SetTime(0);
    playedIn = Clock::Get().FrameCount();
    Resume();
}
void ClipPlayer::Stop() {
    Pause();
    time = 0;
    placed = false;
}
void ClipPlayer::Pause() {
    playing = false;
    ++changes;
}
void ClipPlayer::Resume() {
    if (!clip) return Play();
    playing = true;
    placed = false;
    ++changes;
    AnimationPlayer::Get().clips.Add(*this);
}
bool ClipPlayer::IsPlaying(std::string_view name) const { return playing && (name.empty() || playingName == name); }
void ClipPlayer::SetTime(float value) {
    if (value <= 0) firedUpTo = -1;
    else if (!playing || value < time) firedUpTo = value;
    time = value;
    placed = !playing;
    ++changes;
}
float ClipPlayer::NormalizedTime() const { return Length() > 0 ? time / Length() : 0; }
void ClipPlayer::SetNormalizedTime(float value) { SetTime(value * Length()); }
float ClipPlayer::Length(std::string_view name) const {
    return name.empty() && clip ? clip->length : Find(name).length;
}
void ClipPlayer::OnEnabled() {
    if (playsAtOnce) Play();
}
void ClipPlayer::OnDisabled() { Pause(); }

std::uint32_t Animator::Hash(std::string_view name) {
    if (const auto dot = name.rfind('.'); dot != name.npos) name.remove_prefix(dot + 1);
    std::uint32_t hash = 2166136261u;
    for (const char c : name) hash = (hash ^ static_cast<std::uint8_t>(c)) * 16777619u;
    return hash;
}

void Animator::OnEnabled() { AnimationPlayer::Get().animators.Add(*this); }

void Animator::CrossFade(std::uint32_t stateHash, float duration, int layer, float offset) {
    const auto index = static_cast<std::size_t>(std::max(layer, 0));
    if (index >= layers.size()) layers.resize(index + 1);
    const ClipInfo& clip = GetMotion().Find(stateHash);
    layers[index] = {
        .state = stateHash,
        .time = offset * clip.length,
        .fadeLeft = duration * clip.length,
        .firedUpTo = offset > 0 ? offset * clip.length : -1,
        .playedIn = Clock::Get().FrameCount(),
        .clip = &clip};
}
std::uint32_t Animator::StateHash(int layer) const { return At(layer) ? At(layer)->state : 0; }
float Animator::StateLength(int layer) const { return At(layer) && At(layer)->clip ? At(layer)->clip->length : 0; }
float Animator::NormalizedTime(int layer) const {
    return StateLength(layer) > 0 ? At(layer)->time / StateLength(layer) : 0;
}
bool Animator::IsInTransition(int layer) const { return At(layer) && At(layer)->fadeLeft > 0; }

double Animator::Get(std::uint32_t key) const {
    const auto found = std::ranges::find(parameters, key, &Parameter::key);
    return found == parameters.end() ? 0 : found->value;
}
void Animator::Set(std::uint32_t key, double value, bool isTrigger) {
    const std::uint64_t triggeredIn = isTrigger ? std::max<std::uint64_t>(Clock::Get().FrameCount(), 1) : 0;
    const auto found = std::ranges::find(parameters, key, &Parameter::key);
    const double before = found == parameters.end() ? 0 : found->value;
    if (found == parameters.end()) parameters.push_back({key, value, triggeredIn});
    else *found = {key, value, triggeredIn};
    if (value == before && !isTrigger) return;
    const Motion::Start* start = nullptr;
    for (const auto& known : GetMotion().starts)
        if (known.parameter == key && (known.number ? *known.number == value : value != 0 && !start)) start = &known;
    if (!start) return;
    fmt::memory_buffer state;  // a battle's step takes no memory
    std::string_view rest = start->state;
    for (std::size_t open; (open = rest.find('{')) != rest.npos;) {
        const std::string_view name = rest.substr(open + 1, rest.find('}', open) - open - 1);
        state.append(rest.substr(0, open));
        fmt::format_to(std::back_inserter(state), "{}", ToInt64(name.empty() ? value : Get(Hash(name))));
        rest.remove_prefix(std::min(open + name.size() + 2, rest.size()));
    }
    state.append(rest);
    Play(std::string_view(state.data(), state.size()));
}

}  // namespace engine
