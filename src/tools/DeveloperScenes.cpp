#include "tools/DeveloperScenes.h"

std::span<const DeveloperScene> DeveloperScenes() {
    static constexpr DeveloperScene scenes[] = {
        {"Develop", "an empty stage with a free camera"},
        {"TimeLineTool", "plays the actions of players, enemies, summoned monsters and buildings"},
    };
    return scenes;
}
