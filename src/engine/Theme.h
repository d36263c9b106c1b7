#pragma once
// How the interface looks: all of its colours, corners and letters.

#include <string_view>

#include "engine/PictureArea.h"

namespace engine {

struct Theme {
    /// In units of the screen: what all keep from the edges of a screen or window, and from each other.
    static constexpr float Margin = 16, Gap = 8;
    /// Smaller letters can't be read on a phone.
    static constexpr float LeastLetters = 18;

    static constexpr Color Ink{0.24f, 0.17f, 0.12f, 1}, Faint{0.52f, 0.43f, 0.34f, 1}, Light{1, 0.99f, 0.95f, 1};
    static constexpr Color Wood{0.45f, 0.29f, 0.17f, 1}, DarkWood{0.29f, 0.18f, 0.11f, 1}, Gold{0.98f, 0.78f, 0.31f, 1};
    static constexpr Color Alarm{0.90f, 0.28f, 0.22f, 1}, Good{0.36f, 0.72f, 0.33f, 1};

    /// The parts that boxes are made of. In the data: "look": "panel".
    enum class Part {
        None,
        Panel,   // paper that words stand on
        Window,  // the same with a frame, over all others
        Band,    // a window's or screen's title
        Card,    // an entry of a list, a cell
        Slot,    // what is empty, or can be written on
        Plate,   // dark glass over a picture
        Tray,    // dark wood, let into the bar
        Pill,    // the same for a number
        Key, MainKey, SoftKey, Tab,
        Mark,    // a small red one that asks to be looked at
        Bubble,  // what somebody says
        Bar,     // the screen's own edge, with what is always there
        Wallpaper,
        Frame,   // around what is seen through it
        Nothing  // what others draw
    };
    static Part PartOf(std::string_view name);
    enum class State { Usual, Pressed, On, Off };
    /// The game greys what can't be used now.
    static State StateOf(Color tint, bool isOn = false) {
        const bool isGrey = tint.r == tint.g && tint.g == tint.b && tint.r > 0.4f && tint.r <= 0.6f;
        return isGrey ? State::Off : isOn ? State::On : State::Usual;
    }

    /// What words on it have for ground: clear where they need an edge of their own.
    static Color Draw(PictureArea& area, Part part, Rect box, State state = State::Usual, float alpha = 1);
    /// A card in a colour that says something.
    static void DrawCard(PictureArea& area, Rect box, Color color, float alpha = 1);
    /// What lies behind a whole screen.
    static void DrawWallpaper(PictureArea& area, Rect box, Color color, float alpha = 1);
    /// How far it is filled, from 0 to 1.
    static void DrawGauge(PictureArea& area, Rect box, float from, float to, Color color, float alpha = 1);
};

}  // namespace engine
