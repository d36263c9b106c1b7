/*
 * Paints shapes and pictures through an SDL renderer. A frame runs from Begin, which clears the
 * window and sets the viewport, through clips, fills and copies, to Show, which presents it.
 * Shapes are cut into triangles in scratch lists that are reused from call to call. Textures are
 * made on first use, kept by picture id and stamped with the frame counter, so that those long out
 * of use can be destroyed.
 */
#include "engine/RendererSheet.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace engine {

namespace {

// Both the age at which a texture goes and the interval between sweeps. One last used in frame 1
// survives the sweep at 300, since 301 > 300, and goes at 600.
constexpr std::uint64_t FramesToKeep = 300;

// Clamped first, as a part above 1 would not fit in a byte; 0.5 gives 127.5 and rounds to 128.
SDL_Color ToSdl(Color color) {
    const auto byte = [](float part) { return static_cast<Uint8>(std::lround(Clamp01(part) * 255)); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

/// Twice the area of the triangle; its sign tells which way it turns.
float Area(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// `way` is 1 or -1 and evens out the turning direction. The comparisons are strict, so a point on
// an edge is not inside and doesn't block a cut.
bool IsIn(Vec2 point, Vec2 a, Vec2 b, Vec2 c, float way) {
    return Area(a, b, point) * way > 0 && Area(b, c, point) * way > 0 && Area(c, a, point) * way > 0;
}

}  // namespace

// Fills `triangles` with indices into `corners`, at most two fewer triangles than corners; fewer
// than three corners leave it empty.
void CutIntoTriangles(std::span<const Vec2> corners, std::vector<int>& triangles) {
    triangles.clear();
    const auto at = [&](int i) { return corners[static_cast<std::size_t>(i)]; };
    std::vector<int> left(corners.size());
    std::iota(left.begin(), left.end(), 0);
    float whole = 0;
    // A fan from corner 0: the signed areas add up to that of the outline even where it bends
    // inwards, so the sign tells which way it turns.
    for (std::size_t i = 1; i + 1 < corners.size(); ++i) whole += Area(corners[0], corners[i], corners[i + 1]);
    const float way = whole < 0 ? -1.0f : 1.0f;
    // Round after round a corner that sticks out and holds no other is cut off.
    for (std::size_t tried = 0, i = 0; left.size() > 3 && tried <= left.size();) {
        const std::size_t count = left.size();
        const int a = left[(i + count - 1) % count], b = left[i % count], c = left[(i + 1) % count];
        const float area = Area(at(a), at(b), at(c)) * way;
        const bool isFree =
            area >= 0 && std::ranges::none_of(left, [&](int other) {
                return other != a && other != b && other != c && IsIn(at(other), at(a), at(b), at(c), way);
            });
        // `tried` counts refusals in a row. Once it exceeds the number of corners left, the loop
        // ends instead of going round forever, and the rest stays uncut.
        if (!isFree) {
            ++tried, ++i;
            continue;
        }
        // A corner on a straight edge has no area: it is dropped without a triangle.
        if (area > 0) triangles.insert(triangles.end(), {a, b, c});
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(i % count));
        tried = 0;
    }
    if (left.size() == 3) triangles.insert(triangles.end(), left.begin(), left.end());
}

// Must run while the renderer still exists, because destroying an SDL renderer frees its textures
// too.
RendererSheet::~RendererSheet() {
    for (const auto& [id, kept] : textures) SDL_DestroyTexture(kept.texture);
}

void RendererSheet::Begin(SDL_Rect picture) {
    ++frame;
    place = picture;
    SDL_RenderSetViewport(renderer, nullptr);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    // From here on coordinates count from the picture's top left, which is why Size() starts at 0,
    // 0.
    SDL_RenderSetViewport(renderer, &place);
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
}

void RendererSheet::Show() {
    SDL_RenderPresent(renderer);
    if (frame % FramesToKeep == 0) DropUnused();
}

void RendererSheet::DropUnused() {
    std::erase_if(textures, [this](const auto& entry) {
        if (entry.second.usedIn + FramesToKeep > frame) return false;
        SDL_DestroyTexture(entry.second.texture);
        return true;
    });
}

void RendererSheet::SetClip(PixelBox clip) {
    const int left = std::max(clip.left, 0), top = std::max(clip.top, 0);
    // An empty one would mean that there is none.
    const SDL_Rect box{left, top, std::max(std::min(clip.right, place.w) - left, 0),
                       std::max(std::min(clip.bottom, place.h) - top, 0)};
    // A real box just outside the viewport, so nothing drawn can pass it.
    const SDL_Rect nothing{-2, -2, 1, 1};
    SDL_RenderSetClipRect(renderer, box.w && box.h ? &box : &nothing);
}

void RendererSheet::Fill(PixelBox box, const Ink& ink) {
    if (box.right <= box.left || box.bottom <= box.top) return;
    // An uneven ink needs a colour for each corner, which the plain rectangle fill can't take.
    if (!ink.IsEven()) {
        const Vec2 least(box.left, box.top), most(box.right, box.bottom);
        return FillShape(std::array{least, Vec2(most.x, least.y), most, Vec2(least.x, most.y)}, ink);
    }
    const SDL_Color color = ToSdl(ink.top);
    const SDL_Rect whole{box.left, box.top, box.right - box.left, box.bottom - box.top};
    SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, color.a);
    SDL_RenderFillRect(renderer, &whole);
}

void RendererSheet::FillShape(std::span<const Vec2> corners, const Ink& ink) {
    if (corners.size() < 3) return;
    vertices.clear();
    // Vertices keep the order of the corners, so the triangle indices fit both. Ink is sampled at
    // the corners only and blended in between.
    for (const Vec2 corner : corners) vertices.push_back({{corner.x, corner.y}, ToSdl(ink.At(corner.y)), {0, 0}});
    CutIntoTriangles(corners, triangles);
    SDL_RenderGeometry(renderer, nullptr, vertices.data(), static_cast<int>(vertices.size()), triangles.data(),
                       static_cast<int>(triangles.size()));
}

SDL_Texture* RendererSheet::TextureOf(const Bitmap& picture) {
    // Source plus target times (1 - source alpha): colours must already be multiplied by their
    // alpha.
    static const SDL_BlendMode multiplied = SDL_ComposeCustomBlendMode(
        SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
        SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    const auto [entry, isNew] = textures.try_emplace(picture.id, Kept{nullptr, frame});
    entry->second.usedIn = frame;
    // Pixels are uploaded once for an id; later changes to them under the same id would not show.
    if (!isNew) return entry->second.texture;
    SDL_Texture* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, picture.width, picture.height);
    if (!texture) return nullptr;
    SDL_UpdateTexture(texture, nullptr, picture.pixels.data(), picture.width * static_cast<int>(sizeof(Pixel)));
    SDL_SetTextureBlendMode(texture, multiplied);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return entry->second.texture = texture;
}

void RendererSheet::Copy(const Bitmap& picture, const PicturePlace& at, Color tint) {
    SDL_Texture* texture = tint.a > 0 && !picture.pixels.empty() ? TextureOf(picture) : nullptr;
    if (!texture) return;
    // Multiplied to suit the texture's blend mode: white at alpha 0.5 becomes 128 in all four
    // parts.
    const SDL_Color color = ToSdl({Vec3(tint) * tint.a, tint.a});
    const auto corner = [&](Vec2 point, float u, float v) { return SDL_Vertex{{point.x, point.y}, color, {u, v}}; };
    // `right` and `down` are whole edges, so the picture may also be turned or slanted.
    const std::array four{corner(at.corner, 0, 0), corner(at.corner + at.right, 1, 0),
                          corner(at.corner + at.right + at.down, 1, 1), corner(at.corner + at.down, 0, 1)};
    static constexpr std::array order{0, 1, 2, 0, 2, 3};
    SDL_RenderGeometry(renderer, texture, four.data(), 4, order.data(), 6);
}

}  // namespace engine
