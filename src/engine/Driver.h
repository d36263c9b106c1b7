#pragma once
// Plays the game as a person would, for tests and `./play --auto`: presses by name or text, drags, types, goes back.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

class SceneObject;

/// Things are named by the end of their path, "HomeLoginBonus/nowWeekButton", or by a text that they show.
struct Driver {
    /// Runs the frames of one touch. False, and nothing happens, when no such thing can be pressed: it is not there,
    /// hidden, covered, masked or switched off.
    static bool Press(std::string_view nameOrText);
    static bool Press(SceneObject* object);
    static bool Hold(std::string_view nameOrText, double seconds);
    static bool Hold(SceneObject* object, double seconds);
    static void TapAt(Vec2 screen);
    static void Drag(Vec2 from, Vec2 to, double seconds = 0.2);
    static bool DragOn(std::string_view name, Vec2 distance, double seconds = 0.2);
    /// In the place of what stood in the field.
    static bool Type(std::string_view field, std::string_view text);
    static void Back();

    /// Whether it shows: active, not transparent, on the screen.
    static bool Shows(std::string_view nameOrText);
    static SceneObject* Find(std::string_view nameOrText, bool mustShow = true);
    /// What a press would reach now, lowermost first.
    static std::vector<SceneObject*> FreeObjects();
    /// The same, as paths with their texts.
    static std::vector<std::string> FreeButtons();
    /// The screen as text: what shows, which buttons are free. Printed when a test's wait fails.
    static std::string Describe();
};

}  // namespace engine
