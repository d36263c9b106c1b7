#include "engine/Letters.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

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

/// One may be missing or damaged. Letters come ten times as fast from memory as from a file.
TTF_Font* OpenFirst(std::initializer_list<const char*> paths, int height) {
    for (const char* path : paths) {
        std::size_t size = 0;
        void* all = SDL_LoadFile((std::string("/usr/share/fonts/") + path).c_str(), &size);
        if (!all) continue;
        if (TTF_Font* font = TTF_OpenFontRW(SDL_RWFromConstMem(all, static_cast<int>(size)), 1, height)) return font;
        SDL_free(all);
    }
    return nullptr;
}

/// The last of these has what the others lack, such as arrows.
constexpr std::array Faces{"opentype/mplus/Mplus1-Medium.otf", "opentype/mplus/Mplus1-Bold.otf",
                           "opentype/mplus/Mplus1-ExtraBold.otf", "truetype/dejavu/DejaVuSans.ttf"};
constexpr std::size_t OtherSigns = Faces.size() - 1;

/// One for all sizes: names grow as their owners come nearer, and opening another takes as long as half a picture.
TTF_Font* Font(int height, std::size_t face, int edge) {
    struct Open {
        TTF_Font* font = nullptr;
        bool isTried = false;
        int height = 0, edge = 0;
    };
    static std::array<Open, Faces.size()> fonts;
    Open& open = fonts[face];
    if (!std::exchange(open.isTried, true))
        open.font = TTF_Init() != 0 ? nullptr : OpenFirst({Faces[face], Faces[OtherSigns]}, height);
    if (!open.font) {
        static bool isTold = false;
        if (!std::exchange(isTold, true))
            LogWarning("pictures have no texts: install fonts-mplus and fonts-dejavu-core");
        return nullptr;
    }
    if (std::exchange(open.height, height) != height) TTF_SetFontSize(open.font, height);
    if (std::exchange(open.edge, edge) != edge) TTF_SetFontOutline(open.font, edge);
    return open.font;
}

struct Run {
    TTF_Font* font;
    std::string text;
};
/// What one font can write at once.
std::vector<Run> Runs(std::string_view line, int height, Weight weight, int edge) {
    TTF_Font* own = Font(height, static_cast<std::size_t>(weight), edge);
    std::vector<Run> runs;
    if (!own) return runs;
    for (std::size_t at = 0; at < line.size();) {
        const auto first = static_cast<unsigned char>(line[at]);
        const std::size_t length = std::min<std::size_t>(
            first < 0xC0   ? 1
            : first < 0xE0 ? 2
            : first < 0xF0 ? 3
                           : 4,
            line.size() - at);
        Uint32 letter = length == 1 ? first : first & (0x7F >> length);
        for (std::size_t i = 1; i < length; ++i)
            letter = letter << 6 | (static_cast<unsigned char>(line[at + i]) & 0x3F);
        std::string written(line.substr(at, length));
        bool isOwn = letter < 0x80 || TTF_GlyphIsProvided32(own, letter);
        // Of many usual signs, such as "％", the fonts lack the wide form, which says the same.
        if (constexpr Uint32 wide = 0xFF01, lastWide = 0xFF5E; !isOwn && letter >= wide && letter <= lastWide) {
            written = static_cast<char>(letter - wide + '!');
            isOwn = true;
        }
        TTF_Font* font = isOwn ? nullptr : Font(height, OtherSigns, edge);
        if (!font) font = own;  // a box for what nobody can write, rather than no line at all
        if (runs.empty() || runs.back().font != font) runs.push_back({font, ""});
        runs.back().text += written;
        at += length;
    }
    return runs;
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

/// One behind the other, on one line.
std::unique_ptr<Bitmap> Render(const std::vector<Run>& runs) {
    if (runs.size() == 1) return Render(runs[0].font, runs[0].text);
    std::vector<std::unique_ptr<Bitmap>> parts;
    int width = 0, ascent = 0, below = 0, edges = 0;
    for (const Run& run : runs) {
        edges = 2 * TTF_GetFontOutline(run.font);
        parts.push_back(Render(run.font, run.text));
        // Some signs have no width, such as the invisible spaces in pasted text.
        if (!parts.back()) parts.back() = std::make_unique<Bitmap>();
        width += std::max(parts.back()->width - edges, 0);
        ascent = std::max(ascent, TTF_FontAscent(run.font));
        below = std::max(below, parts.back()->height - TTF_FontAscent(run.font));
    }
    if (width == 0) return nullptr;
    auto all = std::make_unique<Bitmap>(width + edges, ascent + below);
    for (const auto& part : parts) all->id = std::max(all->id, part->id);
    int x = 0;
    for (std::size_t i = 0; i < parts.size(); x += std::max(parts[i++]->width - edges, 0))
        for (int y = 0; y < parts[i]->height; ++y) {
            const auto from = parts[i]->pixels.begin() + static_cast<std::ptrdiff_t>(y) * parts[i]->width;
            const auto to = all->pixels.begin() +
                            static_cast<std::ptrdiff_t>(y + ascent - TTF_FontAscent(runs[i].font)) * all->width + x;
            std::transform(from, from + parts[i]->width, to, to, [](Pixel a, Pixel b) { return std::max(a, b); });
        }
    return all;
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
        TTF_Font* found = TTF_Init() != 0 ? nullptr : OpenFirst({"truetype/noto/NotoColorEmoji.ttf"}, PictographSize);
        if (!found) LogWarning("pictures have no pictographs: install the package fonts-noto-color-emoji");
        return found;
    }();
    return Keep(Sources, std::string(pictograph), [&] { return Render(font, pictograph); });
}

}  // namespace

static std::string KeyOf(std::string_view line, int height, Weight weight, int edge) {
    std::string key{
        static_cast<char>(weight), static_cast<char>(edge), static_cast<char>(height), static_cast<char>(height >> 8)};
    return key.append(line);
}

const Bitmap* Letters::Line(std::string_view line, int height, Weight weight, int edge) {
    if (line.empty() || height < 4) return nullptr;
    return Keep(Lines, KeyOf(line, height, weight, edge), [&] { return Render(Runs(line, height, weight, edge)); });
}

float Letters::Width(std::string_view line, int height, Weight weight) {
    static auto& known = *new std::unordered_map<std::string, int>;
    if (line.empty() || height < 4) return 0;
    if (known.size() > 4 * MostKept) known.clear();
    const auto [width, isNew] = known.try_emplace(KeyOf(line, height, weight, 0), 0);
    for (const Run& run : isNew ? Runs(line, height, weight, 0) : std::vector<Run>()) {
        int part = 0;
        TTF_SizeUTF8(run.font, run.text.c_str(), &part, nullptr);
        width->second += part;
    }
    return static_cast<float>(width->second);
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
