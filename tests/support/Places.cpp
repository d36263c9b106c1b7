#include "tests/support/Places.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <limits>
#include <tuple>
#include <unordered_map>

#include <fmt/format.h>

#include "engine/Canvas.h"
#include "engine/Shown.h"
#include "engine/Strings.h"

using namespace engine;

namespace {

struct Part {
    const Shown* item;
    Part* holder = nullptr;
    std::vector<Part*> held{};
    int left = 0, right = 0, top = 0, bottom = 0;  // in percents of its holder
    int turn = 0;                                  // in degrees, to the left
    bool isMirrored = false, isLarge = false;

    bool FillsAll() const { return !turn && !isMirrored && !left && !top && right + bottom == 200; }
    auto Order() const { return std::tuple(top, left); }
};

bool IsDrawn(const SceneObject& object) {
    constexpr float leastAlpha = 0.02f;
    const auto* graphic = object.Get<Graphic>();
    const auto* text = dynamic_cast<const Text*>(graphic);
    return (graphic && graphic->IsEnabled() && graphic->GetColor().a >= leastAlpha && !(text && text->text.empty())) ||
           object.Get<Selectable>() || std::ranges::any_of(object.Components(), [](const auto& component) {
               return component->Type().picture && component->IsEnabled();  // it draws itself
           });
}

/// In percents of a mere point nobody could read anything.
bool IsRoomy(const SceneObject& holder, const SceneObject& part) {
    constexpr float least = 0.1f;
    const Vec2 size = holder.Size(), own = part.Size();
    return size.x * size.y > least * own.x * own.y;
}

/// Halves are common, and come out as little more or less.
int Percent(float part, float whole) { return static_cast<int>(std::floor(part / whole * 100 + 0.51f)); }

void Measure(Part& part) {
    const Rect& own = part.item->rect;
    const Rect frame = part.holder ? part.holder->item->rect : Screen::Area();
    const Mat4 to = part.holder ? glm::inverse(part.holder->item->toScreen) * part.item->toScreen : part.item->toScreen;
    Vec2 least(std::numeric_limits<float>::max()), most(-least);
    for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) {
        const Vec2 at(to * Vec4(Vec2(own.x, own.y) + corner * own.Size(), 0, 1));
        least = glm::min(least, at), most = glm::max(most, at);
    }
    part.left = Percent(least.x - frame.x, frame.width), part.right = Percent(most.x - frame.x, frame.width);
    part.top = Percent(frame.y + frame.height - most.y, frame.height);
    part.bottom = Percent(frame.y + frame.height - least.y, frame.height);
    part.isMirrored = to[0].x * to[1].y < to[0].y * to[1].x;
    const Vec2 along = Vec2(to[0]) * (part.isMirrored ? -1.0f : 1.0f);
    part.turn = static_cast<int>(std::lround(glm::degrees(std::atan2(along.y, along.x))));
    constexpr float large = 0.15f;
    const Vec2 size = part.item->Bounds().Size(), screen = Screen::Area().Size();
    part.isLarge = size.x * size.y > large * screen.x * screen.y;
}

std::string Tell(const Part& part) {
    return fmt::format("{} {}..{}, {}..{}", part.item->object->Name(), part.left, part.right, part.top, part.bottom) +
           (part.isMirrored ? " mirrored" : "") + (part.turn ? fmt::format(" turned {}", part.turn) : "");
}

std::string TellHeld(const Part& part) {
    std::vector<std::string> all;
    for (const Part* held : part.held) {
        const std::string inner = TellHeld(*held);
        if (!inner.empty() || !held->FillsAll()) all.push_back(Tell(*held) + (inner.empty() ? "" : " (" + inner + ")"));
    }
    return Join(all, "; ");
}

struct Line {
    std::string place, held;
    std::size_t depth;
};

/// What is large tells its parts line by line, all else in its own. Rows that scroll are used again in any order.
void Write(std::vector<Part*>& parts, std::size_t depth, std::vector<Line>& lines) {
    std::ranges::stable_sort(parts, {}, &Part::Order);
    for (Part* part : parts) {
        lines.push_back({Tell(*part), part->isLarge ? "" : TellHeld(*part), depth});
        if (part->isLarge) Write(part->held, depth + 1, lines);
    }
}

}  // namespace

std::vector<std::string> Places::Look(const std::function<bool(const Shown&)>& isTold) {
    std::deque<Part> parts;
    std::unordered_map<const SceneObject*, Part*> byObject;
    std::vector<Part*> outermost;
    for (const Shown& item : WhatShows())
        if (isTold(item) && IsDrawn(*item.object)) byObject[item.object] = &parts.emplace_back(Part{&item});
    for (Part& part : parts) {
        const SceneObject* above = part.item->object->Parent();
        while (above && !(byObject.contains(above) && IsRoomy(*above, *part.item->object))) above = above->Parent();
        if (above) part.holder = byObject[above];
        Measure(part);
        (part.holder ? part.holder->held : outermost).push_back(&part);
    }
    std::vector<Line> lines;
    Write(outermost, 0, lines);

    std::vector<std::string> all, told;
    std::vector<const Line*> holders;
    std::string above;
    for (const Line& line : lines) {
        holders.resize(line.depth + 1, nullptr), holders.back() = &line;
        all.push_back(std::to_string(line.depth) + line.place + line.held);
        if (std::ranges::find(last, all.back()) != last.end()) continue;
        for (const Line*& holder : holders) {
            if (!holder) continue;  // stands there already
            std::string held = holder == &line && !line.held.empty() ? ": " + line.held : "";
            if (held == above && !held.empty()) held = ": the same";
            else above = held;
            told.push_back(std::string(holder->depth * 2, ' ') + holder->place + held);
            holder = nullptr;
        }
    }
    last = std::move(all);
    return told;
}
