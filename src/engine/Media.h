#pragma once
// Sounds, effects and video take their time and always report their end, whether or not somebody hears and sees them.

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Assets.h"
#include "engine/Callback.h"
#include "engine/Fields.h"

namespace engine {

struct Recording;
struct Score;

class SoundClip : public Asset {
public:
    /// One with notes, as engine/Score.h describes them, lasts as long as they do.
    explicit SoundClip(std::string name, float length = 1, int channels = 1, bool isStreaming = false,
                       std::string notes = "")
        : Asset(std::move(name)),
          channels(channels),
          isStreaming(isStreaming),
          length(length),
          notes(std::move(notes)) {}
    const int channels;
    const bool isStreaming;
    bool IsReady() const { return true; }
    float Length() const;
    bool HasNotes() const { return !notes.empty(); }
    const std::string& WrittenNotes() const { return notes; }
    const Score& Notes() const;
    std::weak_ptr<Recording> recording;  // the speaker's

private:
    const float length;
    const std::string notes;
    mutable std::shared_ptr<const Score> score;  // read when it is first needed
};
using SoundClipPtr = std::shared_ptr<SoundClip>;

class SoundMixer;
class MixerGroup {
public:
    const std::string& Name() const { return name; }
    std::shared_ptr<SoundMixer> Mixer() const { return mixer.lock(); }

private:
    friend class SoundMixer;
    std::string name;
    std::weak_ptr<SoundMixer> mixer;
};

class SoundMixer : public Asset, public std::enable_shared_from_this<SoundMixer> {
public:
    /// A group that becomes quieter, to that share, while another one is heard.
    struct Yield {
        std::string group, to;
        float share = 1, now = 1;
    };
    /// The first group stands for the whole. Another may lie within one of the others: {"Event", "Bgm"}.
    using Within = std::map<std::string, std::string, std::less<>>;
    SoundMixer(std::string name, std::vector<std::string> groups, Within within = {}, std::vector<Yield> yields = {});
    /// Groups whose name contains the text, in their order.
    std::vector<std::shared_ptr<MixerGroup>> FindGroups(std::string_view name);
    /// Each group exposes "<its name>Volume", in dB, 0 at first. False for what is not exposed.
    bool SetFloat(std::string_view name, float value);
    bool GetFloat(std::string_view name, float& value) const;
    /// What is left of a sound of that group.
    float Loudness(const MixerGroup& group) const;
    void LetYield(const std::vector<const MixerGroup*>& heard, double seconds);

private:
    float VolumeOf(std::string_view group) const;
    Within within;
    std::vector<Yield> yields;
    std::vector<std::string> groupNames;
    std::vector<std::shared_ptr<MixerGroup>> groups;
    std::vector<std::pair<std::string, float>> values;
};

/// Plays one clip for its length divided by the pitch, or for ever when it loops.
class SoundSource : public Component {
public:
    SoundClipPtr clip;
    std::shared_ptr<MixerGroup> output;
    float volume = 1, pitch = 1, pan = 0, spatialBlend = 0, maxDistance = 500;
    bool loops = false;

    void Play(double delay = 0);
    void Stop();
    void Pause();
    void Resume();
    /// A paused source still plays.
    bool IsPlaying() const { return playing; }
    bool IsPaused() const { return paused; }
    float Time() const;
    void SetTime(float value) { time = value; }
    void OnDisabled() { Stop(); }

private:
    friend struct MediaPlayer;
    double time = 0, delayLeft = 0;
    std::uint64_t playedIn = 0;    // the frame
    std::uint64_t playNumber = 0;  // no two that ever play have the same
    bool playing = false, paused = false;
};

/// Plays an intro once and then loops the rest; a number for each track that plays. Without a loop it ends. Notes that
/// tell where they go on are both in one.
class MusicPlayer {
public:
    static MusicPlayer& Get();
    int Play(SoundClipPtr intro, SoundClipPtr loop, float volume = 1);
    void Stop(int track, double fadeSeconds = 0);
    void Pause(int track);
    void Resume(int track);
    bool IsPaused(int track) const;
    bool IsPlaying(int track) const;
    void SetVolume(int track, float volume);
    /// How loud it sounds just now, also while it fades.
    float VolumeOf(const SoundClip* song) const;
    std::shared_ptr<MixerGroup> output;

private:
    friend struct MediaPlayer;
    struct Track {
        int id;
        SoundClipPtr intro, loop;
        float volume;
        double time = 0, fadeTime = 0, fadeLeft = -1;  // below 0: none
        bool paused = false;
        float FadedVolume() const { return volume * static_cast<float>(fadeLeft < 0 ? 1 : fadeLeft / fadeTime); }
    };
    Track* Find(int track);
    const Track* Find(int track) const { return const_cast<MusicPlayer*>(this)->Find(track); }
    std::vector<Track> tracks;
    int last = 0;
};

/// A particle effect on its template. One that loops ends only when it is stopped.
class EffectEmitter : public Component {
public:
    FIELD(float, length, 1);
    FIELD(bool, loops, false);
    FIELD(bool, loadsAtOnce, true);
    Event<SceneObject*> Loaded, Started, Ended;

    void Load();
    bool IsLoaded() const { return loaded; }
    /// What is not loaded yet starts as soon as it is.
    void Play();
    /// Ended comes inside the call, if it played.
    void Stop();
    void TogglePause() { paused = !paused; }
    bool IsPaused() const { return paused; }
    bool IsPlaying() const { return playing; }
    void Trigger(int number) { triggers.push_back(number); }
    const std::vector<int>& Triggers() const { return triggers; }
    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }
    /// How much of its length has passed.
    float Progress() const { return length > 0 ? time / length : 1; }
    void OnMade();
    void OnDisabled() { Stop(); }

private:
    friend struct MediaPlayer;
    float time = 0, speed = 1;
    std::uint64_t playedIn = 0;  // the frame
    bool loading = false, loaded = false, playing = false, started = false, paused = false;
    std::vector<int> triggers;
};

class VideoClip : public Asset {
public:
    explicit VideoClip(std::string name, double length = 1, double frameRate = 30)
        : Asset(std::move(name)), length(length), frameRate(frameRate) {}
    const double length, frameRate;
};

class VideoPlayer : public Component {
public:
    std::shared_ptr<VideoClip> clip;
    std::string url;
    bool loops = false;
    Event<> PrepareCompleted, Started, LoopPointReached, ErrorReceived;

    /// Takes a frame at least. Without a clip or an address it ends in ErrorReceived.
    void Prepare();
    bool IsPrepared() const { return prepared; }
    void Play();
    void Pause() { playing = false; }
    void Stop();
    bool IsPlaying() const { return playing; }
    std::int64_t Frame() const;
    std::int64_t FrameCount() const;
    double Time() const { return time; }
    void SetTime(double value) { time = value; }
    void OnDisabled() { Stop(); }

private:
    friend struct MediaPlayer;
    double Length() const { return clip ? clip->length : 1; }
    double time = 0;
    std::uint64_t playedIn = 0;  // the frame
    bool preparing = false, prepared = false, playing = false, started = false;
};

class Light : public Component {
public:
    FIELD(Color, color, 1, 1, 1, 1);
    FIELD(float, intensity, 1);
};

/// What comes from everywhere: the hour of the day lies in its colour.
struct AmbientLight {
    Color color{1, 1, 1, 1}, ground{1, 1, 1, 1}, fog{0.5f, 0.5f, 0.5f, 1};
    float fogStart = 0, fogEnd = 300;
    static AmbientLight& Get();
};

/// Anything seen of an object in space: its materials and whether it shows.
class Renderer : public Component {
public:
    std::vector<MaterialPtr> materials;
    bool isVisible = true;
    bool usesProbes = true;                  // whether light and reflections of its surroundings fall on it
    int sortingOrder = 0, renderQueue = -1;  // -1: that of its material
    std::string sortingLayer;
};

/// A sprite that stands in space.
class SpriteRenderer : public Renderer {
public:
    FIELD(SpritePtr, sprite);
    FIELD(Color, color, 1, 1, 1, 1);
};

}  // namespace engine
