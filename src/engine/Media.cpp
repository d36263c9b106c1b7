#include "engine/Media.h"

#include <algorithm>
#include <cmath>

#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/FrameParts.h"
#include "engine/Log.h"
#include "engine/Roster.h"
#include "engine/SceneObject.h"
#include "engine/Score.h"
#include "engine/Speaker.h"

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
        const bool goesOn = source.clip && (source.loops || source.time < source.clip->Length());
        if (!goesOn && source.delayLeft <= 0) source.Stop();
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
            return !track.loop && track.time >= (track.intro ? track.intro->Length() : 0);
        });
    }

    // --- for whoever listens

    std::vector<Speaker::Sound> heard;
    std::vector<const MixerGroup*> groups;

    /// `pan` is -1 on the left, 1 on the right.
    void Hear(Speaker::Sound sound, const MixerGroup* group, float volume, float pan) {
        if (const auto mixer = group ? group->Mixer() : nullptr) volume *= mixer->Loudness(*group);
        sound.left = volume * std::clamp(1 - pan, 0.0f, 1.0f);
        sound.right = volume * std::clamp(1 + pan, 0.0f, 1.0f);
        heard.push_back(sound);
        if (group && !sound.isPaused) groups.push_back(group);
    }
    void Hear(const SoundSource& source, const Camera* ear) {
        if (!source.playing || source.delayLeft > 0 || !source.clip) return;
        float volume = source.volume, pan = source.pan;
        if (source.spatialBlend > 0 && ear) {
            const Vec3 way = source.Object()->Position() - ear->Object()->Position();
            const float distance = glm::length(way);
            if (source.maxDistance > 0)
                volume *= 1 - source.spatialBlend * std::min(distance / source.maxDistance, 1.0f);
            if (distance > 0) pan += source.spatialBlend * glm::dot(way, ear->Object()->Right()) / distance;
        }
        Hear({.id = source.playNumber,
              .clip = source.clip.get(),
              .time = source.time,
              .length = source.loops ? 0 : source.clip->Length(),
              .pitch = source.pitch,
              .isPaused = source.paused,
              .loops = source.loops},
             source.output.get(), volume, pan);
    }
    void Hear(const MusicPlayer::Track& track, const MixerGroup* group) {
        SoundClip* clip = (track.intro ? track.intro : track.loop).get();
        if (!clip) return;
        constexpr std::uint64_t isMusic = std::uint64_t{1} << 63;
        Hear({.id = isMusic | static_cast<std::uint64_t>(track.id),
              .clip = clip,
              .time = track.time,
              .length = track.loop ? 0 : clip->Length(),
              .isPaused = track.paused,
              .loops = track.loop != nullptr},
             group, track.FadedVolume(), 0);
    }

    void LetHear() {
        if (!Speaker::IsOpen()) return;
        heard.clear();
        groups.clear();
        const Camera* ear = Camera::Main();
        for (const SoundSource* source : sounds.All())
            if (source) Hear(*source, ear);
        const MusicPlayer& music = MusicPlayer::Get();
        for (const MusicPlayer::Track& track : music.tracks) Hear(track, music.output.get());
        const double passed = Clock::Get().RealDelta().InSeconds();
        if (const auto mixer = music.output ? music.output->Mixer() : nullptr) mixer->LetYield(groups, passed);
        Speaker::Play(heard, passed);
    }
};

void UpdateMedia() {
    auto& player = MediaPlayer::Get();
    const auto step = [](auto& member) { return MediaPlayer::Step(member); };
    player.sounds.Update(step);
    MediaPlayer::Step(MusicPlayer::Get());
    player.effects.Update(step);
    player.videos.Update(step);
    player.LetHear();
}
void ResetMedia() {
    MediaPlayer::Get() = MediaPlayer();
    MusicPlayer::Get() = MusicPlayer();
}

float SoundClip::Length() const { return HasNotes() ? static_cast<float>(Notes().length) : length; }
const Score& SoundClip::Notes() const {
    if (!score) {
        auto read = std::make_shared<Score>();
        Guard(Name().c_str(), [&] { *read = Score::Read(notes); });
        score = std::move(read);
    }
    return *score;
}

SoundMixer::SoundMixer(std::string name, std::vector<std::string> groups, Within within, std::vector<Yield> yields)
    : Asset(std::move(name)), within(std::move(within)), yields(std::move(yields)), groupNames(std::move(groups)) {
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
    std::ranges::copy_if(groups, std::back_inserter(found), [name](const auto& group) {
        return group->Name().find(name) != std::string::npos;
    });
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

float SoundMixer::VolumeOf(std::string_view group) const {
    float decibel = 0;
    constexpr float silent = -80;
    return GetFloat(std::string(group) + "Volume", decibel) && decibel <= silent ? 0 : std::pow(10.0f, decibel / 20);
}
float SoundMixer::Loudness(const MixerGroup& group) const {
    float volume = VolumeOf(group.Name());
    if (const auto outer = within.find(group.Name()); outer != within.end()) volume *= VolumeOf(outer->second);
    if (group.Name() != groupNames.front()) volume *= VolumeOf(groupNames.front());
    for (const Yield& yield : yields)
        if (yield.group == group.Name()) volume *= yield.now;
    return volume;
}
void SoundMixer::LetYield(const std::vector<const MixerGroup*>& heard, double seconds) {
    constexpr double down = 0.15, up = 0.8;  // seconds that it takes
    for (Yield& yield : yields) {
        const bool isHeard = std::ranges::any_of(heard, [&](const auto* group) { return group->Name() == yield.to; });
        const auto change = static_cast<float>(seconds / (isHeard ? -down : up)) * (1 - yield.share);
        yield.now = std::clamp(yield.now + change, yield.share, 1.0f);
    }
}

void SoundSource::Play(double delay) {
    static std::uint64_t lastNumber = 0;
    playNumber = ++lastNumber;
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
float SoundSource::Time() const {
    return static_cast<float>(loops && clip && clip->Length() > 0 ? std::fmod(time, clip->Length()) : time);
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
    else if (Track* found = Find(track)) found->fadeTime = found->fadeLeft = fadeSeconds;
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
float MusicPlayer::VolumeOf(const SoundClip* song) const {
    const auto sounds = [song](const Track& track) { return track.intro.get() == song && !track.paused; };
    const auto found = std::ranges::find_if(tracks, sounds);
    return found == tracks.end() ? 0 : found->FadedVolume();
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
