#pragma once

#include <cstdint>
#include <optional>

#include "framework/CustomBehaviour.h"
#include "framework/PlayPool.h"
#include "framework/PlayState.h"
#include "framework/SoundRequest.h"

namespace Quon::Snd {

class SoundEngine;
class VoicePool;

enum class SoundPositionType : int { None, Point, Follow };
enum class SoundSourceType : int { Stream, OnMemory };

/// The sound ended by itself.
using SoundComplete = engine::Callback<void()>;
/// A fade of the sound with that id ended.
using SoundFadeComplete = engine::Callback<void(std::uint32_t)>;

/// Plays one sound at a time: first all voices move, then each is carried over to its source.
class Voice : public Tavro::CustomBehaviour, public PlayState {
public:
    struct Scaler {
        float Cur = 0, Src = 0, Dst = 0;
    };

    // --- set by the engine when it hands the voice out
    std::uint32_t RequestId = 0;
    SoundRequestPtr Request;
    SoundRequest::ElementPtr Element;
    engine::SoundClipPtr AudioClip, LeadInLoopAudio;  // they sound on when the cue sheet is unloaded
    SoundPositionType PositionType = SoundPositionType::None;
    engine::Ref<engine::SceneObject> TargetTrans;
    engine::Vec3 Position{0, 0, 0};
    Scaler Volume, Pitch, Pan;
    float BookingTimer = 0;
    SoundComplete CallbackSoundComplete;

    engine::Ref<engine::SoundSource> AudioSource;

    /// To the volume's destination; without any time, in the next step. One that fades out to its end ends all the
    /// same.
    void StartFade(float time, float from, float to, bool isToTerminate, SoundFadeComplete complete);
    /// The same in place of a fade under way: whoever waits for that one hears of the end of this one.
    void TurnFade(float time, float from, float to, bool isToTerminate);
    void Clear();
    /// One that fades to its end leaves, too.
    int Leaving() const { return std::max(PlayState::Leaving(), static_cast<int>(isFadeToTerminate)); }
    bool IsEnableLeadInLoop() const { return Element && Element->IsLeadInLoop && LeadInLoopAudio; }
    bool IsRequestThisIdMatching(std::uint32_t thisId) const {
        return IsRequestKeyMatching(WildCard, WildCard, thisId);
    }
    bool IsRequestKeyMatching(std::uint32_t requestId, std::uint32_t reqNo, std::uint32_t thisId = WildCard) const;
    /// Whether it belongs to the group of an element that is requested by that sheet and tag.
    bool IsRequestIdsMatching(std::uint32_t requestId, std::uint32_t thisId, const SoundRequest::Element& group) const;

    void OnMove(float deltaTime);
    void OnSync(VoicePool& pool);
    void Destroy();

private:
    void Start(SoundEngine& engine);
    void Return(VoicePool& pool);

    bool isFadeStart = false, isFadeToTerminate = false, hasFaded = false;
    int leadInLoopTrack = -1;
    float fadeTime = 0, fadeTimer = 0;
    SoundFadeComplete callbackSoundFadeComplete;
};

class VoicePool : public PlayPool<Voice> {
public:
    VoicePool(SoundEngine& engine, engine::SceneObject* parent, int size);
    SoundEngine& Engine() const { return owner; }

private:
    SoundEngine& owner;
};

}  // namespace Quon::Snd
