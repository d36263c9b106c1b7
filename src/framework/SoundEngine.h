#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/Voice.h"

namespace Quon::Snd {

/// Turns requests into playing voices. A call only notes what is wanted; OnUpdate carries it out, in order. Music that
/// streams has voices of its own, so that it is never crowded out.
class SoundEngine {
public:
    using Transform = engine::SceneObject;
    using Expression = const SoundExpression*;  // may be none

    SoundEngine() = default;
    SoundEngine(const SoundEngine&) = delete;
    ~SoundEngine() { Destroy(); }

    void Setup(Transform* parent, int nEntry, int nStream, int nOnMemory,
               std::shared_ptr<engine::SoundMixer> audioMixer);
    void OnUpdate(float deltaTime);
    void Destroy();

    // --- to play: the sound's id, or 0 when nothing was noted
    std::uint32_t Request(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId,
                          Expression expression, SoundComplete cbSoundComplete);
    std::uint32_t Request(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId,
                          engine::Vec3 position, Expression expression, SoundComplete cbSoundComplete);
    std::uint32_t Request(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId, Transform* trans,
                          Expression expression, SoundComplete cbSoundComplete);

    // --- to control: a whole cue sheet, one of its sounds, or whatever has the sheet, number and tag of a sound id
    std::uint32_t Stop(const SoundRequestPtr& request) { return Note({request}, EntryCommand::Stop); }
    std::uint32_t Stop(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId) {
        return Note({request, reqNo, thisId}, EntryCommand::Stop);
    }
    std::uint32_t Stop(std::uint32_t soundId) { return Note(KeyOf(soundId), EntryCommand::Stop); }

    void FadeIn(const SoundRequestPtr& request, float fadetime) {
        Control({request}, ControlCommand::FadeIn, {.time = fadetime});
    }
    void FadeIn(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId, float fadetime) {
        Control({request, reqNo, thisId}, ControlCommand::FadeIn, {.time = fadetime});
    }
    void FadeIn(std::uint32_t soundId, float fadetime) {
        Control(KeyOf(soundId), ControlCommand::FadeIn, {.time = fadetime});
    }

    void FadeOut(const SoundRequestPtr& request, float fadetime) {
        Control({request}, ControlCommand::FadeOut, {.time = fadetime});
    }
    void FadeOut(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId, float fadetime) {
        Control({request, reqNo, thisId}, ControlCommand::FadeOut, {.time = fadetime});
    }
    void FadeOut(std::uint32_t soundId, float fadetime) {
        Control(KeyOf(soundId), ControlCommand::FadeOut, {.time = fadetime});
    }

    void MoveVol(const SoundRequestPtr& request, float fadetime, float targetVolume, SoundFadeComplete cbFadeComplete) {
        Control({request}, ControlCommand::MoveVol,
                {.time = fadetime, .volume = targetVolume, .complete = std::move(cbFadeComplete)});
    }
    void MoveVol(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId, float fadetime,
                 float targetVolume, SoundFadeComplete cbFadeComplete) {
        Control({request, reqNo, thisId}, ControlCommand::MoveVol,
                {.time = fadetime, .volume = targetVolume, .complete = std::move(cbFadeComplete)});
    }
    void MoveVol(std::uint32_t soundId, float fadetime, float targetVolume, SoundFadeComplete cbFadeComplete) {
        Control(KeyOf(soundId), ControlCommand::MoveVol,
                {.time = fadetime, .volume = targetVolume, .complete = std::move(cbFadeComplete)});
    }

    /// A sound goes on when every bit with which it was paused is resumed.
    void Pause(const SoundRequestPtr& request, std::uint32_t pauseFlag) {
        Control({request}, ControlCommand::Pause, {.flag = pauseFlag});
    }
    void Pause(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
        Control({request, reqNo, thisId}, ControlCommand::Pause, {.flag = pauseFlag});
    }
    void Pause(std::uint32_t soundId, std::uint32_t pauseFlag) {
        Control(KeyOf(soundId), ControlCommand::Pause, {.flag = pauseFlag});
    }

    void Resume(const SoundRequestPtr& request, std::uint32_t pauseFlag) {
        Control({request}, ControlCommand::Resume, {.flag = pauseFlag});
    }
    void Resume(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
        Control({request, reqNo, thisId}, ControlCommand::Resume, {.flag = pauseFlag});
    }
    void Resume(std::uint32_t soundId, std::uint32_t pauseFlag) {
        Control(KeyOf(soundId), ControlCommand::Resume, {.flag = pauseFlag});
    }

    /// Also while it is only asked for. One that was refused or pushed out ends without a word.
    bool IsPlaying(std::uint32_t soundId) const { return Find(soundId) || notes.FindNoted(soundId); }
    void PuaseAll() {}
    void ResumeAll() {}
    PROPERTY(bool, IsLogVerbose, false)

    /// At once, and only the voices of exactly this sheet: another one may have taken its place and its id.
    void StopVoices(const SoundRequestPtr& request);

    // --- volumes, 0 to 1 or in decibels
    bool SetCategoryMasterVolume(SoundCategory category, float volume, bool byDecibel);
    float GetCategoryMasterVolume(SoundCategory category, bool byDecibel) const;
    bool SetMasterVolume(float volume, bool byDecibel) {
        return SetCategoryMasterVolume(SoundCategory::None, volume, byDecibel);
    }
    float GetMasterVolume(bool byDecibel) const { return GetCategoryMasterVolume(SoundCategory::None, byDecibel); }
    static float Float2Decibel(float volume);
    static float Decibel2Float(float volume);
    static float Float2Cent(float pitch);
    static float Cent2Float(float pitch);

    const std::shared_ptr<engine::SoundMixer>& GetAudioMixer() const { return audioMixer; }
    std::shared_ptr<engine::MixerGroup> GroupOf(SoundCategory category) const;
    VoicePool* GetStreamVoicePool() const { return bgm.get(); }
    VoicePool* GetOnMemoryVoicePool() const { return se.get(); }

private:
    /// From when it has a voice, also while that waits.
    const Voice* Find(std::uint32_t soundId) const {
        const Voice* voice = bgm ? bgm->Find(soundId) : nullptr;
        return voice || !se ? voice : se->Find(soundId);
    }
    enum class EntryCommand { Request, Stop, Control };
    enum class ControlCommand { None, Pause, Resume, FadeIn, FadeOut, MoveVol };
    struct Key {
        SoundRequestPtr request;
        std::uint32_t reqNo = WildCard, thisId = WildCard;
    };
    struct Coord {
        SoundPositionType PositionType = SoundPositionType::None;
        engine::Vec3 Position{0, 0, 0};
        engine::Ref<Transform> TargetTrans;
    };
    struct ControlParam {
        std::uint32_t flag = 0;
        float time = 0, volume = 0;
        SoundFadeComplete complete;
    };
    struct Entry {
        std::uint32_t HandleId = 0;
        EntryCommand Command = EntryCommand::Request;
        ControlCommand Control = ControlCommand::None;
        ControlParam CtrlParam;
        Key key;
        std::uint32_t RequestId = 0;
        Coord coord;
        std::optional<SoundExpression> Expression;
        SoundComplete CallbackSoundComplete;
    };

    Key KeyOf(std::uint32_t soundId) const;
    Entry* Append(Key key, EntryCommand command);
    std::uint32_t Note(Key key, EntryCommand command);
    std::uint32_t NotePlay(Key key, Coord coord, Expression expression, SoundComplete complete);
    void Control(Key key, ControlCommand control, ControlParam param);

    void ExtractRequest(const Entry& entry);
    void Play(const Entry& entry, const SoundRequest::ElementPtr& element);
    static void Apply(const Entry& entry, Voice& voice);
    template <class F>
    void ForEachVoice(F act) {
        for (VoicePool* pool : {se.get(), bgm.get()})
            if (pool) pool->ForEachActive(act);
    }

    std::unique_ptr<VoicePool> bgm, se;  // what streams, and all else
    engine::Ref<Transform> streamNode, onMemoryNode;
    PlayNotes<Entry, Voice> notes;
    std::shared_ptr<engine::SoundMixer> audioMixer;
    std::vector<Voice*> tmpWorkVoices;
};

}  // namespace Quon::Snd
