#include "engine/Speaker.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <filesystem>
#include <list>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

#include <SDL.h>

#include "engine/Log.h"
#include "engine/Media.h"
#include "engine/Score.h"
#include "engine/Synthesizer.h"

namespace engine {

/// A clip's samples, from when it is first heard. One thread writes them, others read what is done.
struct Recording {
    static constexpr int Rate = Synthesizer::Rate;
    static constexpr std::size_t Part = 64 * 128;      // recorded at a time
    static constexpr std::size_t Overlap = 16 * Part;  // 3 seconds

    explicit Recording(std::string notes) : notes(std::move(notes)) {}

    void Begin(Synthesizer& synthesizer) {
        try {
            score = Score::Read(notes);
        } catch (const std::exception&) {
            // Nothing sounds then.
        }
        const auto frames = [](double seconds) { return static_cast<std::size_t>(std::lround(seconds * Rate)); };
        goesOn = score.again >= 0;
        length = frames(score.length);
        // Once the last echo of its end has gone, a song is where it was before.
        again = goesOn ? frames(score.again) + Overlap : 0;
        end = length + Overlap;
        samples.resize(end * 2);
        synthesizer.Begin(score);
    }

    const std::string notes;
    Score score;
    bool goesOn = false;
    std::size_t length = 0, again = 0;  // where it is over, and where it goes on
    std::atomic<std::size_t> end = 0;   // of the samples
    std::atomic<std::size_t> done = 0;
    std::vector<std::int16_t> samples;  // left and right in turn
};

namespace {

/// Recordings leave room for their loudest moment, and games keep their master volume below the whole.
constexpr float Gain = 4;
constexpr std::size_t MostKept = std::size_t{64} << 20;  // bytes of recordings

/// One sound on its way to the ear.
struct Channel {
    std::uint64_t id;
    std::shared_ptr<Recording> recording;
    double at = 0;                      // in frames, where the device is
    double time = 0, length = 0;        // in seconds, where the game is and where it sees the end
    float left, right, pitch;           // as they shall be
    float nowLeft = -1, nowRight = -1;  // as they are
    bool isPaused, loops;
    enum { Plays, RingsOut, Fades, Over } state = Plays;

    /// The game no longer tells of it. One that came to its end there is heard to its end here, too.
    void Leave(double passed) {
        constexpr double slack = 0.02;
        state = !loops && !isPaused && time + passed * pitch + slack >= length ? RingsOut : Fades;
    }

    void MixInto(std::span<float> out) {
        if (recording->done.load(std::memory_order_acquire) == 0) {
            if (state == Fades) state = Over;
            return;
        }
        if (state == RingsOut && recording->goesOn) state = Fades;
        if (state == Fades) {
            constexpr float rest = 0.7f, inaudible = 0.003f;
            const float share = recording->goesOn ? rest : 0;  // a song is not cut off
            left = nowLeft * share, right = nowRight * share;
            if (std::max(nowLeft, nowRight) < inaudible) state = Over;
        }
        const float toLeft = isPaused ? 0 : left, toRight = isPaused ? 0 : right;
        // A new sound begins as loud as it is; all later changes are smoothed, or they would click.
        if (nowLeft < 0) nowLeft = toLeft, nowRight = toRight;
        if (isPaused && nowLeft == 0 && nowRight == 0) return;
        const auto frames = static_cast<float>(out.size() / 2);
        const float stepLeft = (toLeft - nowLeft) / frames, stepRight = (toRight - nowRight) / frames;
        for (std::size_t i = 0; i < out.size() && state != Over; i += 2) {
            const auto frame = static_cast<std::size_t>(at);
            const std::size_t end = recording->goesOn || !loops ? recording->end.load() : recording->length;
            if (frame + 1 >= end) {
                if (!recording->goesOn && !loops) {
                    state = Over;
                    break;
                }
                at -= static_cast<double>(end - 1 - recording->again);
                continue;
            }
            if (frame + 1 >= recording->done.load(std::memory_order_acquire)) break;  // it is still being played
            const auto between = static_cast<float>(at - static_cast<double>(frame));
            const std::int16_t* sample = &recording->samples[frame * 2];
            const auto mix = [&](int side) {
                const auto now = static_cast<float>(sample[side]), next = static_cast<float>(sample[side + 2]);
                return (now + (next - now) * between) / 32768;
            };
            out[i] += mix(0) * nowLeft;
            out[i + 1] += mix(1) * nowRight;
            nowLeft += stepLeft;
            nowRight += stepRight;
            at += pitch;
        }
        nowLeft = toLeft, nowRight = toRight;
    }
};

class Mixer {
public:
    Mixer() : worker([this] { Work(); }) {}
    ~Mixer() {
        {
            std::lock_guard lock(mutex);
            isEnding = true;
        }
        wake.notify_all();
        worker.join();
    }
    bool IsReady() const { return isReady; }

    void Play(std::span<const Speaker::Sound> sounds, double passed) {
        std::lock_guard lock(mutex);
        for (const Speaker::Sound& sound : sounds) {
            auto channel = std::ranges::find(channels, sound.id, &Channel::id);
            if (channel == channels.end()) {
                auto recording = Find(*sound.clip);
                if (!recording) continue;
                channel = channels.insert(channels.end(), {.id = sound.id, .recording = std::move(recording)});
            }
            channel->left = sound.left, channel->right = sound.right, channel->pitch = sound.pitch;
            channel->time = sound.time, channel->length = sound.length;
            channel->isPaused = sound.isPaused, channel->loops = sound.loops;
        }
        channels.remove_if([&](Channel& channel) {
            if (std::ranges::find(sounds, channel.id, &Speaker::Sound::id) != sounds.end()) return false;
            if (channel.state == Channel::Plays) channel.Leave(passed);
            return channel.state == Channel::Over;
        });
    }

private:
    std::shared_ptr<Recording> Find(SoundClip& clip) {
        if (auto known = clip.recording.lock()) {
            kept.splice(kept.end(), kept, std::ranges::find(kept, known));
            return known;
        }
        if (!clip.HasNotes()) return nullptr;
        auto made = std::make_shared<Recording>(clip.WrittenNotes());
        clip.recording = made;
        kept.push_back(made);
        waiting.push_back(made);
        wake.notify_all();
        std::size_t bytes = 0;
        for (auto old = kept.rbegin(); old != kept.rend(); ++old) bytes += (*old)->end * 4;
        // What was heard last before all others goes first, unless it sounds.
        for (auto old = kept.begin(); bytes > MostKept && old != kept.end();) {
            const auto next = std::next(old);
            if (old->use_count() == 1) {
                bytes -= (*old)->end * 4;
                kept.erase(old);
            }
            old = next;
        }
        return made;
    }

    // --- the thread that opens the device and plays notes into samples

    struct Job {
        std::shared_ptr<Recording> recording;
        std::unique_ptr<Synthesizer> synthesizer;
    };

    void Work() {
        std::vector<std::unique_ptr<Synthesizer>> idle;
        idle.push_back(Synthesizer::Make());
        const SDL_AudioDeviceID device = idle.front() ? OpenDevice() : 0;
        if (device == 0) return;
        isReady = true;
        std::vector<Job> jobs;
        while (TakeJobs(jobs, idle)) {
            // The one with the least is the one that somebody waits for.
            const auto job =
                std::ranges::min_element(jobs, {}, [](const Job& each) { return each.recording->done.load(); });
            if (Record(*job)) continue;
            idle.push_back(std::move(job->synthesizer));
            jobs.erase(job);
        }
        SDL_CloseAudioDevice(device);
    }

    /// Waits while there is nothing to do. False: it is over.
    bool TakeJobs(std::vector<Job>& jobs, std::vector<std::unique_ptr<Synthesizer>>& idle) {
        std::unique_lock lock(mutex);
        wake.wait(lock, [&] { return isEnding || !jobs.empty() || !waiting.empty(); });
        const auto fresh = std::exchange(waiting, {});
        const bool goesOn = !isEnding;
        lock.unlock();
        for (const auto& recording : fresh) {
            if (idle.empty()) idle.push_back(Synthesizer::Make());
            if (!idle.back()) return false;
            jobs.push_back({recording, std::move(idle.back())});
            idle.pop_back();
            recording->Begin(*jobs.back().synthesizer);
        }
        return goesOn;
    }

    /// The next part of it; false when there is nothing left to do.
    static bool Record(const Job& job) {
        Recording& recording = *job.recording;
        const std::size_t from = recording.done, to = std::min(from + Recording::Part, recording.end.load());
        const std::span part(recording.samples.data() + from * 2, (to - from) * 2);
        job.synthesizer->Render(part);
        const bool isSilent = std::ranges::all_of(part, [](std::int16_t sample) { return std::abs(sample) < 30; });
        if (!recording.goesOn && from >= recording.length && isSilent) recording.end = to;
        if (recording.goesOn && to == recording.end) JoinEnds(recording);
        recording.done.store(to, std::memory_order_release);
        return to < recording.end;
    }

    /// The last moment becomes that before the place where it goes on: echoes are never the same twice.
    static void JoinEnds(Recording& recording) {
        constexpr std::size_t moment = Recording::Rate / 20;
        const std::size_t count = std::min(moment, recording.again) * 2, end = recording.end * 2;
        for (std::size_t i = 0; i < count; ++i) {
            const float share = static_cast<float>(i) / static_cast<float>(count);
            std::int16_t& sample = recording.samples[end - count + i];
            const std::int16_t before = recording.samples[recording.again * 2 - count + i];
            sample = static_cast<std::int16_t>(
                static_cast<float>(sample) * (1 - share) + static_cast<float>(before) * share);
        }
    }

    // --- the device's thread

    SDL_AudioDeviceID OpenDevice() {
        SDL_AudioSpec spec{};
        spec.freq = Recording::Rate;
        spec.format = AUDIO_F32SYS;
        spec.channels = 2;
        spec.samples = 1024;
        spec.userdata = this;
        spec.callback = [](void* mixer, Uint8* out, int size) {
            static_cast<Mixer*>(mixer)->Fill(
                {reinterpret_cast<float*>(out), static_cast<std::size_t>(size) / sizeof(float)});
        };
        const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
        if (device != 0) SDL_PauseAudioDevice(device, 0);
        return device;
    }

    void Fill(std::span<float> out) {
        std::ranges::fill(out, 0.0f);
        {
            std::lock_guard lock(mutex);
            for (Channel& channel : channels) channel.MixInto(out);
        }
        // Many sounds at once are turned down together for a moment: nothing is cut, and nothing rattles.
        constexpr float straight = 0.7f, most = 0.94f, rest = most - straight;
        for (std::size_t i = 0; i < out.size(); i += 2) {
            const float now = std::max(std::abs(out[i]), std::abs(out[i + 1])) * Gain;
            loudest = std::max(now, loudest * calming);
            const float share =
                loudest > straight ? (straight + rest * std::tanh((loudest - straight) / rest)) / loudest : 1;
            out[i] *= Gain * share;
            out[i + 1] *= Gain * share;
        }
    }

    const float calming = std::exp(-1 / (0.15f * Recording::Rate));  // in a sample, after a loud moment
    float loudest = 0;                                               // not long ago
    std::mutex mutex;
    std::condition_variable wake;
    std::list<Channel> channels;
    std::list<std::shared_ptr<Recording>> kept;  // the one heard last at the end
    std::vector<std::shared_ptr<Recording>> waiting;
    std::atomic<bool> isReady = false;
    bool isEnding = false;
    std::thread worker;  // the last: it uses all others
};

std::unique_ptr<Mixer>& TheMixer() {
    static std::unique_ptr<Mixer> mixer;
    return mixer;
}

/// Whoever has none shall not read the complaints of the sound library.
bool HasDevice() {
    const std::string_view driver = SDL_GetCurrentAudioDriver();
    if (driver != "alsa") return driver != "dummy";
    std::error_code failed;
    for (const auto& device : std::filesystem::directory_iterator("/dev/snd", failed))
        if (const std::string name = device.path().filename(); name.starts_with("pcm") && name.ends_with('p'))
            return true;
    return false;
}

}  // namespace

void Speaker::Open() {
    if (TheMixer() || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    if (HasDevice()) TheMixer() = std::make_unique<Mixer>();
    else SDL_QuitSubSystem(SDL_INIT_AUDIO);
}
bool Speaker::IsOpen() { return TheMixer() && TheMixer()->IsReady(); }
void Speaker::Play(std::span<const Sound> sounds, double passed) {
    if (IsOpen()) TheMixer()->Play(sounds, passed);
}
void Speaker::Close() {
    if (!TheMixer()) return;
    TheMixer().reset();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace engine
