#include "engine/Letters.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/Log.h"

namespace engine {

namespace {

constexpr std::size_t MostKept = 2000;
constexpr int PictographSize = 109;  // the only one that the font has

using Pictures = std::unordered_map<std::string, std::unique_ptr<Bitmap>>;

/// Never destroyed, as the library may be gone before it at the program's end.
Pictures& Kept(int kind) {
    static Pictures* const all = new Pictures[3];
    return all[kind];
}
enum Kind { Lines, Sources, Pictographs };

std::string FirstThere(std::initializer_list<const char*> paths) {
    for (const char* path : paths) {
        std::error_code failed;
        std::string full = std::string("/usr/share/fonts/") + path;
        if (std::filesystem::exists(full, failed)) return full;
    }
    return "";
}

std::string FindFont(Weight weight) {
    static constexpr const char* own[] = {"opentype/mplus/Mplus1-Medium.otf", "opentype/mplus/Mplus1-Bold.otf",
                                          "opentype/mplus/Mplus1-ExtraBold.otf"};
    return TTF_Init() != 0 ? ""
                           : FirstThere({own[static_cast<int>(weight)], "opentype/ipafont-gothic/ipag.ttf",
                                         "truetype/fonts-japanese-gothic.ttf", "truetype/dejavu/DejaVuSans.ttf"});
}

TTF_Font* Font(int height, Weight weight, int edge) {
    static auto& fonts = *new std::map<std::tuple<int, Weight, int>, TTF_Font*>;
    const auto [font, isNew] = fonts.try_emplace({height, weight, edge}, nullptr);
    if (!isNew) return font->second;
    const std::string path = FindFont(weight);
    if (path.empty()) {
        static bool isTold = false;
        if (!std::exchange(isTold, true)) LogWarning("pictures have no texts: install the package fonts-mplus");
        return nullptr;
    }
    font->second = TTF_OpenFont(path.c_str(), height);
    if (font->second) TTF_SetFontOutline(font->second, edge);
    return font->second;
}

std::unique_ptr<Bitmap> Render(TTF_Font* font, std::string_view text) {
    static std::uint64_t made = 0;
    SDL_Surface* drawn = font ? TTF_RenderUTF8_Blended(font, std::string(text).c_str(), {255, 255, 255, 255}) : nullptr;
    if (!drawn) return nullptr;
    auto picture = std::make_unique<Bitmap>(drawn->w, drawn->h);
    picture->id = ++made;
    for (int y = 0; y < drawn->h; ++y) {
        const auto* from = reinterpret_cast<const Pixel*>(static_cast<const char*>(drawn->pixels) + y * drawn->pitch);
        Pixel* to = picture->pixels.data() + static_cast<std::ptrdiff_t>(y) * drawn->w;
        for (int x = 0; x < drawn->w; ++x) {
            const std::uint32_t alpha = from[x] >> 24;
            const auto part = [&](int shift) { return (from[x] >> shift & 255) * alpha / 255 << shift; };
            to[x] = alpha << 24 | part(16) | part(8) | part(0);
        }
    }
    SDL_FreeSurface(drawn);
    return picture;
}

template <class F>
const Bitmap* Keep(Kind kind, std::string key, F make) {
    Pictures& kept = Kept(kind);
    if (const auto found = kept.find(key); found != kept.end()) return found->second.get();
    if (kept.size() > MostKept) kept.clear();
    return (kept[std::move(key)] = make()).get();
}

const Bitmap* Source(std::string_view pictograph) {
    static TTF_Font* const font = [] {
        const std::string path = FirstThere({"truetype/noto/NotoColorEmoji.ttf"});
        TTF_Font* found = path.empty() || TTF_Init() != 0 ? nullptr : TTF_OpenFont(path.c_str(), PictographSize);
        if (!found) LogWarning("pictures have no pictographs: install the package fonts-noto-color-emoji");
        return found;
    }();
    return Keep(Sources, std::string(pictograph), [&] { return Render(font, pictograph); });
}

}  // namespace

const Bitmap* Letters::Line(std::string_view line, int height, Weight weight, int edge) {
    if (line.empty() || height < 4) return nullptr;
    std::string key{static_cast<char>(weight), static_cast<char>(edge), static_cast<char>(height),
                    static_cast<char>(height >> 8)};
    return Keep(Lines, key.append(line), [&] { return Render(Font(height, weight, edge), line); });
}

float Letters::Width(std::string_view line, int height, Weight weight) {
    int width = 0;
    TTF_Font* font = line.empty() || height < 4 ? nullptr : Font(height, weight, 0);
    if (font) TTF_SizeUTF8(font, std::string(line).c_str(), &width, nullptr);
    return static_cast<float>(width);
}

const Bitmap* Letters::Pictograph(std::string_view pictograph, float size, bool isFlipped, Color tint) {
    // Above some size only every twentieth part counts: what comes nearer would need a picture for each frame.
    const float step = std::max(1.0f, std::exp2(std::floor(std::log2(std::max(size, 1.0f)))) / 24);
    const int wanted = static_cast<int>(std::clamp(std::round(size / step) * step, 1.0f, 1024.0f));
    std::string key{static_cast<char>(wanted), static_cast<char>(wanted >> 8), isFlipped ? 'f' : ' '};
    if (tint.a > 0)
        for (int i = 0; i < 4; ++i) key += static_cast<char>(std::lround(tint[i] * 100) + 1);
    return Keep(Pictographs, key + ' ' + std::string(pictograph), [&]() -> std::unique_ptr<Bitmap> {
        static std::uint64_t made = std::uint64_t{1} << 40;
        const Bitmap* source = Source(pictograph);
        if (!source) return nullptr;
        const float scale = static_cast<float>(wanted) / static_cast<float>(std::max(source->width, source->height));
        const auto part = [scale](int length) {
            return static_cast<int>(std::lround(static_cast<float>(length) * scale));
        };
        Bitmap small = Shrink(*source, part(source->width), part(source->height));
        if (tint.a > 0) Tint(small, tint);
        if (isFlipped)
            for (auto row = small.pixels.begin(); row != small.pixels.end(); row += small.width)
                std::reverse(row, row + small.width);
        small.id = ++made;
        return std::make_unique<Bitmap>(std::move(small));
    });
}

}  // namespace engine
