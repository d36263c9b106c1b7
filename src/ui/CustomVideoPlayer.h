#pragma once

#include <cstdint>
#include <string>

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class Camera;
class PictureArea;
}

/// Plays a video and always comes to an end: one that stalls is started again, one that cannot play is finished.
class CustomVideoPlayer : public Tavro::CustomBehaviour {
public:
    enum class State : int { Prepareing, Stopped, Playing, Paused, Finished };

    void SetUrl(const std::string& url);
    void SetVideoClip(std::shared_ptr<engine::VideoClip> clip);
    void SetCamera(engine::Camera* value);
    void Prepare();
    void Play();
    void Pause();
    void Stop();
    bool LoopFlag() const { return videoPlayer->loops; }
    void SetLoopFlag(bool value) { videoPlayer->loops = value; }
    State StateValue() { return StateUpdateBody(); }

    void OnMade();
    void OnFrame();
    /// Scenes that glide past, where the program's looks tell of a video by its name. The last stays until it is
    /// stopped.
    void OnPicture(engine::PictureArea& area);

private:
    State StateUpdateBody();
    void SetStatePlaying();
    void GiveUp(const char* reason);

    PART(engine::VideoPlayer, videoPlayer, ".");
    engine::Ref<engine::Camera> camera;
    State shadowState = State::Stopped;
    std::int64_t shadowFrame = 0;
    float pausedTime = 0;
    int restarts = 0;
};
