#pragma once

#include <cstdint>
#include <utility>

#include "engine/Callback.h"

namespace engine {
class SceneObject;
class TweenHandle;
}  // namespace engine

/// Its place in the one list of what lies open over the screens: dialogs, profiles, logs, details, panels, pages.
/// Whatever opens keeps one as its member; it is in the list until it leaves, is replaced or goes.
///
///   open = OpenWindow(Object(), Bind(this, &ProfileUI::Close));   ...   open.Leave(Play(Scale(...)));
class OpenWindow {
public:
    OpenWindow() = default;
    /// `close` is what the window's own close button does, for the back key; without one that key does nothing while
    /// the window is uppermost. `takeAway` closes it at once, because what lies below goes; without one it stays until
    /// it was answered. Both answer whoever opened it.
    /// What opens is drawn above all that is open already, header and footer included. What the header's "Back" closes
    /// takes the header up with it; the last stays where it hangs.
    enum class Layer { Uppermost, BelowHeader, Own };
    explicit OpenWindow(engine::SceneObject* window, engine::Action close, engine::Action takeAway = nullptr,
                        Layer layer = Layer::Uppermost);
    OpenWindow(OpenWindow&& other) noexcept : id(std::exchange(other.id, 0)) {}
    OpenWindow& operator=(OpenWindow other) noexcept { return std::swap(id, other.id), *this; }
    ~OpenWindow() { Leave(); }
    void Leave();
    /// It has been answered: while that animation closes it, it still covers what lies below, but neither the back key
    /// nor a finger does anything in it any more.
    void Leave(const engine::TweenHandle& closing);
    bool IsOpen() const { return id != 0; }

    /// The newest that shows, of the highest canvas; none if nothing lies open. Windows of a screen that is hidden
    /// don't count.
    static engine::SceneObject* Uppermost();
    /// The back key: closes that one. False if nothing lies open.
    static bool CloseUppermost();
    /// Above what has opened since, also as it is drawn. Nothing if it isn't open.
    static void Raise(engine::SceneObject* window);
    /// Takes away all that can be, also what is hidden, from the newest to the oldest.
    static void TakeAwayAll() { TakeAway(nullptr); }
    /// For a screen that is left: takes away what lies open below it, and presses the close button of what can't be.
    static void CloseBelow(const engine::SceneObject& screen) { TakeAway(&screen); }

    /// Puts an object above all that is open, wherever it hangs. Fades lie below it, locks above.
    static void Lift(engine::SceneObject* window);

private:
    static void TakeAway(const engine::SceneObject* screen);

    std::uint32_t id = 0;
};
