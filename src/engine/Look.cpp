#include "engine/Look.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/Assets.h"
#include "engine/ColorCode.h"
#include "engine/Dressing.h"
#include "engine/Log.h"
#include "engine/PictureArea.h"
#include "engine/SceneObject.h"

namespace engine {

using Json = nlohmann::json;

struct Look::Inside {
    Json data;
};

namespace {

constexpr int MostLayersDeep = 12;

using Texts = std::map<std::string, std::string, std::less<>>;

const Texts& NamedTexts() {
    static const Texts& named = *[] {
        auto* read = new Texts;
        std::error_code failed;
        for (const auto& entry : std::filesystem::directory_iterator(ProgramFolder() + "/data/builtin", failed)) {
            const std::string name = entry.path().filename().string();
            if (!name.starts_with("looks") || !name.ends_with(".json")) continue;
            std::ifstream file(entry.path());
            const Json all = Json::parse(file, nullptr, false, true);
            if (!all.is_object()) LogError(name + " is damaged");
            else
                for (const auto& [key, look] : all.items()) read->emplace(key, look.dump());
        }
        return read;
    }();
    return named;
}

std::map<std::string, const LookKind*, std::less<>>& Kinds() {
    static std::map<std::string, const LookKind*, std::less<>> all;
    return all;
}
const LookKind* FindKind(const std::string& name) {
    const auto found = Kinds().find(name);
    return found == Kinds().end() ? nullptr : found->second;
}

using Colors = std::vector<std::string>;

std::string ColorText(const Json& value, const Colors& given) {
    if (!value.is_string()) return "";
    const auto& text = value.get_ref<const std::string&>();
    if (text.size() != 2 || text[0] != '$') return text;
    const auto index = static_cast<std::size_t>(text[1] - '1');
    return index < given.size() ? given[index] : "#808080";
}

Color ReadColor(const std::string& text, Color usual) {
    ParseColorCode(text, usual);
    return usual;
}

Tone ReadTone(const Json& layer, const char* key, const Colors& given, float alpha, Color usual) {
    const auto found = layer.find(key);
    if (found == layer.end()) return Faded(usual, alpha);
    if (!found->is_array()) return Faded(ReadColor(ColorText(*found, given), usual), alpha);
    if (found->size() != 2) return Faded(usual, alpha);
    return {Faded(ReadColor(ColorText((*found)[0], given), usual), alpha),
            Faded(ReadColor(ColorText((*found)[1], given), usual), alpha)};
}

/// A square of a picture, perhaps turned or mirrored, that its layers are measured in.
struct Square {
    Vec2 origin, right, up;
    float turn = 0;
    bool isFlipped = false;

    Vec2 operator()(Vec2 at) const { return origin + right * at.x + up * at.y; }
    float Size() const { return std::min(Length(right), Length(up)); }

    static Square In(Rect box, bool fills) {
        const Vec2 size = fills ? box.Size() : Vec2(std::min(box.width, box.height));
        return {box.Center() - size * 0.5f, {size.x, 0}, {0, size.y}};
    }
    Square Part(const std::array<float, 4>& part) const {
        Square inner = *this;
        inner.origin = (*this)({part[0], part[1]});
        inner.right = right * part[2];
        inner.up = up * part[3];
        return inner;
    }
    Square Turned(float degrees) const {
        const float angle = degrees * FullCircle / 360, cosine = std::cos(angle), sine = std::sin(angle);
        const auto rotate = [&](Vec2 way) {
            return Vec2(way.x * cosine - way.y * sine, way.x * sine + way.y * cosine);
        };
        Square turned = *this;
        turned.right = rotate(right);
        turned.up = rotate(up);
        turned.origin = (*this)({0.5f, 0.5f}) - (turned.right + turned.up) * 0.5f;
        turned.turn += degrees;
        return turned;
    }
    Square Flipped() const {
        Square flipped = *this;
        flipped.origin = origin + right;
        flipped.right = -right;
        flipped.isFlipped = !isFlipped;
        return flipped;
    }
};

std::vector<Vec2> Points(const Json& list) {
    std::vector<Vec2> points;
    for (const Json& point : list) points.emplace_back(point.at(0).get<float>(), point.at(1).get<float>());
    return points;
}

std::vector<Vec2> Around(int count, float radius, Vec2 middle = {0.5f, 0.5f}, float start = 0.25f) {
    std::vector<Vec2> points;
    for (int i = 0; i < count; ++i) {
        const float at = FullCircle * (start + static_cast<float>(i) / static_cast<float>(count));
        points.push_back(middle + Vec2(std::cos(at), std::sin(at)) * radius);
    }
    return points;
}

/// What has a name of its own; none for another.
std::vector<Vec2> ShapeOf(std::string_view name, const Json& layer) {
    if (name == "disc") return Around(48, 0.5f);
    if (name == "box") return {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    if (name == "gem") return {{0.5f, 0.02f}, {0.98f, 0.62f}, {0.78f, 0.95f}, {0.22f, 0.95f}, {0.02f, 0.62f}};
    if (name == "diamond") return {{0.5f, 0}, {0.95f, 0.5f}, {0.5f, 1}, {0.05f, 0.5f}};
    if (name == "triangle") return {{0.02f, 0.08f}, {0.98f, 0.08f}, {0.5f, 0.94f}};
    if (name == "round") {
        std::vector<Vec2> points;
        const float corner = layer.value("corner", 0.2f);
        for (int i = 0; i < 4; ++i)
            for (int step = 0; step <= 8; ++step) {
                const float at = FullCircle / 4 * (static_cast<float>(i) + static_cast<float>(step) / 8);
                const Vec2 middle(i == 0 || i == 3 ? 1 - corner : corner, i < 2 ? 1 - corner : corner);
                points.push_back(middle + Vec2(std::cos(at), std::sin(at)) * corner);
            }
        return points;
    }
    if (name == "star") {
        std::vector<Vec2> points;
        const int rays = std::clamp(layer.value("rays", 5), 3, 24);
        const auto outer = Around(rays, 0.5f);
        const auto inner =
            Around(rays, 0.5f * layer.value("depth", 0.48f), {0.5f, 0.5f}, 0.25f + 0.5f / static_cast<float>(rays));
        for (std::size_t i = 0; i < outer.size(); ++i) points.insert(points.end(), {outer[i], inner[i]});
        return points;
    }
    if (name == "drop") {
        std::vector<Vec2> points = Around(28, 0.36f, {0.5f, 0.37f}, -0.62f);
        points.resize(21);
        points.emplace_back(0.5f, 1.0f);
        return points;
    }
    if (name == "shield")
        return {{0.5f, 0}, {0.24f, 0.14f}, {0.08f, 0.4f},  {0.06f, 0.86f}, {0.3f, 0.88f},
                {0.5f, 1}, {0.7f, 0.88f},  {0.94f, 0.86f}, {0.92f, 0.4f},  {0.76f, 0.14f}};
    if (name == "heart") {
        std::vector<Vec2> points;
        for (int i = 0; i < 40; ++i) {
            const float at = FullCircle * static_cast<float>(i) / 40, sine = std::sin(at);
            points.emplace_back(
                0.5f + 0.49f * sine * sine * sine,
                0.56f + (13 * std::cos(at) - 5 * std::cos(2 * at) - 2 * std::cos(3 * at) - std::cos(4 * at)) / 33);
        }
        return points;
    }
    return {};
}

class LookPainter {
public:
    LookPainter(PictureArea& area, Rect box) : area(area), box(box) {}

    void Draw(const Json& look, const Square& square, const Colors& colors, float alpha, int depth) {
        if (depth > MostLayersDeep) throw std::runtime_error("a look shows itself");
        if (look.is_array())
            for (const Json& layer : look) Draw(layer, square, colors, alpha, depth + 1);
        else if (look.is_string()) DrawNamed(look.get_ref<const std::string&>(), square, colors, alpha, depth);
        else if (look.is_object()) DrawLayer(look, square, colors, alpha, depth);
    }

private:
    void DrawNamed(const std::string& name, const Square& square, const Colors& colors, float alpha, int depth) {
        if (const Look& named = Look::Named(name); !named.IsEmpty())
            return Draw(named.Data(), square, colors, alpha, depth + 1);
        Glyph(name, square, alpha, Clear);
    }

    void Glyph(const std::string& pictograph, const Square& square, float alpha, Color tint) {
        const Vec2 middle = square({0.5f, 0.5f});
        const float size = square.Size();
        area.Glyph(pictograph, {middle.x - size / 2, middle.y - size / 2, size, size},
                   {alpha, square.turn, square.isFlipped, tint});
    }

    void DrawLayer(const Json& layer, Square square, const Colors& given, float alpha, int depth) {
        const LookKind* kind = FindKind(layer.value("kind", ""));
        if (layer.value("fills", kind && kind->fillsBox)) square = Square::In(box, true);
        if (const auto part = layer.find("in"); part != layer.end()) square = square.Part(*part);
        if (const float turn = layer.value("turn", 0.0f); turn != 0) square = square.Turned(turn);
        if (layer.value("flip", false)) square = square.Flipped();
        alpha *= layer.value("alpha", 1.0f);
        if (const auto look = layer.find("look"); look != layer.end()) {
            Colors colors = layer.value("colors", Colors());
            for (std::string& color : colors) color = ColorText(color, given);
            return Draw(*look, square, colors.empty() ? given : colors, alpha, depth + 1);
        }
        if (kind) {
            const Vec2 size(Length(square.right), Length(square.up)), corner = square({0.5f, 0.5f}) - size / 2.0f;
            return kind->inBox(area, Look::Of(layer.dump()), {corner.x, corner.y, size.x, size.y}, alpha);
        }
        if (const auto glyph = layer.find("glyph"); glyph != layer.end()) {
            const auto tint = layer.find("tint");
            return Glyph(
                *glyph, square, alpha, tint == layer.end() ? Clear : ReadColor(ColorText(*tint, given), Clear));
        }
        const Tone tone = ReadTone(layer, "color", given, alpha, Grey);
        if (const auto stroke = layer.find("stroke"); stroke != layer.end())
            return DrawStroke(layer, Points(*stroke), square, tone);
        if (const auto word = layer.find("word"); word != layer.end())
            return DrawWord(layer, *word, square, given, alpha);
        const std::string shape = layer.value("shape", "");
        const auto points = layer.find("points");
        if (shape == "glow") {
            const Vec2 half(Length(square.right) / 2, Length(square.up) / 2);
            return area.Glow(square({0.5f, 0.5f}), half, tone.low);
        }
        if (shape == "frame") {
            const Vec2 corner = square({0, 0}), size(Length(square.right), Length(square.up));
            return area.RoundFrame({corner.x, corner.y, size.x, size.y}, layer.value("corner", 0.2f) * square.Size(),
                                   tone.low, layer.value("width", 0.06f) * square.Size());
        }
        if (shape == "ring")
            return area.Ring(square({0.5f, 0.5f}),
                             Vec2(Length(square.right), Length(square.up)) * (0.5f - layer.value("width", 0.1f) / 2),
                             layer.value("width", 0.1f) * square.Size(), tone.low);
        std::vector<Vec2> corners = points == layer.end() ? ShapeOf(shape, layer) : Points(*points);
        for (Vec2& corner : corners) corner = square(corner);
        const bool isSmooth = layer.value("smooth", false);
        if (layer.contains("edge")) {
            // Around the shape, and below it.
            const Tone edge = ReadTone(layer, "edge", given, alpha, Black);
            const float width = layer.value("edgeWidth", 0.06f) * square.Size();
            if (isSmooth) corners = Smooth(corners);
            for (std::size_t i = 0; i < corners.size(); ++i)
                area.Limb(corners[i], width, corners[(i + 1) % corners.size()], width, edge.low);
            area.Polygon(corners, tone);
        } else if (isSmooth) area.Blob(corners, tone);
        else area.Polygon(corners, tone);
    }

    static std::vector<Vec2> Smooth(const std::vector<Vec2>& points) {
        std::vector<Vec2> all;
        const std::size_t count = points.size();
        for (std::size_t i = 0; i < count; ++i) {
            const Vec2 a = points[(i + count - 1) % count], b = points[i], c = points[(i + 1) % count],
                       d = points[(i + 2) % count];
            for (int step = 0; step < 8; ++step) {
                const float t = static_cast<float>(step) / 8;
                all.push_back(0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t * t +
                                      (3.0f * b - a - 3.0f * c + d) * t * t * t));
            }
        }
        return all;
    }

    void DrawStroke(const Json& layer, const std::vector<Vec2>& way, const Square& square, Tone tone) {
        const float size = square.Size(), width = layer.value("width", 0.08f);
        const auto widths = layer.value("widths", std::vector<float>{width, width});
        for (std::size_t i = 0; i + 1 < way.size(); ++i) {
            const auto at = [&](std::size_t point) {
                return size * Lerp(widths.front(), widths.back(),
                                   static_cast<float>(point) / static_cast<float>(way.size() - 1));
            };
            area.Limb(square(way[i]), at(i), square(way[i + 1]), at(i + 1), tone);
        }
    }

    void DrawWord(const Json& layer, const std::string& word, const Square& square, const Colors& given, float alpha) {
        const Color color = ReadTone(layer, "color", given, alpha, White).low;
        float height = Length(square.up);
        const float width = area.WidthOf(word, height, Weight::Heavy);
        if (width > Length(square.right)) height *= Length(square.right) / width;
        const Vec2 middle = square({0.5f, 0.5f});
        if (layer.contains("edge"))
            area.WriteEdged(word, middle, {0.5f, 0.5f}, height, color, ReadTone(layer, "edge", given, 1, Black).low);
        else area.Write(word, middle, {0.5f, 0.5f}, height, color, Weight::Heavy);
    }

    PictureArea& area;
    const Rect box;
};

}  // namespace

Look::Look(std::string_view text) : text(text), inside(std::make_unique<Inside>()) {
    if (!text.empty()) Guard("look", [&] { inside->data = Json::parse(text); });
}
Look::~Look() = default;

const Look& Look::Of(std::string_view text) {
    static auto& known = *new std::map<std::string, std::unique_ptr<Look>, std::less<>>;
    const auto found = known.find(text);
    if (found != known.end()) return *found->second;
    return *known.emplace(text, std::unique_ptr<Look>(new Look(text))).first->second;
}

std::string Look::Choose(const Texts& texts, std::string_view key) {
    if (const auto found = texts.find(key); found != texts.end()) return found->second;
    const std::string* best = nullptr;
    std::size_t longest = 0;
    for (const auto& [name, text] : texts)
        if (name.ends_with('*') && name.size() > longest && key.starts_with(name.substr(0, name.size() - 1)))
            best = &text, longest = name.size();
    return best ? *best : "";
}

const Look& Look::Named(std::string_view name) {
    static auto& known = *new std::map<std::string, const Look*, std::less<>>;
    const auto found = known.find(name);
    if (found != known.end()) return *found->second;
    std::string text = name.empty() ? "" : Choose(NamedTexts(), name);
    // What a name has in place of the "*" can be written by its look.
    if (const auto rest = text.find("$*"); rest != text.npos) text.replace(rest, 2, name.substr(name.rfind(' ') + 1));
    return *known.emplace(name, &Of(text)).first->second;
}

bool Look::IsEmpty() const { return inside->data.is_null(); }
const Json& Look::Data() const { return inside->data; }

std::string Look::TextOf(std::string_view key) const {
    if (!inside->data.is_object()) return "";
    const auto found = inside->data.find(key);
    return found != inside->data.end() && found->is_string() ? found->get<std::string>() : "";
}
Color Look::ColorOf(std::string_view key, Color usual) const { return ReadColor(TextOf(key), usual); }
float Look::NumberOf(std::string_view key, float usual) const {
    if (!inside->data.is_object()) return usual;
    const auto found = inside->data.find(key);
    return found != inside->data.end() && found->is_number() ? found->get<float>() : usual;
}

LookKind::LookKind(const char* name, InBox inBox, InWorld onGround, InWorld standing, bool fillsBox)
    : inBox(inBox), onGround(onGround), standing(standing), fillsBox(fillsBox) {
    Kinds()[name] = this;
}
const LookKind* LookKind::Of(const Look& look) { return FindKind(look.TextOf("kind")); }

static void DrawInWorld(const Appearance& appearance, PictureArea& area, LookKind::InWorld LookKind::*how) {
    if (appearance.Object()->IsRect()) return;
    const Look& look = Look::Of(appearance.look);
    const LookKind* kind = LookKind::Of(look);
    if (kind && kind->*how) (kind->*how)(area, look, *appearance.Object());
}
void Appearance::OnGround(PictureArea& area) { DrawInWorld(*this, area, &LookKind::onGround); }
void Appearance::OnPicture(PictureArea& area) { DrawInWorld(*this, area, &LookKind::standing); }

const Look& LookOf(const SceneObject& object) {
    const auto* own = object.GetInParents<Appearance>();
    return Look::Of(own ? std::string_view(own->look) : "");
}

void PictureArea::Draw(const Look& look, Rect box, Color tint) {
    if (look.IsEmpty()) return;
    const auto draw = [&](PictureArea& area, float alpha) {
        Guard("look", [&] { LookPainter(area, box).Draw(look.Data(), Square::In(box, false), {}, alpha, 0); });
    };
    if (look.Data().is_object() && look.Data().contains("moves")) return draw(*this, tint.a);
    Keep(
        "look " + look.Text(), box, [&](PictureArea& area) { draw(area, 1); }, tint);
}

}  // namespace engine
