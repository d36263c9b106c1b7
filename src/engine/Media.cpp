#include "engine/Media.h"

#include <algorithm>
#include <cmath>

#include "engine/Clock.h"
#include "engine/FrameParts.h"
#include "engine/Roster.h"
#include "engine/SceneObject.h"

namespace engine {

REGISTER_COMPONENT(SoundSource)
REGISTER_COMPONENT(EffectEmitter)
REGISTER_COMPONENT(VideoPlayer)
REGISTER_COMPONENT(Light)
REGISTER_COMPONENT(Renderer)
REGISTER_COMPONENT(SpriteRenderer)

struct MediaPlayer {
    Roster<SoundSource> sounds;
    Roster<EffectEmitter> effects;
    Roster<VideoPlayer> videos;

    static MediaPlayer& Get() {
        static MediaPlayer player;
        return player;
    }

    /// What began in this frame has not lasted yet.
    static double Passed(Time delta, std::uint64_t playedIn) {
        return playedIn == Clock::Get().FrameCount() ? 0 : delta.InSeconds();
    }

    static bool Step(SoundSource& source) {
        if (!source.playing || source.paused) return source.playing;
        double passed = Passed(Clock::Get().RealDelta(), source.playedIn);
        const double waited = std::min(passed, source.delayLeft);
        source.delayLeft -= waited;
        passed -= waited;
        source.time += passed * source.pitch;
        const double length = source.clip ? source.clip->length : 0;
        if (source.time < length || source.delayLeft > 0) return true;
        if (source.loops && length > 0) source.time = std::fmod(source.time, length);
        else source.Stop();
        return source.playing;
    }

    static bool Step(EffectEmitter& effect) {
        if (effect.loading) {
            effect.loading = false;
            effect.loaded = true;
            effect.Loaded.Raise(effect.Object());
        }
        if (!effect.playing || effect.paused) return effect.playing;
        if (!effect.started) {
            effect.started = true;
            effect.Started.Raise(effect.Object());
            if (!effect.playing) return false;
        }
        effect.time += static_cast<float>(Passed(Clock::Get().Delta(), effect.playedIn)) * effect.speed;
        if (!effect.loops && effect.time >= effect.length) effect.Stop();
        return effect.playing;
    }

    static bool Step(VideoPlayer& video) {
        if (video.preparing) {
            video.preparing = false;
            if (!video.clip && video.url.empty()) {
                video.playing = false;
                video.ErrorReceived.Raise();
                return video.playing || video.preparing;
            }
            video.prepared = true;
            video.PrepareCompleted.Raise();
        }
        if (!video.playing) return video.preparing;
        if (!video.started) {
            video.started = true;
            video.Started.Raise();
        }
        video.time += Passed(Clock::Get().RealDelta(), video.playedIn);
        if (const double length = video.Length(); video.time >= length) {
            video.playing = video.loops;
            video.time = video.loops && length > 0 ? std::fmod(video.time, length) : length;
            video.LoopPointReached.Raise();
        }
        return video.playing || video.preparing;
    }

    static void Step(MusicPlayer& music) {
        const double passed = Clock::Get().RealDelta().InSeconds();
        std::erase_if(music.tracks, [passed](MusicPlayer::Track& track) {
            if (track.paused) return false;
            track.time += passed;
            if (track.fadeLeft >= 0 && (track.fadeLeft -= passed) <= 0) return true;
            return !track.loop && track.time >= (track.intro ? track.intro->length : 0);
        });
    }
};

void UpdateMedia() {
    auto& player = MediaPlayer::Get();
    const auto step = [](auto& member) { return MediaPlayer::Step(member); };
    player.sounds.Update(step);
    MediaPlayer::Step(MusicPlayer::Get());
    player.effects.Update(step);
    player.videos.Update(step);
}
void ResetMedia() {
    MediaPlayer::Get() = MediaPlayer();
    MusicPlayer::Get() = MusicPlayer();
}

SoundMixer::SoundMixer(std::string name, std::vector<std::string> groups)
    : Asset(std::move(name)), groupNames(std::move(groups)) {
    for (const std::string& group : groupNames) values.emplace_back(group + "Volume", 0.0f);
}
std::vector<std::shared_ptr<MixerGroup>> SoundMixer::FindGroups(std::string_view name) {
    if (groups.empty())
        for (const std::string& groupName : groupNames) {
            groups.emplace_back(new MixerGroup);
            groups.back()->name = groupName;
            groups.back()->mixer = weak_from_this();
        }
    std::vector<std::shared_ptr<MixerGroup>> found;
    std::ranges::copy_if(groups, std::back_inserter(found),
                         [name](const auto& group) { return group->Name().find(name) != std::string::npos; });
    return found;
}
bool SoundMixer::SetFloat(std::string_view name, float value) {
    const auto exposed = std::ranges::find(values, name, &std::pair<std::string, float>::first);
    if (exposed == values.end()) return false;
    exposed->second = value;
    return true;
}
bool SoundMixer::GetFloat(std::string_view name, float& value) const {
    const auto exposed = std::ranges::find(values, name, &std::pair<std::string, float>::first);
    if (exposed == values.end()) return false;
    value = exposed->second;
    return true;
}

void SoundSource::Play(double delay) {
    time = 0;
    delayLeft = std::max(delay, 0.0);
    playedIn = Clock::Get().FrameCount();
    paused = false;
    playing = clip != nullptr;
    if (playing) MediaPlayer::Get().sounds.Add(*this);
}
void SoundSource::Stop() {
    playing = paused = false;
    time = delayLeft = 0;
}
void SoundSource::Pause() { paused = playing; }
void SoundSource::Resume() { paused = false; }

MusicPlayer& MusicPlayer::Get() {
    static MusicPlayer player;
    return player;
}
MusicPlayer::Track* MusicPlayer::Find(int track) {
    const auto found = std::ranges::find(tracks, track, &Track::id);
    return found == tracks.end() ? nullptr : &*found;
}
int MusicPlayer::Play(SoundClipPtr intro, SoundClipPtr loop, float volume) {
    tracks.push_back({.id = ++last, .intro = std::move(intro), .loop = std::move(loop), .volume = volume});
    return last;
}
void MusicPlayer::Stop(int track, double fadeSeconds) {
    if (fadeSeconds <= 0) std::erase_if(tracks, [track](const Track& known) { return known.id == track; });
    else if (Track* found = Find(track)) found->fadeLeft = fadeSeconds;
}
void MusicPlayer::Pause(int track) {
    if (Track* found = Find(track)) found->paused = true;
}
void MusicPlayer::Resume(int track) {
    if (Track* found = Find(track)) found->paused = false;
}
bool MusicPlayer::IsPaused(int track) const { return Find(track) && Find(track)->paused; }
bool MusicPlayer::IsPlaying(int track) const { return Find(track) != nullptr; }
void MusicPlayer::SetVolume(int track, float volume) {
    if (Track* found = Find(track)) found->volume = volume;
}

void EffectEmitter::OnMade() {
    if (loadsAtOnce) Load();
}
void EffectEmitter::Load() {
    if (loaded) return;
    loading = true;
    MediaPlayer::Get().effects.Add(*this);
}
void EffectEmitter::Play() {
    if (playing) return;
    Load();
    time = 0;
    playedIn = Clock::Get().FrameCount();
    paused = started = false;
    playing = true;
    MediaPlayer::Get().effects.Add(*this);
}
void EffectEmitter::Stop() {
    if (!std::exchange(playing, false)) return;
    paused = false;
    Ended.Raise(Object());
}

void VideoPlayer::Prepare() {
    if (prepared) return;
    preparing = true;
    MediaPlayer::Get().videos.Add(*this);
}
void VideoPlayer::Play() {
    Prepare();
    if (playing) return;
    if (time >= Length()) time = 0;
    playedIn = Clock::Get().FrameCount();
    started = false;
    playing = true;
    MediaPlayer::Get().videos.Add(*this);
}
void VideoPlayer::Stop() {
    playing = preparing = prepared = false;
    time = 0;
}
std::int64_t VideoPlayer::Frame() const { return prepared ? ToInt64(time * (clip ? clip->frameRate : 30)) : -1; }
std::int64_t VideoPlayer::FrameCount() const { return ToInt64(Length() * (clip ? clip->frameRate : 30)); }

AmbientLight& AmbientLight::Get() {
    static AmbientLight light;
    return light;
}

}  // namespace engine
