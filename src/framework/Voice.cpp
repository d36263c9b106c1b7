#include "framework/Voice.h"

#include <algorithm>

#include "framework/SoundEngine.h"

namespace Quon::Snd {

REGISTER_COMPONENT(Voice)

namespace {

constexpr float SpatialBlend = 0.85f;

bool GroupMatches(std::uint8_t asked, std::uint8_t own) { return asked == WildCardByte || asked == own; }

}  // namespace

void Voice::StartFade(float time, float from, float to, bool isToTerminate, SoundFadeComplete complete) {
    callbackSoundFadeComplete = std::move(complete);
    TurnFade(time, from, to, isToTerminate);
}

void Voice::TurnFade(float time, float from, float to, bool isToTerminate) {
    fadeTime = fadeTimer = std::max(time, 1e-6f);  // no time at all must reach its end, too
    Volume = {from, from, to};
    isFadeToTerminate |= isToTerminate;
    isFadeStart = true;
}

void Voice::Clear() {
    ClearState();
    isFadeStart = isFadeToTerminate = hasFaded = false;
    leadInLoopTrack = -1;
    fadeTime = fadeTimer = 0;
    callbackSoundFadeComplete = nullptr;
}

bool Voice::IsRequestKeyMatching(std::uint32_t requestId, std::uint32_t reqNo, std::uint32_t thisId) const {
    return Matches(requestId, RequestId) && PlayState::IsRequestKeyMatching(reqNo, thisId);
}
bool Voice::IsRequestIdsMatching(std::uint32_t requestId, std::uint32_t thisId,
                                 const SoundRequest::Element& group) const {
    const bool isGlobal = group.GlobalID != 0 && Element->GlobalID != 0;
    return (isGlobal ? GroupMatches(group.GlobalID, Element->GlobalID) : Matches(requestId, RequestId)) &&
           GroupMatches(group.ID1, Element->ID1) && GroupMatches(group.ID2, Element->ID2) &&
           GroupMatches(group.ID3, Element->ID3) && Matches(thisId, ThisId);
}

void Voice::OnMove(float deltaTime) {
    hasFaded = false;
    if (IsWaiting(deltaTime)) return;
    if (status == Status::Play) {
        BookingTimer = std::max(BookingTimer - deltaTime, 0.0f);
        if (fadeTimer > 0) {
            hasFaded = true;
            fadeTimer = std::max(fadeTimer - deltaTime, 0.0f);
            Volume.Cur = Volume.Src + (1 - fadeTimer / fadeTime) * (Volume.Dst - Volume.Src);
            if (fadeTimer == 0) {
                Volume.Src = Volume.Dst;
                if (isFadeToTerminate) SetCommand(Command::Stop);
                engine::RunGuarded(
                    "end of a sound's fade", std::exchange(callbackSoundFadeComplete, nullptr), HandleId);
            }
        }
    }
    ObeyCommand();
}

void Voice::OnSync(VoicePool& pool) {
    auto& music = engine::MusicPlayer::Get();
    const bool isMusic = IsEnableLeadInLoop();
    if (std::exchange(statusTrg, false)) {
        if (status == Status::Stop) return Return(pool);
        if (status == Status::Pause) isMusic ? music.Pause(leadInLoopTrack) : AudioSource->Pause();
        else if (isMusic && music.IsPaused(leadInLoopTrack)) music.Resume(leadInLoopTrack);
        else if (AudioSource->IsPlaying()) AudioSource->Resume();
        else Start(pool.Engine());
    }
    if (status != Status::Play) return;
    if (PositionType == SoundPositionType::Follow && TargetTrans) Object()->SetPosition(TargetTrans->Position());
    if (isMusic) {
        if (hasFaded) music.SetVolume(leadInLoopTrack, Volume.Cur);
        if (isFadeStart && isFadeToTerminate) music.Stop(leadInLoopTrack, fadeTime);
    } else {
        if (hasFaded) AudioSource->volume = Volume.Cur;
        // A sound without a clip comes here as well, in the step that started it.
        if (!AudioSource->IsPlaying()) {
            Toggle(Status::Stop);
            engine::RunGuarded("end of a sound", std::exchange(CallbackSoundComplete, nullptr));
        }
    }
    isFadeStart = false;
}

void Voice::Start(SoundEngine& engine) {
    Object()->SetActive(true);
    ::engine::SoundSource& source = *AudioSource;
    source.clip = AudioClip;
    source.output = engine.GroupOf(Element->Category);
    source.volume = Volume.Src;
    source.pitch = Pitch.Src;
    source.pan = Pan.Src;
    if (AudioClip && AudioClip->channels >= 2) PositionType = SoundPositionType::None;
    if (PositionType == SoundPositionType::Point) Object()->SetPosition(Position);
    source.spatialBlend = PositionType == SoundPositionType::None ? 0 : SpatialBlend;
    source.loops = Element->IsLoop;
    source.maxDistance = Element->MaxDistance;
    if (IsEnableLeadInLoop())
        leadInLoopTrack = ::engine::MusicPlayer::Get().Play(LeadInLoopAudio, LeadInLoopAudio, Volume.Src);
    else source.Play();
}

void Voice::Return(VoicePool& pool) {
    if (IsEnableLeadInLoop()) engine::MusicPlayer::Get().Stop(leadInLoopTrack);
    else AudioSource->Stop();
    if (pool.Put(this)) Object()->SetActive(false);
    AudioSource->clip = nullptr;
    AudioClip = LeadInLoopAudio = nullptr;
    Request = nullptr;
    CallbackSoundComplete = nullptr;
    Object()->SetPosition({0, 0, 0});
}

void Voice::Destroy() {
    if (IsEnableLeadInLoop()) engine::MusicPlayer::Get().Stop(leadInLoopTrack);
    if (AudioSource) AudioSource->Stop();
    AudioSource = nullptr;
    AudioClip = LeadInLoopAudio = nullptr;
}

VoicePool::VoicePool(SoundEngine& engine, engine::SceneObject* parent, int size)
    : PlayPool(
          parent, "vo_", size, [](Voice& voice) { voice.AudioSource = voice.Object()->Add<engine::SoundSource>(); }),
      owner(engine) {}

}  // namespace Quon::Snd
