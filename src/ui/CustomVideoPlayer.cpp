/*
 * Keeps its own state beside the engine's video player, so that a video that stalls or fails still
 * reaches Finished. The public calls, the player's events and StateUpdateBody move shadowState;
 * OnFrame measures how long the picture stands still, plays it again and at last gives up.
 * OnPicture draws captioned scenes from a look named after the clip, timed by the player's clock.
 */
#include "ui/CustomVideoPlayer.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Look.h"
#include "engine/PictureArea.h"
#include "engine/Theme.h"
#include "framework/AppManager.h"

REGISTER_TEMPLATE("UI/CustomVideoPlayer", CustomVideoPlayer)

namespace {
constexpr float PausedTimeLimit = 2;
constexpr int MostRestarts = 3;

/// `part` of it is over, from 0 to 1; a little less than 0 while it fades in.
void DrawScene(engine::PictureArea& area, const nlohmann::json& scene, bool isToTheLeft, float part, float alpha) {
    constexpr float wider = 0.12f, comes = 0.1f, size = 32;
    const engine::Rect place = area.place;
    const float gone = 0.1f + 0.8f * part;
    // The box is 12% wider than the area and its overhang slides as part grows. In an area 1000
    // wide it is 1120 wide, and when moving to the left its left edge goes from 12 to 108 beyond
    // the area's.
    const engine::Rect box{place.x - wider * place.width * (isToTheLeft ? gone : 1 - gone), place.y,
                           place.width * (1 + wider), place.height};
    for (const auto& look : scene.at("looks")) area.Draw(engine::Look::Named(look.get<std::string>()), box, alpha);
    area.WriteEdged(
        scene.at("words").get<std::string>(), {place.Center().x, place.y + place.height * 0.085f}, {0.5f, 0.5f},
        size * engine::Screen::UnitScale(), engine::Faded(engine::Theme::Light, alpha * engine::Clamp01(part / comes)),
        engine::Theme::DarkWood);
}
}  // namespace

void CustomVideoPlayer::OnMade() {
    shadowState = State::Stopped;
    videoPlayer->ErrorReceived.Add(engine::Bind(this, [this] { GiveUp("can't be played"); }));
    videoPlayer->PrepareCompleted.Add(engine::Bind(this, [this] {
        // A Play called meanwhile has set Playing, which a late completion must not undo.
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

// Leaves restarts alone, because Started also leads here; clearing it could let a stalled video be
// restarted without end.
void CustomVideoPlayer::SetStatePlaying() {
    shadowState = State::Playing;
    shadowFrame = videoPlayer->Frame();
    pausedTime = 0;
}

/// Screens wait for the end of a video, whatever becomes of it.
void CustomVideoPlayer::GiveUp(const char* reason) {
    engine::LogWarning(
        "the video " + (videoPlayer->clip ? videoPlayer->clip->Name() : videoPlayer->url) + ' ' + reason);
    shadowState = State::Finished;
}

CustomVideoPlayer::State CustomVideoPlayer::StateUpdateBody() {
    if (shadowState == State::Prepareing && videoPlayer->IsPrepared()) shadowState = State::Stopped;
    else if (shadowState == State::Stopped && videoPlayer->IsPlaying()) SetStatePlaying();
    // The Stopped and Paused below are only reported, not stored. shadowState stays Playing, so
    // OnFrame goes on counting the standstill, whereas a call of Pause stores Paused and is not
    // restarted.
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
    // Each standstill of more than 2 seconds uses up one restart. The count goes 0, 1, 2 for three
    // restarts, and the fourth standstill, finding 3, gives up. A new frame sets it back to 0.
    if (restarts++ == MostRestarts) return GiveUp("makes no progress");
    // The inner player's Play, since the class's own would clear restarts.
    videoPlayer->Play();
    shadowFrame = videoPlayer->Frame();
    pausedTime = 0;
}

void CustomVideoPlayer::OnPicture(engine::PictureArea& area) {
    const engine::VideoClip* clip = videoPlayer->clip.get();
    if (!clip || (!videoPlayer->IsPlaying() && videoPlayer->Time() == 0)) return;
    const engine::Look& film = engine::Look::Named(engine::NameOfAsset(clip->Name()));
    if (film.IsEmpty()) return;
    const auto& scenes = film.Data().at("scenes");
    // With 4 scenes in 10 seconds, 4.75 seconds gives 1.9: scene 1 with part 0.9. The min below
    // keeps the last scene when the time reaches the full length.
    const double at = videoPlayer->Time() / clip->length * static_cast<double>(scenes.size());
    const std::size_t now = std::min(static_cast<std::size_t>(at), scenes.size() - 1), next = now + 1;
    const auto part = static_cast<float>(at - static_cast<double>(now));
    DrawScene(area, scenes[now], now % 2 == 0, part, 1);
    constexpr float fades = 0.15f;
    // At part 0.9 the next scene is drawn over this one with part -0.1 and an alpha of about 0.33.
    if (next < scenes.size() && part > 1 - fades)
        DrawScene(area, scenes[next], next % 2 == 0, part - 1, 1 - (1 - part) / fades);
}
