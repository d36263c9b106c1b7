#pragma once
// Clips and animators are clocks: they have lengths, fire events and end. Lengths and events come from the templates
// data file, under the component or the object: { "clips": { "Open": { "length": 0.4, "events": [[0.2, "OnSE", 3], [0.4, "OnFinish"]] } } };
// a clip or state without one lasts 0.5 s and fires "OnFinish" at its end.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"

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
    std::vector<ClipEvent> events;
};
/// From the data files; the default if they say nothing. `owner` is the template or class that plays it.
ClipInfo FindClip(std::string_view owner, std::string_view name);

/// Plays clips by name. Its events go to every component of its object that has OnClipEvent.
class ClipPlayer : public Component {
public:
    std::string defaultClip = "Default";
    bool playsAtOnce = true;  // when it is enabled

    bool Play(std::string_view clip = {});
    void Stop();
    bool IsPlaying(std::string_view clip = {}) const;
    float Time() const { return time; }
    /// Events between the old and the new time fire in the next update.
    void SetTime(float value) { time = value; }
    float NormalizedTime() const;
    void SetNormalizedTime(float value);
    float Length(std::string_view clip = {}) const;
    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }
    void OnEnabled();
    void OnDisabled();

private:
    friend struct AnimationPlayer;
    ClipInfo clip;
    float time = 0, firedUpTo = -1, speed = 1;
    bool playing = false;
};

/// States by name with lengths, and parameters. One-shot states keep counting past 1.
class Animator : public Component {
public:
    static std::uint32_t Hash(std::string_view name);

    /// `layer` -1 is the first; at `offset` of its length.
    void Play(std::string_view state, int layer = -1, float offset = 0);
    void Play(std::uint32_t stateHash, int layer = -1, float offset = 0);
    void CrossFade(std::string_view state, float duration, int layer = -1, float offset = 0);
    void CrossFade(std::uint32_t stateHash, float duration, int layer = -1, float offset = 0);
    std::uint32_t StateHash(int layer = 0) const;
    float NormalizedTime(int layer = 0) const;
    float StateLength(int layer = 0) const;
    bool IsInTransition(int layer = 0) const;
    bool IsState(std::string_view state, int layer = 0) const { return StateHash(layer) == Hash(state); }

    void SetInt(std::uint32_t key, int value);
    void SetFloat(std::uint32_t key, float value);
    void SetBool(std::uint32_t key, bool value);
    /// Read back until the next frame has passed; the data file may send it to a state: { "triggers": { "Start": "Shake" } }.
    void SetTrigger(std::uint32_t key);
    void ResetTrigger(std::uint32_t key);
    int GetInt(std::uint32_t key) const;
    float GetFloat(std::uint32_t key) const;
    bool GetBool(std::uint32_t key) const;
    void SetInt(std::string_view name, int value) { SetInt(Hash(name), value); }
    void SetFloat(std::string_view name, float value) { SetFloat(Hash(name), value); }
    void SetBool(std::string_view name, bool value) { SetBool(Hash(name), value); }
    void SetTrigger(std::string_view name) { SetTrigger(Hash(name)); }
    void ResetTrigger(std::string_view name) { ResetTrigger(Hash(name)); }

    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }
    std::string controller;  // the name under which the data file lists its states; else the template's

private:
    friend struct AnimationPlayer;
    struct Layer { std::uint32_t state = 0; float time = 0, length = 0.5f, fadeLeft = 0, firedUpTo = -1; ClipInfo clip; };
    struct Parameter { std::uint32_t key; float value; bool isTrigger; };
    std::vector<Layer> layers;
    std::vector<Parameter> parameters;
    float speed = 1;
};

}  // namespace engine
