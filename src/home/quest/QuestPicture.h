#pragma once

#include <string_view>
#include <vector>

#include "engine/Ref.h"

class ChangeSpriteImage;
namespace engine {
class Image;
}
namespace Tavro::UI {
class ISpriteCollection;
}

/// What the quest's own screen and its row in a list show in the same way.
struct QuestPicture {
    using Pictures = Tavro::UI::ISpriteCollection;

    /// The picture of that name, or the first one of the image's own.
    static void Show(ChangeSpriteImage& image, const Pictures* pictures, std::string_view name);
    /// As a shadow as long as the player hasn't beaten it.
    static void ShowMonster(ChangeSpriteImage& image, const Pictures* pictures, std::string_view name, bool isNew);
    static void ShowStars(const std::vector<engine::Ref<engine::Image>>& stars, int difficulty);
};
