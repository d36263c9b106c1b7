#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <utility>

#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Paint.h"
#include "engine/Picture.h"
#include "engine/RendererSheet.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace engine {

namespace {

SDL_Window* window = nullptr;
SDL_Renderer* renderer = nullptr;  // none without a graphics card
std::unique_ptr<RendererSheet> onCard;
SDL_Rect picture;  // where it lies in the window

/// Not a driver that draws for nobody.
bool HasDisplay() {
    static const bool has = [] {
        if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;  // the library would complain
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        // There can be no Wayland then, and its library complains to the player.
        if (!std::getenv("XDG_RUNTIME_DIR")) SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");
        // The variable may come from a session of another kind.
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 && unsetenv("SDL_VIDEODRIVER") == 0 &&
            SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
            return false;
        const std::string_view driver = SDL_GetCurrentVideoDriver();
        const bool shows = driver != "dummy" && driver != "offscreen" && driver != "evdev" && driver != "KMSDRM";
        if (!shows) SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return shows;
    }();
    return has;
}

/// As large as fits into the given room, in the proportions of the screen.
SDL_Rect Fit(int width, int height) {
    const float scale = std::min(static_cast<float>(width) / static_cast<float>(Screen::Width()),
                                 static_cast<float>(height) / static_cast<float>(Screen::Height()));
    const int w = std::max(static_cast<int>(static_cast<float>(Screen::Width()) * scale), 1);
    const int h = std::max(static_cast<int>(static_cast<float>(Screen::Height()) * scale), 1);
    return {(width - w) / 2, (height - h) / 2, w, h};
}

/// Some programs play a graphics card, and need more time for it than the game itself does.
bool IsRealCard(SDL_Renderer* made) {
    SDL_RendererInfo info{};
    if (!made || SDL_GetRendererInfo(made, &info) != 0 || !(info.flags & SDL_RENDERER_ACCELERATED)) return false;
    using GetText = const unsigned char* (*)(unsigned);
    constexpr unsigned nameOfCard = 0x1F01;
    const auto getText = reinterpret_cast<GetText>(SDL_GL_GetProcAddress("glGetString"));
    const auto* text = std::string_view(info.name).starts_with("opengl") && getText ? getText(nameOfCard) : nullptr;
    const std::string card = text ? reinterpret_cast<const char*>(text) : "";
    return card.find("llvmpipe") == card.npos && card.find("softpipe") == card.npos &&
           card.find("Software") == card.npos;
}

void MakeWindow(const std::string& title, SDL_Rect size) {
    window = SDL_CreateWindow(
        title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.w, size.h, SDL_WINDOW_RESIZABLE);
    if (!window) LogError(std::string("can't open a window: ") + SDL_GetError());
}

Vec2 ToScreen(float x, float y) {
    const float scale = static_cast<float>(Screen::Width()) / static_cast<float>(std::max(picture.w, 1));
    return {(x - static_cast<float>(picture.x)) * scale,
            static_cast<float>(Screen::Height()) - (y - static_cast<float>(picture.y)) * scale};
}

Key ToKey(SDL_Keycode code) {
    if (code >= SDLK_a && code <= SDLK_z) return static_cast<Key>(static_cast<int>(Key::A) + code - SDLK_a);
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Enter;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_SPACE: return Key::Space;
        case SDLK_TAB: return Key::Tab;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_UP: return Key::Up;
        case SDLK_DOWN: return Key::Down;
        default: return Key::Other;
    }
}

/// The game is made for a finger, so the mouse's left button is one, and none that a touch screen has.
constexpr int LeftButton = -1;

void Feed(const SDL_Event& event) {
    const auto mouse = [](int x, int y) { return ToScreen(static_cast<float>(x), static_cast<float>(y)); };
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            const bool down = event.type == SDL_MOUSEBUTTONDOWN;
            const Vec2 at = mouse(event.button.x, event.button.y);
            if (event.button.button == SDL_BUTTON_LEFT)
                Input::FeedTouch(LeftButton, at, down ? TouchPhase::Began : TouchPhase::Ended);
            else if (event.button.button == SDL_BUTTON_RIGHT) Input::FeedMouse(1, down, at);
            else if (event.button.button == SDL_BUTTON_MIDDLE) Input::FeedMouse(2, down, at);
            break;
        }
        case SDL_MOUSEMOTION:
            if (event.motion.state & SDL_BUTTON_LMASK)
                Input::FeedTouch(LeftButton, mouse(event.motion.x, event.motion.y), TouchPhase::Moved);
            else if (event.motion.state) Input::FeedMouseMove(mouse(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            Input::FeedMouseMove(mouse(x, y));
            Input::FeedWheel(event.wheel.preciseY);
            break;
        }
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION: {
            int width = 0, height = 0;
            SDL_GetWindowSize(window, &width, &height);
            const SDL_TouchFingerEvent& finger = event.tfinger;
            const Vec2 at = ToScreen(finger.x * static_cast<float>(width), finger.y * static_cast<float>(height));
            const TouchPhase lifted = event.type == SDL_FINGERUP ? TouchPhase::Ended : TouchPhase::Moved;
            Input::FeedTouch(
                static_cast<int>(finger.fingerId), at, event.type == SDL_FINGERDOWN ? TouchPhase::Began : lifted);
            break;
        }
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) World::Get().Pause(true);
            else if (event.window.event == SDL_WINDOWEVENT_RESTORED) World::Get().Pause(false);
            // A button that is let go over another window, or while this one is away, is never heard of.
            else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
                Input::FeedTouch(LeftButton, Input::MousePosition(), TouchPhase::Canceled);
            break;
        case SDL_KEYDOWN:
            if (event.key.keysym.sym == SDLK_v && event.key.keysym.mod & KMOD_CTRL) {
                const std::unique_ptr<char, void (*)(void*)> pasted(SDL_GetClipboardText(), SDL_free);
                Input::FeedText(std::string(Trim(pasted.get())));
                break;
            }
            [[fallthrough]];
        case SDL_KEYUP: {
            const Key key = ToKey(event.key.keysym.sym);
            // A held key goes on deleting, but does nothing else twice.
            if (event.key.repeat && key != Key::Backspace) break;
            if (event.key.repeat) Input::FeedKey(key, false);
            Input::FeedKey(key, event.type == SDL_KEYDOWN);
            break;
        }
        case SDL_TEXTINPUT: Input::FeedText(event.text.text); break;
        default: break;
    }
}

}  // namespace

bool Picture::CanOpenWindow() { return HasDisplay(); }

bool Picture::OpenWindow(const std::string& title) {
    if (window) return true;
    if (!HasDisplay()) return false;
    SDL_Rect room{0, 0, Screen::Width(), Screen::Height()};
    SDL_GetDisplayUsableBounds(0, &room);
    // Some of the height goes to the window's title. On a large screen the game's own size would be small.
    const SDL_Rect size = Fit(room.w, std::min(room.h - 40, std::max(room.h * 3 / 4, Screen::Height())));
    // The edges of shapes are smooth only so.
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, 1);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, 4);
    MakeWindow(title, size);
    renderer = window ? SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED) : nullptr;
    if (IsRealCard(renderer)) {
        onCard = std::make_unique<RendererSheet>(renderer);
        Device::Get().hasGraphicsCard = true;
    } else if (renderer) {
        // What a renderer had is no longer to be drawn on.
        SDL_DestroyRenderer(std::exchange(renderer, nullptr));
        SDL_DestroyWindow(window);
        // Else the finished picture would go through the same program that plays a card, on all cores. Wayland has no
        // other way.
        if (SDL_GetCurrentVideoDriver() == std::string_view("x11")) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        SDL_GL_ResetAttributes();  // smooth edges would take such a program three times as long
        MakeWindow(title, size);
    }
    picture = {0, 0, size.w, size.h};
    SDL_StartTextInput();
    return window != nullptr;
}

bool Picture::ShowFrame() {
    if (!window) return false;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT) return false;
        Feed(event);
    }
    if (Device& device = Device::Get(); std::exchange(device.hasCopied, false))
        SDL_SetClipboardText(device.clipboard.c_str());
    if (onCard) {
        int width = 0, height = 0;
        if (SDL_GetRendererOutputSize(renderer, &width, &height) != 0 || width == 0 || height == 0) return true;
        picture = Fit(width, height);
        onCard->Begin(picture);
        Paint::DrawScreen(*onCard, true);
        onCard->Show();
        return true;
    }
    SDL_Surface* const shown = SDL_GetWindowSurface(window);
    if (!shown) return true;  // it is minimised
    // A screen that keeps its colours in another way, as remote ones often do, gets a copy.
    const bool isOwnKind = shown->format->BytesPerPixel == sizeof(Pixel) && shown->format->Rmask == 0xFF0000;
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> copied(
        isOwnKind ? nullptr : SDL_CreateRGBSurfaceWithFormat(0, shown->w, shown->h, 32, SDL_PIXELFORMAT_RGB888),
        SDL_FreeSurface);
    SDL_Surface* const target = isOwnKind ? shown : copied.get();
    if (!target) return true;
    picture = Fit(target->w, target->h);
    if (picture.w != target->w || picture.h != target->h) SDL_FillRect(target, nullptr, 0);
    const int pitch = target->pitch / static_cast<int>(sizeof(Pixel));
    Pixel* corner = static_cast<Pixel*>(target->pixels) + static_cast<std::ptrdiff_t>(picture.y) * pitch + picture.x;
    constexpr int most = 5;  // quarters of the game's own width, which is less in a lower quality
    if (picture.w * 4 <= Screen::Width() * most) {
        MemorySheet sheet(corner, picture.w, picture.h, pitch);
        Paint::DrawScreen(sheet, true);
    } else {  // the processor would take too long for each pixel of a large screen
        static Bitmap own;
        if (own.width != Screen::Width() || own.height != Screen::Height())
            own = Bitmap(Screen::Width(), Screen::Height());
        MemorySheet sheet(own.pixels.data(), own.width, own.height, own.width);
        Paint::DrawScreen(sheet, true);
        Enlarge(own, corner, picture.w, picture.h, pitch);
    }
    if (copied) SDL_BlitSurface(target, nullptr, shown, nullptr);
    SDL_UpdateWindowSurface(window);
    return true;
}

void Picture::CloseWindow() {
    if (!window) return;
    onCard.reset();
    if (renderer) SDL_DestroyRenderer(std::exchange(renderer, nullptr));
    SDL_DestroyWindow(window);
    window = nullptr;
}

}  // namespace engine
