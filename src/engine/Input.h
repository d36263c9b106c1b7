#pragma once
// What the player's hands do. The window fills it, or a script does (Driver.h); the game only reads.

#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };
struct Touch {
    int id = 0;      // the lowest free one as it began, since many controls hear of the first finger alone
    int number = 0;  // the system's own: many screens count on and on
    Vec2 position{0, 0}, delta{0, 0};  // pixels from the lower left
    TouchPhase phase = TouchPhase::Began;
};

enum class Key {
    Back, Enter, Backspace, Space, Tab, Left, Right, Up, Down,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Other
};
enum class Orientation { Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, FaceUp, FaceDown };

/// An ended touch stays listed for one frame. The first touch also counts as the mouse's left button.
struct Input {
    static const std::vector<Touch>& Touches();
    static bool MouseDown(int button);     // is held; 0 left, 1 right, 2 middle
    static bool MousePressed(int button);  // went down in this frame
    static bool MouseReleased(int button);
    static Vec2 MousePosition();
    static float Wheel();
    static bool KeyDown(Key key);
    static bool KeyPressed(Key key);
    static const std::string& TypedText();  // in this frame
    /// Whoever it was meant for has taken it: nobody else hears of it.
    static void Take(Key key);

    // --- for the window and for scripts: taken over at the next frame. A press and its release never share one, so
    // that whoever looks once a frame sees both.
    static void FeedTouch(int number, Vec2 position, TouchPhase phase);
    static void FeedMouse(int button, bool down, Vec2 position);
    static void FeedMouseMove(Vec2 position);
    static void FeedWheel(float amount);
    static void FeedKey(Key key, bool down);
    static void FeedText(std::string text);  // typed into the selected input field
    static void Reset();
};

/// The phone's own keyboard, over the screen. While it is open, typed text goes into it and nowhere else; Enter ends
/// it, and so does Back, which gives it up. Opening another gives up the first.
class ScreenKeyboard {
public:
    static std::shared_ptr<ScreenKeyboard> Open(std::string text);
    static bool IsVisible();
    static float Height();  // the pixels that it covers, from the bottom
    const std::string& Text() const { return text; }
    void SetText(std::string value) { text = std::move(value); }
    /// Given up counts, too.
    bool IsDone() const { return isDone; }
    bool IsCancelled() const { return isCancelled; }
    void Close() { isDone = true; }

private:
    friend void UpdateInput();
    std::string text;
    bool isDone = false, isCancelled = false;
};

/// The screen as the game sees it. Tests set it; the window follows it.
struct Screen {
    static int Width();
    static int Height();
    static Rect Area();  // in pixels, like its size
    static void SetSize(int width, int height);
    static bool IsFullScreen();
    static void SetFullScreen(bool value);
    static float Dpi();
    static void SetDpi(float value);
    /// Flat things are measured in units, at least 720 across and 1280 up the screen: pixels for each of them.
    static float UnitScale();
    static Rect SafeArea();  // the whole screen until set
    static void SetSafeArea(Rect area);
    static Orientation GetOrientation();
    static void SetOrientation(Orientation value);
};

}  // namespace engine
