#pragma once

#include <cstdint>
#include <span>

namespace engine {

class SoundClip;

/// Lets sounds be heard. The notes of a clip are played into samples on a thread of its own when it first sounds, and
/// kept. Until somebody opens it nothing of this is loaded.
struct Speaker {
    /// One that plays in this frame. It goes on by itself, so that a slow frame is not heard.
    struct Sound {
        std::uint64_t id;
        SoundClip* clip;
        double time, length;  // seconds since it began, and until it is over
        float left = 1, right = 1, pitch = 1;
        bool isPaused = false, loops = false;
    };

    /// Returns at once; without a device or instruments everything stays silent.
    static void Open();
    static bool IsOpen();
    /// All that plays now, so many seconds after the last time. What is no longer named rings out when it had come to
    /// its end, else it breaks off.
    static void Play(std::span<const Sound> sounds, double passed);
    static void Close();
};

}  // namespace engine
