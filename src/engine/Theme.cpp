#include "engine/Theme.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

#include "engine/Input.h"

namespace engine {

namespace {

struct KeyColors {
    std::string_view name;
    Color high, low, edge;
};

constexpr Color Rgb(int code) {
    return {static_cast<float>(code >> 16 & 255) / 255, static_cast<float>(code >> 8 & 255) / 255,
            static_cast<float>(code & 255) / 255, 1};
}

constexpr Color Paper = Rgb(0xfff9ea), PaperLow = Rgb(0xf8ebcd), PaperEdge = Rgb(0xd9bd8c), Deep = Rgb(0xe6d3ac);
constexpr KeyColors Usual{"key", Rgb(0xfffdf4), Rgb(0xf6dfae), Rgb(0xa9713c)},
    Main{"main key", Rgb(0xffdf74), Rgb(0xf8922a), Rgb(0x9a4512)},
    Soft{"soft key", Rgb(0xe9f3f7), Rgb(0xbcd4df), Rgb(0x5f8295)},
    Off{"dead key", Rgb(0xdcd8d0), Rgb(0xc4beb4), Rgb(0x98917f)};

Rect Inner(Rect box, float by) { return {box.x + by, box.y + by, box.width - 2 * by, box.height - 2 * by}; }

/// Round corners suit small things as well as large ones.
float Corner(Rect box, float most) {
    return std::min({most * Screen::UnitScale(), box.height * 0.3f, box.width * 0.3f});
}

Color DrawKey(PictureArea& area, Rect box, KeyColors colors, Theme::State state, float alpha) {
    const float unit = Screen::UnitScale(), corner = Corner(box, 16), deep = std::min(6 * unit, box.height * 0.12f);
    if (state == Theme::State::Off) colors = Off;
    if (state == Theme::State::On) colors = Main;
    const bool isDown = state == Theme::State::Pressed || state == Theme::State::On;
    if (state == Theme::State::Pressed) std::swap(colors.high, colors.low);
    const float under = 2 * unit;  // its shadow
    const auto draw = [&](PictureArea& key) {
        if (!isDown && state != Theme::State::Off)
            key.Round({box.x, box.y - under, box.width, box.height}, corner, {0.2f, 0.1f, 0, 0.22f});
        key.Round(box, corner, colors.edge);
        const float line = std::max(2 * unit, 1.0f);
        const Rect top{box.x + line, box.y + (isDown ? line : deep), box.width - 2 * line,
                       box.height - line - (isDown ? line : deep)};
        key.Round(top, corner - line, {colors.low, colors.high});
        if (state != Theme::State::Off && !isDown) {  // the light from above
            const float shine = top.height * 0.46f;
            key.Round({top.x + 2 * line, top.y + top.height - shine - line, top.width - 4 * line, shine},
                      std::min(corner - 2 * line, shine / 2), {{1, 1, 1, 0.12f}, {1, 1, 1, 0.6f}});
        }
    };
    area.Keep(std::string(colors.name) + (state == Theme::State::Pressed ? " pressed"
                                          : isDown                       ? " on"
                                                                         : ""),
              {box.x, box.y - under, box.width, box.height + under}, draw, alpha);
    return state == Theme::State::Off ? Off.high : colors.high;
}

/// It comes out from behind a band, a little lower.
void DrawRibbonEnd(PictureArea& area, Rect band, bool isRight, float alpha) {
    const float unit = Screen::UnitScale(), way = isRight ? 1.0f : -1.0f, edge = band.x + (isRight ? band.width : 0);
    const float low = band.y - 7 * unit, high = band.y + band.height - 12 * unit;
    const auto at = [&](float out, float y) { return Vec2(edge + way * out * unit, y); };
    const std::array end{at(-16, low), at(12, low), at(5, (low + high) / 2), at(12, high), at(-16, high)};
    area.Polygon(end, {Faded(Rgb(0x1f3556), alpha), Faded(Rgb(0x315079), alpha)});
}

}  // namespace

Theme::Part Theme::PartOf(std::string_view name) {
    static constexpr std::array<std::pair<std::string_view, Part>, 18> names{
        {{"panel", Part::Panel},
         {"window", Part::Window},
         {"band", Part::Band},
         {"card", Part::Card},
         {"slot", Part::Slot},
         {"plate", Part::Plate},
         {"tray", Part::Tray},
         {"pill", Part::Pill},
         {"key", Part::Key},
         {"mainKey", Part::MainKey},
         {"softKey", Part::SoftKey},
         {"tab", Part::Tab},
         {"mark", Part::Mark},
         {"bubble", Part::Bubble},
         {"bar", Part::Bar},
         {"wallpaper", Part::Wallpaper},
         {"frame", Part::Frame},
         {"nothing", Part::Nothing}}};
    const auto found = std::ranges::find(names, name, &std::pair<std::string_view, Part>::first);
    return found == names.end() ? Part::None : found->second;
}

Color Theme::Draw(PictureArea& area, Part part, Rect box, State state, float alpha) {
    const float unit = Screen::UnitScale();
    const auto faded = [alpha](Color color) { return Faded(color, alpha); };
    const auto shadow = [&](float corner) {
        area.Round({box.x - unit, box.y - 4 * unit, box.width + 2 * unit, box.height + 2 * unit}, corner,
                   faded({0.2f, 0.1f, 0, 0.18f}));
    };
    switch (part) {
        case Part::None:
        case Part::Nothing: return Clear;
        case Part::Wallpaper: DrawWallpaper(area, box, Paper, alpha); return Paper;
        case Part::Frame: {
            const float corner = Corner(box, 14);
            area.RoundFrame(box, corner, faded(DarkWood), 5 * unit);
            area.RoundFrame(Inner(box, unit), corner, faded(Gold), 2 * unit);
            return Clear;
        }
        case Part::Panel: {
            const float corner = Corner(box, 14);
            shadow(corner);
            area.Round(box, corner, faded(PaperEdge));
            area.Round(Inner(box, 1.5f * unit), corner - unit, {faded(PaperLow), faded(Paper)});
            return Paper;
        }
        case Part::Window: {
            const float corner = Corner(box, 22);
            shadow(corner);
            area.Round(box, corner, {faded(DarkWood), faded(Wood)});
            area.Round(Inner(box, 4 * unit), corner - 4 * unit, faded(Gold));
            area.Round(Inner(box, 6 * unit), corner - 6 * unit, {faded(PaperLow), faded(Paper)});
            return Paper;
        }
        case Part::Band: {
            const float corner = Corner(box, 14);
            for (const bool isRight : {false, true}) DrawRibbonEnd(area, box, isRight, alpha);
            area.Round({box.x, box.y - 3 * unit, box.width, box.height}, corner, faded({0.1f, 0.05f, 0, 0.25f}));
            area.Round(box, corner, faded(Rgb(0x2b4468)));
            area.Round(Inner(box, 2 * unit), corner - 2 * unit, {faded(Rgb(0x3a5f8f)), faded(Rgb(0x5484b8))});
            for (const float y : {5 * unit, box.height - 6.5f * unit})
                area.Fill({box.x + corner, box.y + y, box.width - 2 * corner, 1.5f * unit}, faded(Gold));
            return Rgb(0x3a5f8f);
        }
        case Part::Card: {
            const float corner = Corner(box, 16);
            area.Round({box.x, box.y - 4 * unit, box.width, box.height}, corner, faded({0.2f, 0.1f, 0, 0.26f}));
            area.Round(box, corner, faded(state == State::On ? Rgb(0xe88a1f) : Rgb(0xc29a62)));
            const float line = (state == State::On ? 4 : 1.5f) * unit;
            area.Round(Inner(box, line), corner - line, {faded(PaperLow), faded(Rgb(0xfffdf6))});
            return Paper;
        }
        case Part::Slot: {
            const float corner = Corner(box, 10);
            area.Round(box, corner, faded(Rgb(0xb99c6c)));
            area.Round(
                {box.x + unit, box.y + unit, box.width - 2 * unit, box.height - 3 * unit}, corner - unit, faded(Deep));
            return Deep;
        }
        case Part::Plate:
            area.Round(box, Corner(box, 12), faded({0.13f, 0.1f, 0.12f, 0.62f}));
            return {0.13f, 0.1f, 0.12f, 1};
        case Part::Tray: {
            const float corner = Corner(box, 14);
            area.Round({box.x, box.y - unit, box.width, box.height}, corner, faded({1, 0.85f, 0.6f, 0.25f}));
            area.Round(box, corner, {faded(Rgb(0x452b1d)), faded(Rgb(0x321e14))});
            return DarkWood;
        }
        case Part::Pill:
            area.Round(box, box.height / 2, faded({0.98f, 0.85f, 0.55f, 0.55f}));
            area.Round(Inner(box, 1.5f * unit), box.height / 2, faded({0.2f, 0.13f, 0.1f, 0.95f}));
            return DarkWood;
        case Part::Key: return DrawKey(area, box, Usual, state, alpha);
        case Part::MainKey: return DrawKey(area, box, Main, state, alpha);
        case Part::SoftKey: return DrawKey(area, box, Soft, state, alpha);
        case Part::Tab: {
            const float corner = Corner(box, 12);
            const bool isOn = state == State::On;
            area.Round(box, corner, faded(isOn ? Main.edge : Rgb(0xa98a5c)));
            area.Round(Inner(box, 2 * unit), corner - 2 * unit,
                       isOn ? Tone(faded(Main.low), faded(Main.high)) : Tone(faded(Deep), faded(Rgb(0xf1e3c4))));
            return isOn ? Main.high : Deep;
        }
        case Part::Mark: {
            const float corner = std::min(box.width, box.height) / 2;
            area.Round(box, corner, faded(Light));
            area.Round(Inner(box, 2 * unit), corner - 2 * unit, faded(Alarm));
            return Alarm;
        }
        case Part::Bubble: {
            const float corner = Corner(box, 20);
            shadow(corner);
            area.Round(box, corner, faded(Wood));
            area.Round(Inner(box, 2.5f * unit), corner - 2 * unit, faded(Light));
            return Light;
        }
        case Part::Bar: {
            area.Fill(box, {faded(Rgb(0x4b2f1d)), faded(Rgb(0x7a5030))});
            const bool isAbove = box.Center().y > area.place.Center().y;
            area.Fill({box.x, isAbove ? box.y : box.y + box.height - 4 * unit, box.width, 4 * unit}, faded(Gold));
            return DarkWood;
        }
    }
    return Clear;
}

void Theme::DrawCard(PictureArea& area, Rect box, Color color, float alpha) {
    const float unit = Screen::UnitScale(), corner = Corner(box, 16), line = std::min(1.5f * unit, corner * 0.5f);
    area.Round({box.x, box.y - 4 * line / 1.5f, box.width, box.height}, corner, Faded({0.2f, 0.1f, 0, 0.26f}, alpha));
    area.Round(box, corner, Faded(Lighter(color, -0.3f), alpha));
    area.Round(Inner(box, line), corner - line, {Faded(color, alpha), Faded(Lighter(color, 0.45f), alpha)});
}

void Theme::DrawWallpaper(PictureArea& area, Rect box, Color color, float alpha) {
    const std::string key = "wallpaper " + std::to_string(color.r) + std::to_string(color.g) + std::to_string(color.b);
    area.Keep(
        key, box,
        [&](PictureArea& paper) {
            paper.Fill(box, {Lighter(color, -0.08f), Lighter(color, 0.25f)});
            const float step = 96 * Screen::UnitScale(), size = step * 0.16f;
            int row = 0;
            for (float y = box.y; y < box.y + box.height + step; y += step / 2, ++row)
                for (float x = box.x + (row % 2 ? step / 2 : 0); x < box.x + box.width + step; x += step) {
                    const std::array diamond{
                        Vec2(x, y - size), Vec2(x + size, y), Vec2(x, y + size), Vec2(x - size, y)};
                    paper.Polygon(diamond, Faded(Lighter(color, -0.25f), 0.16f));
                }
        },
        alpha);
}

void Theme::DrawGauge(PictureArea& area, Rect box, float from, float to, Color color, float alpha) {
    const float unit = Screen::UnitScale(), corner = std::min(box.width, box.height) / 2;
    const auto faded = [alpha](Color part) { return Faded(part, alpha); };
    area.Round(box, corner, faded(DarkWood));
    const Rect inner = Inner(box, std::min(2 * unit, corner * 0.4f));
    area.Round(inner, corner, faded(Rgb(0x6d5a48)));
    Rect part = inner;
    if (box.height > box.width) part.y += inner.height * from, part.height *= to - from;
    else part.x += inner.width * from, part.width *= to - from;
    area.Round(part, corner, {faded(Lighter(color, -0.15f)), faded(Lighter(color, 0.25f))});
}

}  // namespace engine
