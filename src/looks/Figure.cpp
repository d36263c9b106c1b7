#include "looks/Figure.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/matrix_transform.hpp>

namespace looks {

// --- adding

Pen Pen::At(Vec3 place, Vec3 degrees, Vec3 stretch) const {
    Mat4 moved = glm::translate(space, place);
    if (degrees != Vec3(0)) moved *= glm::mat4_cast(engine::FromEuler(degrees));
    return {*figure, stretch == Vec3(1) ? moved : glm::scale(moved, stretch), part};
}

Pen Pen::Part(float nearer) const { return {*figure, space, figure->NewPart(nearer)}; }

Pen Pen::Bare(float nearer) const {
    const Pen bare = Part(nearer);
    figure->store.parts.back().isBare = true;
    return bare;
}

Vec3 Pen::Place(Vec3 local) const { return Vec3(space * engine::Vec4(local, 1)); }

float Pen::LooksAside() const {
    const Vec3 ahead = figure->turn * glm::mat3(space) * Vec3(0, 0, 1);
    return glm::degrees(std::atan2(ahead.x, -ahead.z));
}

void Pen::Ball(Vec3 middle, Vec3 radii, Color color) const {
    figure->AddOval(
        Figure::Kind::Oval, space, middle, {{radii.x, 0, 0}, {0, radii.y, 0}, {0, 0, radii.z}}, color, part);
}

void Pen::Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius, Color color) const {
    const float scale = figure->Scale(space);
    const Vec3 start = figure->Turn(Place(from)), end = figure->Turn(Place(to));
    figure->Add({Figure::Kind::Limb, part, 0, figure->OnScreen(start), figure->OnScreen(end), fromRadius * scale,
                 toRadius * scale, 0, color},
                (start.z + end.z) / 2);
}

void Pen::Cone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Color color, Color lid) const {
    constexpr int arc = 7;
    const float scale = figure->Scale(space);
    const Vec3 start = figure->Turn(Place(from)), end = figure->Turn(Place(to));
    const Vec3 axis = engine::Normalize(end - start);
    const Vec2 along = engine::Normalize(Vec2(axis)), aside(-along.y, along.x);
    auto& corners = figure->store.corners;
    const Vec2 range(corners.size(), 2 * arc);
    const auto bend = [&](Vec3 at, float radius, float way) {
        for (int i = 0; i < arc; ++i) {
            const float angle = engine::FullCircle / 2 * static_cast<float>(i) / (arc - 1);
            corners.push_back(
                figure->OnScreen(at) +
                (aside * std::cos(angle) + along * std::sin(angle) * std::abs(axis.z)) * (radius * scale * way));
        }
    };
    bend(start, fromRadius, -1);
    bend(end, toRadius, 1);
    const float depth = (start.z + end.z) / 2;
    figure->Add({Figure::Kind::Plate, part, 0, range, {0, 0}, 0, 0, 0, color}, depth);
    const bool seesEnd = axis.z < 0;
    const float radius = (seesEnd ? toRadius : fromRadius) * scale;
    if (lid != color)
        figure->Add(
            {Figure::Kind::Mark,
             part,
             0,
             figure->OnScreen(seesEnd ? end : start),
             {0, 0},
             radius,
             radius * std::abs(axis.z),
             glm::degrees(std::atan2(aside.y, aside.x)),
             lid},
            depth - 0.001f);
}

void Pen::Box(Vec3 low, Vec3 high, Color color) const {
    const auto depth = figure->Turn(Place((low + high) / 2.0f)).z;
    // The two other axes of each side turn so that its corners go around it.
    for (int axis = 0; axis < 3; ++axis)
        for (const bool isHigh : {false, true}) {
            const int a = (axis + 1) % 3, b = (axis + 2) % 3;
            Vec3 outward(0), corners[4];
            outward[axis] = isHigh ? 1.0f : -1.0f;
            if ((figure->turn * (glm::mat3(space) * outward)).z > -0.001f) continue;
            for (int i = 0; i < 4; ++i) {
                corners[i] = isHigh ? high : low;
                corners[i][a] = i == 1 || i == 2 ? high[a] : low[a];
                corners[i][b] = i >= 2 ? high[b] : low[b];
            }
            const float light = axis == 1 ? 0.18f : axis == 0 ? -0.2f : 0.0f;
            Face(corners, Lighter(color, light), depth);  // they don't hide each other
        }
}

void Pen::Plate(std::initializer_list<Vec3> corners, Color color) const {
    Plate(std::span(corners.begin(), corners.size()), color);
}

void Pen::Plate(std::span<const Vec3> corners, Color color) const {
    Vec3 middle(0);
    for (const Vec3 corner : corners) middle += corner / static_cast<float>(corners.size());
    Face(corners, color, figure->Turn(Place(middle)).z);
}

void Pen::Face(std::span<const Vec3> corners, Color color, float depth) const {
    auto& all = figure->store.corners;
    const Vec2 range(all.size(), corners.size());
    for (const Vec3 corner : corners) all.push_back(figure->OnScreen(figure->Turn(Place(corner))));
    figure->Add({Figure::Kind::Plate, part, 0, range, {0, 0}, 0, 0, 0, color}, depth);
}

void Pen::Mark(Vec3 middle, Vec3 radii, float yaw, float pitch, Vec2 size, Color color, float roll) const {
    const glm::mat3 turn(glm::mat4_cast(engine::FromEuler({-pitch, yaw, roll})));
    const Vec3 outward = turn[2], at = middle + outward * radii;
    const Vec3 way = figure->Turn(Place(middle + outward)) - figure->Turn(Place(middle));
    if (way.z > -0.05f * engine::Length(way)) return;  // on the far side
    figure->AddOval(Figure::Kind::Mark, space, at, {turn[0] * size.x, turn[1] * size.y, Vec3(0)}, color, part);
    // All on one ball lie as near, so that the last one is on top.
    figure->store.shapes.back().depth = figure->Turn(Place(middle)).z - std::max({radii.x, radii.y, radii.z});
}

void Pen::Glow(Vec3 middle, float radius, Color color) const {
    figure->AddOval(Figure::Kind::Glow, space, middle, glm::mat3(radius), color, part);
}

// --- seeing

Figure::Store& Figure::Room() {
    static Store room;
    return room;
}

Figure::Figure(const View& view)
    : view(view),
      turn(glm::mat3(glm::mat4_cast(engine::FromEuler({-view.pitch, 0, 0}) * engine::FromEuler({0, view.yaw, 0})))),
      store(Room()) {
    store.shapes.clear();
    store.parts.clear();
    store.corners.clear();
}

float Figure::Scale(const Mat4& space) const {
    return view.scale * std::cbrt(std::abs(glm::determinant(glm::mat3(space))));
}

int Figure::NewPart(float nearer) {
    store.parts.push_back({0, nearer, 0});
    return static_cast<int>(store.parts.size()) - 1;
}

Vec3 Figure::Turn(Vec3 place) const { return turn * place; }

void Figure::Add(Shape shape, float depth) {
    shape.depth = depth;
    PartOf& part = store.parts[static_cast<std::size_t>(shape.part)];
    part.depth += depth;
    ++part.shapes;
    store.shapes.push_back(shape);
}

/// What is seen of an egg is an oval again, whose axes follow from the sums of its own.
void Figure::AddOval(Kind kind, const Mat4& space, Vec3 middle, const glm::mat3& axes, Color color, int part) {
    const Vec3 at = Turn(Vec3(space * engine::Vec4(middle, 1)));
    const glm::mat3 seen = turn * glm::mat3(space) * axes;
    float xx = 0, xy = 0, yy = 0;
    for (int i = 0; i < 3; ++i) {
        xx += seen[i].x * seen[i].x;
        xy += seen[i].x * seen[i].y;
        yy += seen[i].y * seen[i].y;
    }
    const float mean = (xx + yy) / 2, spread = std::hypot((xx - yy) / 2, xy);
    const Vec2 half(std::sqrt(mean + spread), std::sqrt(std::max(mean - spread, 0.0f)));
    const float angle = glm::degrees(std::atan2(2 * xy, xx - yy)) / 2;
    Add({kind, part, 0, OnScreen(at), {0, 0}, half.x * view.scale, half.y * view.scale, angle, color}, at.z);
}

engine::Rect Figure::Box(bool withShine) const {
    constexpr float most = 1e6f;
    Vec2 low(most), high(-most);
    const auto take = [&](Vec2 at, Vec2 reach) {
        low = glm::min(low, at - reach);
        high = glm::max(high, at + reach);
    };
    for (const Shape& shape : store.shapes) {
        if (shape.kind == Kind::Plate || (shape.kind == Kind::Glow && !withShine)) continue;
        if (shape.kind == Kind::Limb) {
            take(shape.at, Vec2(shape.width));
            take(shape.to, Vec2(shape.end));
            continue;
        }
        const float turn = glm::radians(shape.angle), c = std::cos(turn), s = std::sin(turn);
        take(shape.at, {std::hypot(shape.width * c, shape.end * s), std::hypot(shape.width * s, shape.end * c)});
    }
    for (const Vec2 corner : store.corners) take(corner, {0, 0});
    const float edge = LineWidth() + 1;
    low -= edge;
    high += edge;
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// --- drawing

float Figure::LineWidth() const {
    constexpr float least = 30;  // pixels of a metre; smaller ones have no lines
    return view.scale < least ? 0 : std::clamp(view.scale * 0.016f, 1.0f, 4.0f);
}

void Figure::DrawShape(engine::PictureArea& area, const Shape& shape, float wider, engine::Tone color,
                       Vec2 shift) const {
    if (shape.kind == Kind::Mark && shape.width < 1) return;  // nobody would see it
    color.low.a *= view.alpha, color.high.a *= view.alpha;
    switch (shape.kind) {
        case Kind::Limb:
            return area.Limb(shape.at + shift, std::max(shape.width + wider, 0.3f) * 2, shape.to + shift,
                             std::max(shape.end + wider, 0.3f) * 2, color);
        case Kind::Plate: {
            const std::span corners(
                store.corners.data() + static_cast<int>(shape.at.x), static_cast<std::size_t>(shape.at.y));
            if (wider > 0)
                for (std::size_t i = 0; i < corners.size(); ++i)
                    area.Stroke(corners[i], corners[(i + 1) % corners.size()], wider * 2, color.low);
            return area.Polygon(corners, color);
        }
        case Kind::Glow: return area.Glow(shape.at, {shape.width, shape.end}, color.low);
        default: return area.Oval(shape.at + shift, Vec2(shape.width, shape.end) + Vec2(wider), color, shape.angle);
    }
}

void Figure::DrawLit(engine::PictureArea& area, std::span<const int> shapes, Color color) const {
    constexpr float edge = 0.08f, leastForShine = 34;
    constexpr Vec3 shade(0.8f, 0.74f, 0.8f);
    const auto shapeAt = [this](int i) -> const Shape& { return store.shapes[static_cast<std::size_t>(i)]; };
    for (const int i : shapes) DrawShape(area, shapeAt(i), 0, Color(Vec3(color) * shade, color.a));
    // Light falls from the upper left.
    for (const int i : shapes) {
        const float thick = Thickness(shapeAt(i));
        DrawShape(area, shapeAt(i), -thick * edge * 1.5f, {Lighter(color, -0.05f), Lighter(color, 0.13f)},
                  Vec2(-1, 1.2f) * thick * edge);
    }
    const Shape& largest = shapeAt(*std::ranges::max_element(shapes, {}, [&](int i) { return Thickness(shapeAt(i)); }));
    if (largest.kind == Kind::Oval && largest.end > leastForShine)
        area.Glow(largest.at + Vec2(-0.3f, 0.36f) * largest.end, Vec2(0.8f, 0.6f) * largest.end,
                  {1, 1, 0.9f, 0.34f * view.alpha});
}

void Figure::Draw(engine::PictureArea& area) {
    constexpr float leastForShade = 9;
    auto& [shapes, parts, corners, order] = store;
    for (PartOf& part : parts) part.depth = part.depth / static_cast<float>(std::max(part.shapes, 1)) - part.nearer;
    order.resize(shapes.size());
    for (std::size_t i = 0; i < order.size(); ++i) order[i] = static_cast<int>(i);
    const auto shapeAt = [&](int i) -> Shape& { return shapes[static_cast<std::size_t>(i)]; };
    const auto partOf = [&](int i) -> PartOf& { return parts[static_cast<std::size_t>(shapeAt(i).part)]; };
    std::ranges::sort(order, [&](int a, int b) {
        if (shapeAt(a).part != shapeAt(b).part) {
            const float first = partOf(a).depth, second = partOf(b).depth;
            return first != second ? first > second : shapeAt(a).part < shapeAt(b).part;
        }
        return shapeAt(a).depth != shapeAt(b).depth ? shapeAt(a).depth > shapeAt(b).depth : a < b;
    });
    const float line = LineWidth();
    const auto tinted = [&](Color color) {
        return Color(engine::Lerp(Vec3(color) * view.light, Vec3(view.tint), view.tint.a), color.a);
    };
    const auto hasLine = [](const Shape& shape) {
        return shape.kind != Kind::Mark && shape.kind != Kind::Glow && shape.color.a > 0.9f;
    };
    const auto isShaded = [&](const Shape& shape) {
        return line > 0 && (shape.kind == Kind::Oval || shape.kind == Kind::Limb) && shape.color.a > 0.9f &&
               Thickness(shape) > leastForShade;
    };
    if (view.rim.a > 0) {
        const float wide = line + std::clamp(view.scale * 0.02f, 1.5f, 5.0f);
        for (const Shape& shape : shapes)
            if (hasLine(shape)) DrawShape(area, shape, wide, view.rim);
    }
    for (std::size_t start = 0; start < order.size();) {
        std::size_t end = start;
        while (end < order.size() && shapeAt(order[end]).part == shapeAt(order[start]).part) ++end;
        for (std::size_t i = start; line > 0 && i < end && !partOf(order[start]).isBare; ++i) {
            const Shape& shape = shapeAt(order[i]);
            if (hasLine(shape)) DrawShape(area, shape, line, tinted(Lighter(shape.color, -0.58f)));
        }
        for (std::size_t i = start, next = start; i < end; i = next) {
            const Shape& shape = shapeAt(order[i]);
            const Color color = shape.kind == Kind::Glow ? shape.color : tinted(shape.color);
            while (next < end && isShaded(shapeAt(order[next])) && shapeAt(order[next]).color == shape.color) ++next;
            if (next > i) {
                DrawLit(area, std::span(order).subspan(i, next - i), color);
                continue;
            }
            const bool isFlat = line == 0 || shape.kind != Kind::Plate || partOf(order[i]).isBare;
            DrawShape(area, shape, 0,
                      isFlat ? engine::Tone(color) : engine::Tone(Lighter(color, -0.1f), Lighter(color, 0.1f)));
            ++next;
        }
        start = end;
    }
}

}  // namespace looks
