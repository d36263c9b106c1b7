#include "engine/Paint.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Camera.h"
#include "engine/Letters.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Shown.h"
#include "engine/Theme.h"

namespace engine {

namespace {

constexpr Rect Everywhere{-1e6f, -1e6f, 2e6f, 2e6f};
constexpr std::size_t MostKeptPixels = 24'000'000;

struct Place {
    Sheet* sheet;
    Vec2 origin;  // of the sheet's lower left, on the screen
    float scale;  // its pixels for one of the screen
    float height;
    Rect clip = Everywhere;

    float X(float x) const { return (x - origin.x) * scale; }
    float Y(float y) const { return height - (y - origin.y) * scale; }
    Vec2 operator()(Vec2 at) const { return {X(at.x), Y(at.y)}; }
    static int Whole(float value) { return static_cast<int>(std::lround(std::clamp(value, -1e6f, 1e6f))); }
    PixelBox Pixels(Rect box) const {
        return {Whole(X(box.x)), Whole(Y(box.y + box.height)), Whole(X(box.x + box.width)), Whole(Y(box.y))};
    }
};
Place* target = nullptr;

Ink ToInk(Tone tone, float top, float bottom) { return {tone.high, tone.low, top, std::max(bottom, top + 0.01f)}; }

bool IsSeen(const Tone& tone) { return target && (tone.low.a > 0 || tone.high.a > 0); }

/// Fills a shape whose corners are pixels of the sheet already.
void FillShape(std::span<const Vec2> corners, Tone tone) {
    float top = corners[0].y, bottom = top;
    if (tone.low != tone.high)
        for (const Vec2 corner : corners) top = std::min(top, corner.y), bottom = std::max(bottom, corner.y);
    target->sheet->FillShape(corners, ToInk(tone, top, bottom));
}

/// A shape's corners, without a new piece of memory for each.
std::vector<Vec2>& Corners() {
    static std::vector<Vec2> corners;
    corners.clear();
    return corners;
}

/// Enough for a smooth edge.
int CornersOf(float radius) { return std::clamp(static_cast<int>(6 + std::sqrt(std::max(radius, 0.0f)) * 5), 10, 90); }

/// Goes round a circle of radius 1 in equal steps, without asking for the sine of each.
class Steps {
public:
    Steps(float from, float step)
        : point(std::cos(from), std::sin(from)), cosine(std::cos(step)), sine(std::sin(step)) {}
    Vec2 Next() {
        const Vec2 now = point;
        point = {now.x * cosine - now.y * sine, now.y * cosine + now.x * sine};
        return now;
    }

private:
    Vec2 point;
    float cosine, sine;
};

/// From one angle on, against the clock as it is seen.
void AddArc(std::vector<Vec2>& corners, Vec2 middle, float radius, float from, float angle) {
    const int count =
        std::max(static_cast<int>(static_cast<float>(CornersOf(radius)) * std::abs(angle) / FullCircle), 2);
    Steps steps(from, angle / static_cast<float>(count));
    for (int i = 0; i <= count; ++i) corners.push_back(middle + steps.Next() * Vec2(radius, -radius));
}

struct KeptPicture {
    Bitmap picture;
    Vec2 corner{0, 0};  // of its box
    std::uint64_t usedIn = 0;
};
/// Figures fill little of their boxes: what is clear around them goes.
KeptPicture Trimmed(const Bitmap& drawn) {
    PixelBox used{drawn.width, drawn.height, 0, 0};
    std::vector<Bitmap::Part> rows(static_cast<std::size_t>(drawn.height));
    for (int y = 0; y < drawn.height; ++y) {
        const auto row = drawn.pixels.begin() + static_cast<std::ptrdiff_t>(y) * drawn.width, end = row + drawn.width;
        const auto first = std::find_if(row, end, [](Pixel pixel) { return pixel != 0; });
        if (first == end) continue;
        auto last = end;
        while (last[-1] == 0) --last;
        const Bitmap::Part part{static_cast<int>(first - row), static_cast<int>(last - row)};
        rows[static_cast<std::size_t>(y)] = part;
        used = {std::min(used.left, part.from), std::min(used.top, y), std::max(used.right, part.to), y + 1};
    }
    if (used.right == 0) return {};
    KeptPicture kept{Bitmap(used.right - used.left, used.bottom - used.top), Vec2(used.left, used.top)};
    for (int y = 0; y < kept.picture.height; ++y) {
        const auto [from, to] = rows[static_cast<std::size_t>(y + used.top)];
        std::copy_n(
            drawn.pixels.begin() + static_cast<std::ptrdiff_t>(y + used.top) * drawn.width + from, to - from,
            kept.picture.pixels.begin() + static_cast<std::ptrdiff_t>(y) * kept.picture.width + from - used.left);
        kept.picture.rows.push_back({from - used.left, to - used.left});
    }
    return kept;
}

/// In pixels. Not as far as from one rounded edge to the other, which would be one more or less as the box moves.
struct KeptSize {
    int width, height;
    KeptSize(Rect box) : width(Of(box.width)), height(Of(box.height)) {}
    bool IsNone() const { return width <= 0 || height <= 0 || width > 4096 || height > 4096; }
    std::string NameOf(std::string_view key) const {
        return std::to_string(width).append(1, ' ').append(std::to_string(height)).append(1, ' ').append(key);
    }

private:
    static int Of(float side) {
        return static_cast<int>(std::ceil(std::clamp(side * target->scale, 0.0f, 1e6f) - 0.01f));
    }
};

struct KeptPictures {
    std::unordered_map<std::string, KeptPicture> all;
    std::size_t pixels = 0;
    std::uint64_t uses = 0, made = std::uint64_t{1} << 41;

    /// The half that was longest not looked at goes.
    void MakeRoom() {
        if (pixels < MostKeptPixels) return;
        std::vector<std::uint64_t> times;
        for (const auto& [key, kept] : all) times.push_back(kept.usedIn);
        const auto middle = times.begin() + static_cast<std::ptrdiff_t>(times.size() / 2);
        std::ranges::nth_element(times, middle);
        std::erase_if(all, [&, limit = *middle](const auto& entry) {
            if (entry.second.usedIn > limit) return false;
            pixels -= entry.second.picture.pixels.size();
            return true;
        });
    }
    static KeptPictures& Get() {
        static auto& kept = *new KeptPictures;
        return kept;
    }
};

struct StandingPiece {
    float depth;
    std::function<void(PictureArea&)> draw;
};
std::vector<StandingPiece>* standing = nullptr;  // while the world is drawn

}  // namespace

Paint::Target::Target(Sheet& sheet, Rect area) : before(target) {
    const PixelBox size = sheet.Size();
    target = new Place{&sheet,
                       {area.x, area.y},
                       static_cast<float>(size.right) / std::max(area.width, 0.01f),
                       static_cast<float>(size.bottom)};
}
Paint::Target::~Target() { delete std::exchange(target, static_cast<Place*>(before)); }

void Paint::SetClip(Rect clip) {
    if (!target) return;
    target->clip = clip;
    const float left = target->X(clip.x), right = target->X(clip.x + clip.width);
    const float top = target->Y(clip.y + clip.height), bottom = target->Y(clip.y);
    const auto whole = [](float value) { return static_cast<int>(std::clamp(value, -1e6f, 1e6f)); };
    target->sheet->SetClip(
        {whole(std::floor(left)), whole(std::floor(top)), whole(std::ceil(right)), whole(std::ceil(bottom))});
}

void PictureArea::Fill(Rect box, Tone tone) {
    if (!IsSeen(tone) || box.width <= 0 || box.height <= 0) return;
    PixelBox pixels = target->Pixels(box);
    // What is thinner than a pixel is still seen.
    pixels.right = std::max(pixels.right, pixels.left + 1);
    pixels.bottom = std::max(pixels.bottom, pixels.top + 1);
    target->sheet->Fill(pixels, ToInk(tone, static_cast<float>(pixels.top), static_cast<float>(pixels.bottom)));
}

void PictureArea::Frame(Rect box, Color color, float width) {
    if (!target) return;
    width = std::max(width, 1 / target->scale);
    Fill({box.x, box.y, box.width, width}, color);
    Fill({box.x, box.y + box.height - width, box.width, width}, color);
    Fill({box.x, box.y + width, width, box.height - 2 * width}, color);
    Fill({box.x + box.width - width, box.y + width, width, box.height - 2 * width}, color);
}

void PictureArea::Round(Rect box, float radius, Tone tone) {
    if (!IsSeen(tone) || box.width <= 0 || box.height <= 0) return;
    const PixelBox whole = target->Pixels(box);
    const float left = static_cast<float>(whole.left), right = static_cast<float>(whole.right);
    const float top = static_cast<float>(whole.top), bottom = static_cast<float>(whole.bottom);
    radius = std::min({radius * target->scale, (right - left) / 2, (bottom - top) / 2});
    const Ink ink = ToInk(tone, top, bottom);
    if (radius < 0.8f) return target->sheet->Fill(whole, ink);
    // Its upper and lower strips are shapes, what lies between them only a box.
    const int strip = static_cast<int>(std::ceil(radius));
    const int upper = std::min(whole.top + strip, whole.bottom - strip), lower = std::max(upper, whole.bottom - strip);
    auto& corners = Corners();
    AddArc(corners, {right - radius, top + radius}, radius, 0, FullCircle / 4);
    AddArc(corners, {left + radius, top + radius}, radius, FullCircle / 4, FullCircle / 4);
    const float middle = static_cast<float>(upper);
    corners.push_back({left, middle});
    corners.push_back({right, middle});
    if (upper < lower || upper > whole.top) target->sheet->FillShape(corners, ink);
    target->sheet->Fill({whole.left, upper, whole.right, lower}, ink);
    corners.clear();
    AddArc(corners, {left + radius, bottom - radius}, radius, FullCircle / 2, FullCircle / 4);
    AddArc(corners, {right - radius, bottom - radius}, radius, FullCircle * 3 / 4, FullCircle / 4);
    corners.push_back({right, static_cast<float>(lower)});
    corners.push_back({left, static_cast<float>(lower)});
    target->sheet->FillShape(corners, ink);
}

void PictureArea::RoundFrame(Rect box, float radius, Color color, float width) {
    if (!IsSeen(color) || box.width <= 0 || box.height <= 0) return;
    const PixelBox whole = target->Pixels(box);
    auto& corners = Corners();
    const auto around = [&](float in, float way) {
        const float left = static_cast<float>(whole.left) + in, right = static_cast<float>(whole.right) - in;
        const float top = static_cast<float>(whole.top) + in, bottom = static_cast<float>(whole.bottom) - in;
        const float r =
            std::max(std::min({radius * target->scale - in, (right - left) / 2, (bottom - top) / 2}), 0.01f);
        const std::array middles{
            Vec2(right - r, top + r), Vec2(left + r, top + r), Vec2(left + r, bottom - r), Vec2(right - r, bottom - r)};
        corners.push_back(Vec2(right, top + r));
        for (int i = 0; i < 4; ++i) {
            const int side = way > 0 ? i : 3 - i;
            AddArc(corners, middles[static_cast<std::size_t>(side)], r,
                   FullCircle / 4 * static_cast<float>(way > 0 ? side : side + 1), way * FullCircle / 4);
        }
        corners.push_back(Vec2(right, top + r));  // closed, so that the way to the inner edge cancels itself out
    };
    around(0, 1);
    around(std::max(width * target->scale, 1.0f), -1);
    FillShape(corners, color);
}

void PictureArea::Line(Vec2 from, Vec2 to, Color color) {
    if (target) Limb(from, 1.2f / target->scale, to, 1.2f / target->scale, color);
}

void PictureArea::Limb(Vec2 from, float fromWidth, Vec2 to, float toWidth, Tone tone) {
    if (!IsSeen(tone)) return;
    const Vec2 a = (*target)(from), b = (*target)(to);
    const float first = fromWidth * target->scale / 2, last = toWidth * target->scale / 2;
    const float length = Length(b - a), angle = std::atan2(a.y - b.y, b.x - a.x);
    auto& corners = Corners();
    if (length <= std::abs(first - last)) {  // one end lies in the other
        AddArc(corners, first > last ? a : b, std::max(first, last), 0, FullCircle);
    } else {
        const float lean = std::asin(std::clamp((last - first) / length, -1.0f, 1.0f));
        AddArc(corners, b, last, angle - FullCircle / 4 - lean, FullCircle / 2 + 2 * lean);
        AddArc(corners, a, first, angle + FullCircle / 4 + lean, FullCircle / 2 - 2 * lean);
    }
    FillShape(corners, tone);
}

void PictureArea::Stroke(std::span<const Vec2> way, float width, Color color) {
    if (!IsSeen(color) || way.empty()) return;
    if (way.size() == 1) return Limb(way[0], width, way[0], width, color);
    for (std::size_t i = 0; i + 1 < way.size(); ++i) Limb(way[i], width, way[i + 1], width, color);
}

void PictureArea::Oval(Vec2 middle, Vec2 radii, Tone tone, float turn) {
    if (!IsSeen(tone)) return;
    const Vec2 at = (*target)(middle), size = radii * target->scale;
    const float angle = turn * FullCircle / 360, cosine = std::cos(angle), sine = std::sin(angle);
    const int count = CornersOf(std::max(size.x, size.y));
    auto& corners = Corners();
    Steps steps(0, FullCircle / static_cast<float>(count));
    for (int i = 0; i < count; ++i) {
        const Vec2 point = steps.Next() * size;
        corners.push_back(at + Vec2(point.x * cosine - point.y * sine, -point.x * sine - point.y * cosine));
    }
    FillShape(corners, tone);
}

void PictureArea::Ring(Vec2 middle, Vec2 radii, float width, Color color) {
    if (!IsSeen(color)) return;
    const Vec2 at = (*target)(middle);
    const float flat = radii.y / std::max(radii.x, 0.001f);
    const int count = CornersOf(std::max(radii.x, radii.y) * target->scale);
    auto& corners = Corners();
    for (const float way : {1.0f, -1.0f}) {
        // Seen from the side, its near and far parts are thinner, too.
        const Vec2 size = (radii + Vec2(width, width * flat) * (way / 2)) * target->scale;
        Steps steps(0, way * FullCircle / static_cast<float>(count));
        for (int i = 0; i <= count; ++i) corners.push_back(at + steps.Next() * size);
    }
    FillShape(corners, color);
}

void PictureArea::Polygon(std::span<const Vec2> points, Tone tone) {
    if (!IsSeen(tone) || points.size() < 3) return;
    auto& corners = Corners();
    for (const Vec2 point : points) corners.push_back((*target)(point));
    FillShape(corners, tone);
}

void PictureArea::Blob(std::span<const Vec2> points, Tone tone) {
    if (!IsSeen(tone) || points.size() < 3) return;
    const std::size_t count = points.size();
    const auto point = [&](std::size_t i) { return (*target)(points[i % count]); };
    auto& corners = Corners();
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 a = point(i + count - 1), b = point(i), c = point(i + 1), d = point(i + 2);
        const int steps = std::clamp(static_cast<int>(std::sqrt(Length(c - b)) * 1.5f), 2, 20);
        for (int step = 0; step < steps; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(steps), t2 = t * t, t3 = t2 * t;
            corners.push_back(0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t2 +
                                      (3.0f * b - a - 3.0f * c + d) * t3));
        }
    }
    FillShape(corners, tone);
}

void PictureArea::Glow(Vec2 middle, Vec2 radii, Color color) {
    if (!IsSeen(color)) return;
    target->sheet->Glow((*target)(middle), radii * target->scale, color);
}

void PictureArea::Glyph(std::string_view pictograph, Rect box, const GlyphStyle& style) {
    if (!target || style.alpha <= 0 || box.width <= 0 || box.height <= 0) return;
    const Bitmap* drawn =
        Letters::Pictograph(pictograph, std::min(box.width, box.height) * target->scale, style.isFlipped, style.tint);
    if (!drawn) return;
    const Vec2 middle = (*target)(box.Center()), size(drawn->width, drawn->height);
    const Color tint{1, 1, 1, style.alpha};
    if (style.turn == 0)
        return target->sheet->Copy(*drawn, {glm::round(middle - size * 0.5f), {size.x, 0}, {0, size.y}}, tint);
    const float angle = style.turn * FullCircle / 360;
    const Vec2 right = Vec2(std::cos(angle), -std::sin(angle)) * size.x,
               down = Vec2(std::sin(angle), std::cos(angle)) * size.y;
    target->sheet->Copy(*drawn, {middle - (right + down) * 0.5f, right, down}, tint);
}

/// Where a line's picture begins. Capitals and digits stand below the middle of their line, but are to stand in the
/// middle of what they are written on.
static Vec2 CornerOf(Vec2 at, Vec2 anchor, Vec2 size) {
    constexpr float lower = 0.05f;
    return glm::round(at - size * Vec2(anchor.x, 1 - anchor.y + (anchor.y == 0.5f ? lower : 0)));
}

void PictureArea::Write(std::string_view line, Vec2 at, Vec2 anchor, float height, Color color, Weight weight) {
    const int pixels = target ? std::min(static_cast<int>(std::lround(height * target->scale)), 400) : 0;
    const Bitmap* writing = IsSeen(color) ? Letters::Line(line, pixels, weight) : nullptr;
    if (!writing) return;
    const Vec2 size(writing->width, writing->height);
    const Vec2 corner = CornerOf((*target)(at), anchor, size);
    target->sheet->Copy(*writing, {corner, {size.x, 0}, {0, size.y}}, color);
}

void PictureArea::WriteEdged(std::string_view line, Vec2 at, Vec2 anchor, float height, Color color, Color edge,
                             Weight weight) {
    const int pixels = target ? std::min(static_cast<int>(std::lround(height * target->scale)), 400) : 0;
    const int wide = std::clamp(pixels / 10, 1, 8);
    const Bitmap* writing = IsSeen(color) ? Letters::Line(line, pixels, weight) : nullptr;
    if (!writing) return;
    const Vec2 size(writing->width, writing->height);
    const Vec2 corner = CornerOf((*target)(at), anchor, size);
    if (const Bitmap* around = Letters::Line(line, pixels, weight, wide)) {
        const Vec2 all(around->width, around->height);
        target->sheet->Copy(*around, {corner - static_cast<float>(wide), {all.x, 0}, {0, all.y}}, Faded(edge, color.a));
    }
    Write(line, at, anchor, height, color, weight);
}

float PictureArea::WidthOf(std::string_view line, float height, Weight weight) {
    const float scale = target ? target->scale : 1;
    return Letters::Width(line, static_cast<int>(std::lround(height * scale)), weight) / scale;
}

float PictureArea::LeastLetters(float scale) {
    const float pixels = target ? target->scale : 1;
    return std::max(std::floor(Theme::LeastLetters * scale * pixels + 0.01f), 1.0f) / pixels;
}

void PictureArea::Within(Rect box, const std::function<void()>& draw) {
    if (!target) return;
    const Rect before = target->clip;
    Paint::SetClip(Intersection(before, box));
    draw();
    Paint::SetClip(before);
}

void PictureArea::Keep(std::string_view key, Rect box, const std::function<void(PictureArea&)>& draw, Color tint) {
    if (!target || tint.a <= 0 || box.width <= 0 || box.height <= 0) return;
    const KeptSize size(box);
    const Rect seen = Intersection(target->clip, box);
    if (size.IsNone() || seen.width <= 0 || seen.height <= 0) return;
    const auto [width, height] = size;
    KeptPictures& kept = KeptPictures::Get();
    std::string name = size.NameOf(key);
    auto found = kept.all.find(name);
    if (found == kept.all.end()) {
        // New memory can take longer than all that is drawn on it.
        static std::vector<Pixel> room;
        Bitmap made;
        made.width = width, made.height = height;
        made.pixels = std::exchange(room, {});
        made.pixels.assign(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), 0);
        MemorySheet sheet(made.pixels.data(), width, height, width);
        {
            const Rect whole{box.x, box.y, static_cast<float>(width) / target->scale, box.height};
            const Paint::Target inner(sheet, whole);
            PictureArea inside(box);
            draw(inside);
        }
        KeptPicture trimmed = Trimmed(made);
        room = std::move(made.pixels);
        Bitmap& picture = trimmed.picture;
        picture.isOpaque = std::ranges::all_of(picture.pixels, [](Pixel pixel) { return pixel >> 24 == 255; });
        picture.id = ++kept.made;
        kept.MakeRoom();
        kept.pixels += picture.pixels.size();
        found = kept.all.emplace(std::move(name), std::move(trimmed)).first;
    }
    found->second.usedIn = ++kept.uses;
    const Bitmap& picture = found->second.picture;
    const PixelBox pixels = target->Pixels(box);
    target->sheet->Copy(
        picture, {Vec2(pixels.left, pixels.top) + found->second.corner, {picture.width, 0}, {0, picture.height}}, tint);
}

bool PictureArea::IsKept(std::string_view key, Rect box) {
    return target && !key.empty() && KeptPictures::Get().all.contains(KeptSize(box).NameOf(key));
}

void Paint::DrawWorld(std::span<SceneObject* const> roots, PictureArea& area) {
    std::vector<StandingPiece> pieces;
    const Camera* camera = Camera::Main();
    const auto look = [&](const auto& self, SceneObject& object) -> void {
        if (object.IsRect() || !object.IsActiveSelf()) return;
        for (const auto& component : object.Components()) {
            const ComponentType& type = component->Type();
            if ((!type.picture && !type.ground) || !component->IsActiveAndEnabled()) continue;
            if (type.ground) Guard(type.name, [&] { type.ground(component.get(), area); });
            if (type.picture)
                pieces.push_back(
                    {camera ? camera->WorldToViewport(object.Position()).z : 0, [&part = *component](PictureArea& own) {
                         Guard(part.Type().name, [&] { part.Type().picture(&part, own); });
                     }});
        }
        for (std::size_t i = 0; i < object.ChildCount(); ++i) self(self, *object.Child(i));
    };
    standing = &pieces;
    for (SceneObject* root : roots) look(look, *root);
    standing = nullptr;
    std::ranges::stable_sort(pieces, std::greater(), &StandingPiece::depth);
    for (const StandingPiece& piece : pieces) piece.draw(area);
}

void PictureArea::AtDepth(float metres, std::function<void(PictureArea&)> draw) {
    if (standing) standing->push_back({metres, std::move(draw)});
    else draw(*this);
}

}  // namespace engine
