#include "ui/CustomVideoPlayer.h"

#include "engine/Camera.h"
#include "framework/AppManager.h"

REGISTER_TEMPLATE("UI/CustomVideoPlayer", CustomVideoPlayer)

namespace {
constexpr float PausedTimeLimit = 2;
constexpr int MostRestarts = 3;
}  // namespace

void CustomVideoPlayer::OnMade() {
    shadowState = State::Stopped;
    videoPlayer->ErrorReceived.Add(engine::Bind(this, [this] { GiveUp("can't be played"); }));
    videoPlayer->PrepareCompleted.Add(engine::Bind(this, [this] {
        if (shadowState == State::Prepareing) shadowState = State::Stopped;
    }));
    videoPlayer->Started.Add(engine::Bind(this, &CustomVideoPlayer::SetStatePlaying));
}

void CustomVideoPlayer::SetUrl(const std::string& url) {
    videoPlayer->clip = nullptr;
    videoPlayer->url = url;
}

void CustomVideoPlayer::SetVideoClip(std::shared_ptr<engine::VideoClip> clip) {
    videoPlayer->url.clear();
    videoPlayer->clip = std::move(clip);
}

void CustomVideoPlayer::SetCamera(engine::Camera* value) { camera = value; }

void CustomVideoPlayer::Prepare() {
    videoPlayer->Prepare();
    shadowState = State::Prepareing;
}

void CustomVideoPlayer::Play() {
    restarts = 0;
    videoPlayer->Play();
    SetStatePlaying();
}

void CustomVideoPlayer::Pause() {
    videoPlayer->Pause();
    shadowState = State::Paused;
}

void CustomVideoPlayer::Stop() {
    videoPlayer->Stop();
    shadowState = State::Stopped;
}

void CustomVideoPlayer::SetStatePlaying() {
    shadowState = State::Playing;
    shadowFrame = videoPlayer->Frame();
    pausedTime = 0;
}

/// Screens wait for the end of a video, whatever becomes of it.
void CustomVideoPlayer::GiveUp(const char* reason) {
    engine::LogWarning("the video " + (videoPlayer->clip ? videoPlayer->clip->Name() : videoPlayer->url) + ' ' +
                       reason);
    shadowState = State::Finished;
}

CustomVideoPlayer::State CustomVideoPlayer::StateUpdateBody() {
    if (shadowState == State::Prepareing && videoPlayer->IsPrepared()) shadowState = State::Stopped;
    else if (shadowState == State::Stopped && videoPlayer->IsPlaying()) SetStatePlaying();
    if (shadowState != State::Playing || videoPlayer->IsPlaying()) return shadowState;
    if (videoPlayer->Frame() == 0) return State::Stopped;
    if (videoPlayer->Frame() < videoPlayer->FrameCount()) return State::Paused;
    return shadowState = State::Finished;
}

void CustomVideoPlayer::OnFrame() {
    StateUpdateBody();
    if (shadowState != State::Playing) return;
    const std::int64_t frame = videoPlayer->Frame();
    if (frame != shadowFrame) restarts = 0;
    if (videoPlayer->IsPlaying() || frame != shadowFrame) {
        shadowFrame = frame;
        pausedTime = 0;
        return;
    }
    pausedTime += Quon::Sys::AppManager::GetDeltaTime();
    if (pausedTime <= PausedTimeLimit) return;
    if (restarts++ == MostRestarts) return GiveUp("makes no progress");
    videoPlayer->Play();
    shadowFrame = videoPlayer->Frame();
    pausedTime = 0;
}
