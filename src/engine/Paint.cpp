#include "engine/Paint.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <memory>
#include <unordered_map>

#include "engine/Input.h"
#include "engine/Log.h"

namespace engine {

namespace {

template <auto End>
struct Ender {
    template <class T>
    void operator()(T* thing) const {
        End(thing);
    }
};
template <class T, auto End>
using Owned = std::unique_ptr<T, Ender<End>>;

constexpr std::size_t MostWritings = 2000;

struct Sheet {
    Owned<SDL_Surface, SDL_FreeSurface> surface;
    Owned<SDL_Renderer, SDL_DestroyRenderer> renderer;
    std::unordered_map<std::string, Owned<SDL_Texture, SDL_DestroyTexture>> writings;  // by height and text
    float scale = 1;  // its pixels for one of the screen
};
/// Never destroyed: the library may be gone before it at the program's end.
Sheet& GetSheet() {
    static Sheet& sheet = *new Sheet;
    return sheet;
}

std::string FindFont() {
    for (const char* path :
         {"opentype/ipafont-gothic/ipag.ttf", "truetype/ipafont-gothic/ipag.ttf", "truetype/fonts-japanese-gothic.ttf",
          "truetype/fonts-japanese-mincho.ttf", "truetype/dejavu/DejaVuSans.ttf"}) {
        std::error_code failed;
        const std::string full = std::string("/usr/share/fonts/") + path;
        if (std::filesystem::exists(full, failed)) return full;
    }
    return "";
}

TTF_Font* Font(int height) {
    static const std::string path = [] {
        std::string found = TTF_Init() == 0 ? FindFont() : "";
        if (found.empty()) LogWarning("pictures have no texts: install the package fonts-ipafont-gothic");
        return found;
    }();
    static auto& fonts = *new std::map<int, TTF_Font*>;
    if (path.empty()) return nullptr;
    const auto [font, isNew] = fonts.try_emplace(height, nullptr);
    if (isNew) font->second = TTF_OpenFont(path.c_str(), height);
    return font->second;
}

/// From pixels of the screen, upwards, to those of the sheet, downwards.
SDL_FRect ToSheet(Rect box) {
    const Sheet& sheet = GetSheet();
    const float height = static_cast<float>(sheet.surface->h);
    return {box.x * sheet.scale, height - (box.y + box.height) * sheet.scale, box.width * sheet.scale,
            box.height * sheet.scale};
}

SDL_Renderer* With(Color color) {
    SDL_Renderer* renderer = GetSheet().renderer.get();
    const auto byte = [](float part) { return static_cast<Uint8>(std::lround(Clamp01(part) * 255)); };
    SDL_SetRenderDrawColor(renderer, byte(color.r), byte(color.g), byte(color.b), byte(color.a));
    return renderer;
}

SDL_Texture* Writing(std::string_view line, int height) {
    Sheet& sheet = GetSheet();
    if (sheet.writings.size() > MostWritings) sheet.writings.clear();
    std::string key = std::to_string(height) + ' ' + std::string(line);
    const auto found = sheet.writings.find(key);
    if (found != sheet.writings.end()) return found->second.get();
    TTF_Font* font = Font(height);
    if (!font) return nullptr;
    const Owned<SDL_Surface, SDL_FreeSurface> drawn(
        TTF_RenderUTF8_Blended(font, std::string(line).c_str(), {255, 255, 255, 255}));
    SDL_Texture* texture = drawn ? SDL_CreateTextureFromSurface(sheet.renderer.get(), drawn.get()) : nullptr;
    sheet.writings[std::move(key)].reset(texture);
    return texture;
}

}  // namespace

bool Paint::Begin(int width, int height, Color background) {
    Sheet& sheet = GetSheet();
    if (!sheet.surface || sheet.surface->w != width || sheet.surface->h != height) {
        sheet.writings.clear();
        sheet.renderer.reset();
        sheet.surface.reset(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888));
        if (sheet.surface) sheet.renderer.reset(SDL_CreateSoftwareRenderer(sheet.surface.get()));
        if (!sheet.renderer) {
            LogError(std::string("no picture can be drawn: ") + SDL_GetError());
            sheet.surface.reset();
            return false;
        }
        SDL_SetRenderDrawBlendMode(sheet.renderer.get(), SDL_BLENDMODE_BLEND);
    }
    sheet.scale = static_cast<float>(width) / static_cast<float>(Screen::Width());
    SDL_RenderSetClipRect(sheet.renderer.get(), nullptr);
    SDL_RenderClear(With(background));
    return true;
}

SDL_Surface* Paint::Finish() {
    SDL_RenderFlush(GetSheet().renderer.get());
    return GetSheet().surface.get();
}

void Paint::SetClip(Rect clip) {
    const SDL_FRect box = ToSheet(clip);
    const int x = static_cast<int>(std::floor(box.x)), y = static_cast<int>(std::floor(box.y));
    const SDL_Rect whole{x, y, static_cast<int>(std::ceil(box.x + box.w)) - x,
                         static_cast<int>(std::ceil(box.y + box.h)) - y};
    SDL_RenderSetClipRect(GetSheet().renderer.get(), &whole);
}

void PictureArea::Fill(Rect box, Color color) {
    const SDL_FRect place = ToSheet(box);
    if (color.a > 0 && box.width > 0 && box.height > 0) SDL_RenderFillRectF(With(color), &place);
}

void PictureArea::Frame(Rect box, Color color, float width) {
    width = std::max(width, 1 / GetSheet().scale);
    Fill({box.x, box.y, box.width, width}, color);
    Fill({box.x, box.y + box.height - width, box.width, width}, color);
    Fill({box.x, box.y + width, width, box.height - 2 * width}, color);
    Fill({box.x + box.width - width, box.y + width, width, box.height - 2 * width}, color);
}

void PictureArea::Line(Vec2 from, Vec2 to, Color color) {
    const SDL_FRect a = ToSheet({from.x, from.y, 0, 0}), b = ToSheet({to.x, to.y, 0, 0});
    SDL_RenderDrawLineF(With(color), a.x, a.y, b.x, b.y);
}

void PictureArea::Disc(Vec2 middle, float radius, Color color) {
    const float row = 1 / GetSheet().scale;
    for (float y = -radius + row / 2; y < radius; y += row) {
        const float half = std::sqrt(radius * radius - y * y);
        Fill({middle.x - half, middle.y + y - row / 2, 2 * half, row}, color);
    }
}

void PictureArea::Write(std::string_view line, Vec2 at, Vec2 anchor, float height, Color color) {
    const int pixels = std::min(static_cast<int>(std::lround(height * GetSheet().scale)), 400);
    SDL_Texture* writing = line.empty() || pixels < 4 ? nullptr : Writing(line, pixels);
    int width = 0, tall = 0;
    if (!writing || SDL_QueryTexture(writing, nullptr, nullptr, &width, &tall) != 0) return;
    const SDL_FRect point = ToSheet({at.x, at.y, 0, 0});
    const SDL_FRect place{std::round(point.x - static_cast<float>(width) * anchor.x),
                          std::round(point.y - static_cast<float>(tall) * (1 - anchor.y)), static_cast<float>(width),
                          static_cast<float>(tall)};
    const auto byte = [](float part) { return static_cast<Uint8>(std::lround(Clamp01(part) * 255)); };
    SDL_SetTextureColorMod(writing, byte(color.r), byte(color.g), byte(color.b));
    SDL_SetTextureAlphaMod(writing, byte(color.a));
    SDL_RenderCopyF(GetSheet().renderer.get(), writing, nullptr, &place);
}

}  // namespace engine
