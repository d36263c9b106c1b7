#pragma once
// The picture of what shows, in a window or in a file. It costs nothing when nobody looks.

#include <string>

namespace engine {

struct Picture {
    /// The present screen as a PNG file.
    static bool Save(const std::string& path);

    /// A window that follows the game and feeds it mouse, touch and keys. The mouse plays a finger.
    static bool CanOpenWindow();
    static bool OpenWindow(const std::string& title);
    /// Once a frame: false when the player has closed it.
    static bool ShowFrame();
    static void CloseWindow();
};

}  // namespace engine
