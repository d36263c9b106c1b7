#pragma once

#include <span>
#include <string_view>

/// Scenes for whoever works on the game. Nothing in the game leads to them; `./play --scene NAME` opens one.
struct DeveloperScene {
    std::string_view name, purpose;
};
std::span<const DeveloperScene> DeveloperScenes();
