#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// The first scene of a normal start: the logo, while the application root finds its feet.
class SplashScene : public Tavro::CustomBehaviour {
public:
    enum class State : int { Init, SplashFinished, SceneChanging, Disp, Fade };
    using LaunchOptions = std::map<std::string, std::optional<std::string>>;

    /// Called by the platform with the query of a link that started the game.
    static void LaunchFromScheme(const std::string& receiveMsg);
    /// "qid" invites to a quest room.
    static void SetLaunchOptions(const LaunchOptions& launcOptions);

    void OnMade();
    void OnStart();
    void OnFrame();

private:
    /// The game goes on meanwhile.
    static void CheckExpansionFiles();

    PART(engine::Image, logo);
    FIELD(float, fadeInTime, 0.5f);
    FIELD(float, dispTime, 1.5f);
    FIELD(float, fadeOutTime, 0.5f);
    State state = State::Init;
    float currentTime = 0;
};
