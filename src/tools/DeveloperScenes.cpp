#include "tools/DeveloperScenes.h"

std::span<const DeveloperScene> DeveloperScenes() {
    static constexpr DeveloperScene scenes[] = {
        {"Develop", "an empty stage with a free camera"},
    };
    return scenes;
}
