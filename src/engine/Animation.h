#pragma once
// Clips and animators are clocks: they have lengths, fire events and end. Lengths and events come from the templates
// data file, under the animator's controller, the object's template and its classes, of which the earlier holds:
//   { "BattleAnim": { "clips": { "Open": { "length": 0.4, "loops": false, "events": [[0.2, "OnSE", 3], [0.4,
//   "OnFinish"]] } } } }
// "*" stands for any other clip. One without an entry lasts 0.5 s and fires "OnFinish" at its end.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Assets.h"
#include "engine/Component.h"
#include "engine/Fields.h"
#include "engine/Math.h"

namespace engine {

struct ClipEvent {
    std::string name;
    float time = 0;
    int number = 0;
    std::string text;
};

struct ClipInfo {
    std::string name;
    float length = 0.5f;
    bool loops = false;
    std::vector<ClipEvent> events{{"OnFinish", 0.5f, 0, {}}};  // by time
    std::string next;                                          // of an animator: the state that follows
};

struct Motion;
/// Finds what the data files say of a player's clips, once.
class MotionSource {
public:
    const Motion& Get(const SceneObject& object, const std::string& controller) const;

private:
    mutable const Motion* motion = nullptr;
    mutable std::string known;
};

/// Plays clips by name. Its events go to every component of its object that has OnClipEvent.
class ClipPlayer : public Component {
public:
    FIELD(std::string, defaultClip, "Default");
    FIELD(bool, playsAtOnce, true);  // when it is enabled

    /// From its beginning, or from the time that was set while it stood still; one that plays already goes on.
    void Play(std::string_view clip = {});
    void Stop();
    /// Holds it where it is.
    void Pause();
    void Resume();
    bool IsPlaying(std::string_view clip = {}) const;
    /// Stays at the length when it has ended.
    float Time() const { return time; }
    /// Events between the old and the new time fire in the next update.
    void SetTime(float value);
    float NormalizedTime() const;
    void SetNormalizedTime(float value);
    float Length(std::string_view clip = {}) const;
    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }
    void OnEnabled();
    void OnDisabled();

private:
    friend struct AnimationPlayer;
    const ClipInfo& Find(std::string_view name) const;
    MotionSource source;
    const ClipInfo* clip = nullptr;
    std::string playingName;
    float time = 0, firedUpTo = -1, speed = 1;
    bool playing = false, placed = false;
    std::uint64_t playedIn = 0;  // the frame
    unsigned changes = 0;
};

/// States by name with lengths, and parameters. One-shot states keep counting past 1.
///
/// There is no graph of transitions. What a parameter starts stands in the data file, by name or by name and value:
///   { "on": { "Start": "Shake", "attackId": "Attack{}", "damagePattern=5": "Revive", "idle": "Idle" } }
/// A trigger, a true bool and any number but 0 start their state; "{}" is the number, and "{actionId}" that of another
/// parameter: { "on": { "action": "Action{actionId}" } }. A number that stays the same starts nothing, a trigger always
/// starts its state anew. A clip's "next" follows its end.
class Animator : public Component {
public:
    /// Of a state or a parameter. Of a path such as "Base Layer.Attack.Attack3" only the last part counts.
    static std::uint32_t Hash(std::string_view name);

    /// `layer` -1 is the first; at `offset` of its length.
    void Play(std::string_view state, int layer = -1, float offset = 0) { Play(Hash(state), layer, offset); }
    void Play(std::uint32_t stateHash, int layer = -1, float offset = 0) { CrossFade(stateHash, 0, layer, offset); }
    /// The new state counts from now on; `duration` is a part of its length.
    void CrossFade(std::string_view state, float duration, int layer = -1, float offset = 0) {
        CrossFade(Hash(state), duration, layer, offset);
    }
    void CrossFade(std::uint32_t stateHash, float duration, int layer = -1, float offset = 0);
    std::uint32_t StateHash(int layer = 0) const;
    float NormalizedTime(int layer = 0) const;
    float StateLength(int layer = 0) const;
    bool IsInTransition(int layer = 0) const;
    bool IsState(std::string_view state, int layer = 0) const { return StateHash(layer) == Hash(state); }

    void SetInt(std::uint32_t key, int value) { Set(key, value, false); }
    void SetFloat(std::uint32_t key, float value) { Set(key, value, false); }
    void SetBool(std::uint32_t key, bool value) { Set(key, value, false); }
    /// Reads as true until the next frame has passed.
    void SetTrigger(std::uint32_t key) { Set(key, 1, true); }
    void ResetTrigger(std::uint32_t key) { Set(key, 0, false); }
    int GetInt(std::uint32_t key) const { return ToInt(Get(key)); }
    float GetFloat(std::uint32_t key) const { return static_cast<float>(Get(key)); }
    bool GetBool(std::uint32_t key) const { return Get(key) != 0; }
    void SetInt(std::string_view name, int value) { SetInt(Hash(name), value); }
    void SetFloat(std::string_view name, float value) { SetFloat(Hash(name), value); }
    void SetBool(std::string_view name, bool value) { SetBool(Hash(name), value); }
    void SetTrigger(std::string_view name) { SetTrigger(Hash(name)); }
    void ResetTrigger(std::string_view name) { ResetTrigger(Hash(name)); }

    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }
    FIELD(std::string, controller);  // the name under which the data file lists its states, if it has one of its own
    void OnEnabled();

private:
    friend struct AnimationPlayer;
    struct Layer {
        std::uint32_t state = 0;
        float time = 0, round = 0, fadeLeft = 0, firedUpTo = -1;  // round: when the present one began
        std::uint64_t playedIn = 0;                               // the frame
        const ClipInfo* clip = nullptr;
    };
    struct Parameter { std::uint32_t key; double value; std::uint64_t triggeredIn; };  // 0: no trigger
    void Set(std::uint32_t key, double value, bool isTrigger);
    double Get(std::uint32_t key) const;
    const Motion& GetMotion() const { return source.Get(*Object(), controller); }
    MotionSource source;
    const Layer* At(int layer) const {
        return layer >= 0 && static_cast<std::size_t>(layer) < layers.size()
                   ? &layers[static_cast<std::size_t>(layer)]
                   : nullptr;
    }
    std::vector<Layer> layers;
    std::vector<Parameter> parameters;
    float speed = 1;
};

/// Another controller for an animator, as an asset: { "class": "AnimatorOverride", "controller": "DragonCamera" }. By
/// itself it is the one of its own name.
class AnimatorOverride : public Asset {
public:
    AnimatorOverride(std::string name, const std::string& description);
    const std::string& Controller() const { return controller; }

private:
    std::string controller;
};

}  // namespace engine
