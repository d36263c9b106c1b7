#include <SDL.h>

#include <cstdio>
#include <cstring>

#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Picture.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

/// On a display that nobody sees, and that takes half of the screen's size.
class WindowTest : public WorldTest {
protected:
    WindowTest() {
        display = popen("exec Xvfb -displayfd 1 -terminate -nolisten tcp -screen 0 720x680x24 2>/dev/null", "r");
        char number[16] = "";
        if (display && std::fgets(number, sizeof number, display))
            setenv("DISPLAY", (':' + std::string(number, std::strcspn(number, "\n"))).c_str(), 1);
    }
    ~WindowTest() override {
        Picture::CloseWindow();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        unsetenv("DISPLAY");
        pclose(display);
    }
    /// The game's next frame sees it.
    void Happen(SDL_Event event) {
        SDL_PushEvent(&event);
        EXPECT_TRUE(Picture::ShowFrame());
        Step();
    }
    void Button(Uint32 type, Uint8 button, int x, int y) {
        SDL_Event event{.type = type};
        event.button.button = button, event.button.x = x, event.button.y = y;
        Happen(event);
    }
    void Press(Uint32 type, SDL_Keycode code, bool isRepeated = false) {
        SDL_Event event{.type = type};
        event.key.keysym.sym = code, event.key.repeat = isRepeated;
        Happen(event);
    }
    std::FILE* display;
};

TEST_F(WindowTest, TheGameFeelsWhatIsDoneInItsWindow) {
    ASSERT_TRUE(Picture::OpenWindow("Test")) << "scripts/setup installs what it needs";
    EXPECT_TRUE(Picture::ShowFrame());
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 90, 160);
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].position, Vec2(180, 960));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
    SDL_Event motion{.type = SDL_MOUSEMOTION};
    motion.motion.state = SDL_BUTTON_LMASK, motion.motion.x = 100, motion.motion.y = 160;
    Happen(motion);
    EXPECT_EQ(Input::Touches()[0].delta, Vec2(20, 0));
    Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 100, 160);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 0, 640);
    EXPECT_TRUE(Input::Touches().empty());
    EXPECT_TRUE(Input::MousePressed(1));
    EXPECT_EQ(Input::MousePosition(), Vec2(0, 0));
    Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT, 0, 640);

    const auto touch = [this](Uint32 type, SDL_FingerID number, float x) {
        SDL_Event event{.type = type};
        event.tfinger.fingerId = number, event.tfinger.x = x, event.tfinger.y = 0.25f;
        Happen(event);
    };
    const auto ids = [] {
        std::vector<int> all;
        for (const Touch& one : Input::Touches()) all.push_back(one.id);
        return all;
    };
    constexpr SDL_FingerID first = 41;  // many screens count their touches on and on
    touch(SDL_FINGERDOWN, first, 0.5f);
    ASSERT_EQ(ids(), std::vector{0});
    EXPECT_EQ(Input::Touches()[0].position, Vec2(360, 960));
    touch(SDL_FINGERDOWN, first + 1, 0.75f);
    EXPECT_EQ(ids(), (std::vector{0, 1}));
    touch(SDL_FINGERUP, first, 0.5f);
    touch(SDL_FINGERDOWN, first + 2, 0.25f);
    EXPECT_EQ(ids(), (std::vector{1, 0}));
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 0, 0);
    EXPECT_EQ(ids(), (std::vector{1, 0, 2}));
    Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 0, 0);
    for (int i = 1; i < 3; ++i) touch(SDL_FINGERUP, first + i, 0.5f);
    Step();
    EXPECT_TRUE(ids().empty());
    SDL_Event wheel{.type = SDL_MOUSEWHEEL};
    wheel.wheel.preciseY = -1.5f;
    Happen(wheel);
    EXPECT_EQ(Input::Wheel(), -1.5f);

    const std::pair<SDL_Keycode, Key> keys[] = {
        {SDLK_a, Key::A},
        {SDLK_z, Key::Z},
        {SDLK_ESCAPE, Key::Back},
        {SDLK_KP_ENTER, Key::Enter},
        {SDLK_BACKSPACE, Key::Backspace},
        {SDLK_SPACE, Key::Space},
        {SDLK_LEFT, Key::Left},
        {SDLK_DOWN, Key::Down},
        {SDLK_F5, Key::Other}};
    for (const auto& [code, key] : keys) {
        Press(SDL_KEYDOWN, code);
        EXPECT_TRUE(Input::KeyPressed(key)) << SDL_GetKeyName(code);
        Press(SDL_KEYDOWN, code, true);
        EXPECT_FALSE(Input::KeyPressed(key)) << SDL_GetKeyName(code);
        Step();
        EXPECT_EQ(Input::KeyPressed(key), key == Key::Backspace) << SDL_GetKeyName(code);
        Press(SDL_KEYUP, code);
        EXPECT_FALSE(Input::KeyDown(key)) << SDL_GetKeyName(code);
    }
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 90, 160);
    SDL_Event away{.type = SDL_WINDOWEVENT};
    away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    Happen(away);
    Step();
    EXPECT_TRUE(Input::Touches().empty()) << "nobody hears when it is let go";

    SDL_Event text{.type = SDL_TEXTINPUT};
    std::snprintf(text.text.text, sizeof text.text.text, "é");
    Happen(text);
    EXPECT_EQ(Input::TypedText(), "é");

    SDL_Event paste{.type = SDL_KEYDOWN};
    paste.key.keysym.sym = SDLK_v, paste.key.keysym.mod = KMOD_LCTRL;
    for (const char* time : {"first", "second"}) {
        SDL_SetClipboardText("from elsewhere");
        Device::Get().Copy("000000042");
        EXPECT_TRUE(Picture::ShowFrame());
        Happen(paste);
        EXPECT_EQ(Input::TypedText(), "000000042") << "the " << time << " time";
    }

    // Above and below the picture there may be room.
    SDL_Window* window = nullptr;
    for (Uint32 id = 1; id < 9 && !window; ++id) window = SDL_GetWindowFromID(id);
    ASSERT_TRUE(window);
    SDL_SetWindowSize(window, 340, 640);
    EXPECT_TRUE(Picture::ShowFrame());
    Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 170, 320);
    ASSERT_FALSE(Input::Touches().empty());
    EXPECT_LT(Length(Input::Touches()[0].position - Vec2(360, 640)), 3) << "its middle";

    SDL_Event end{.type = SDL_QUIT};
    SDL_PushEvent(&end);
    EXPECT_FALSE(Picture::ShowFrame());
}

}  // namespace
