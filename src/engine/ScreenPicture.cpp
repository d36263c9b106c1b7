// The picture of the present screen: the world, then everything flat, as the theme and the data's looks have it.

#include <algorithm>
#include <cmath>
#include <span>
#include <unordered_map>

#include <nlohmann/json.hpp>

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Dressing.h"
#include "engine/FrameParts.h"
#include "engine/Look.h"
#include "engine/Paint.h"
#include "engine/Rising.h"
#include "engine/Shown.h"
#include "engine/Strings.h"
#include "engine/TextTints.h"
#include "engine/Theme.h"
#include "engine/World.h"

namespace engine {

namespace {

constexpr float LeastAlpha = 0.02f;

using Part = Theme::Part;
using State = Theme::State;

bool IsOff(Color tint) { return Theme::StateOf(tint) == State::Off; }

/// "#00000066" is a colour with its alpha.
bool IsColor(std::string_view name, Color& color) {
    std::vector<std::uint8_t> parts;
    if (!name.starts_with('#') || !FromHex(name.substr(1), parts) || parts.size() != 4) return false;
    color = Color(parts[0], parts[1], parts[2], parts[3]) / 255.0f;
    return true;
}

float LightOf(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }

/// "toCrystalCharge" as a player would call it: "Crystal charge". What only tells files and fields apart is left out.
std::string PlainName(std::string_view name) {
    std::vector<std::string> words{""};
    for (const char letter : name.substr(name.rfind('/') + 1)) {
        const bool isUpper = letter >= 'A' && letter <= 'Z', isDigit = letter >= '0' && letter <= '9';
        const char before = words.back().empty() ? 'A' : words.back().back();
        if ((isUpper && before >= 'a') || (isDigit && before > '9') || letter == '_' || letter == ' ')
            words.emplace_back();
        if (letter != '_' && letter != ' ') words.back() += letter;
    }
    const auto isEmpty = [](std::string_view word) {
        if (word.size() == 1 || word.find_first_not_of("0123456789") == word.npos) return true;
        for (const std::string_view known : {"to", "kx", "common", "icon", "btn", "button", "tgl", "toggle", "img",
                                             "image", "images", "obj", "object"})
            if (EqualsIgnoreCase(word, known)) return true;
        return false;
    };
    auto telling = words;
    std::erase_if(telling, isEmpty);
    std::string plain = ToLower(Join(telling.empty() ? words : telling, " "));
    if (plain == "ok") return "OK";
    if (!plain.empty()) plain[0] = ToUpper(plain.substr(0, 1))[0];
    return plain;
}

/// Its box on the screen, though a mask may leave only a part.
Rect WholeBox(const Shown& item) {
    Shown unmasked = item;
    unmasked.clip = {-1e6f, -1e6f, 2e6f, 2e6f};
    return unmasked.Bounds();
}

/// What the data make of an element: a part of the theme, a picture, or a key with a picture on it.
struct Dress {
    Part part = Part::None;
    bool isOn = false;
    Vec4 around{0, 0, 0, 0};  // how far it reaches beyond its object: left, right, top, bottom
    const Look* picture = nullptr;
    Color paper = Clear;   // what words stand on, where a picture is nothing else
    bool isInAir = false;  // it moves before the ground that words stand on

    Rect Around(Rect box, float unit) const {
        const Vec4 more = around * unit;
        return {box.x - more.x, box.y - more.w, box.width + more.x + more.y, box.height + more.z + more.w};
    }

    static const Dress& Of(const Look& look) {
        static auto& known = *new std::unordered_map<const Look*, Dress>;
        const auto [entry, isNew] = known.try_emplace(&look);
        if (!isNew || look.IsEmpty()) return entry->second;
        const auto& data = look.Data();
        if (data.is_string())
            if (const Look& named = Look::Named(data.get<std::string>()); !named.IsEmpty() && &named != &look) {
                const Dress found = Of(named);
                return known[&look] = found;
            }
        Dress& dress = entry->second;
        if (data.is_string()) dress.part = Theme::PartOf(data.get<std::string>());
        else dress.part = Theme::PartOf(look.TextOf("part"));
        dress.paper = look.ColorOf("paper", Clear);
        dress.isOn = data.is_object() && data.value("on", false);
        dress.isInAir = data.is_object() && data.contains("moves");
        if (data.is_object() && data.contains("around"))
            for (int i = 0; i < 4; ++i) dress.around[i] = data["around"].at(static_cast<std::size_t>(i)).get<float>();
        if (dress.part == Part::None) dress.picture = &look;
        else if (data.is_object() && data.contains("icon")) dress.picture = &Look::Of(data["icon"].dump());
        return dress;
    }
};

/// How a sprite looks: by its own data, by its name in the program's list, or as the pictograph that it is called.
const Look& LookOf(const Sprite& sprite) {
    if (!sprite.look.empty()) return Look::Of(sprite.look);
    const std::string& name = sprite.Name();
    const bool isPictograph = !name.empty() && (name[0] == '\xF0' || name[0] == '\xE2');
    const Look& named = Look::Named(name);
    return named.IsEmpty() && isPictograph ? Look::Of('"' + name + '"') : named;
}

class ScreenPainter {
public:
    ScreenPainter(std::span<const Shown> shown, bool isFollowed) : shown(shown), rising(isFollowed) {}

    /// Many screens of the town leave nothing to be seen of what lies below them and below its header and footer.
    static std::span<const Shown> Uncovered(std::span<const Shown> all) {
        float low = 0, high = Screen::Area().height;  // between them the sheets and bars so far leave something
        for (std::size_t i = all.size(); i-- > 0;) {
            if (!Covers(all[i])) continue;
            const Rect box = all[i].Bounds();
            if (box.y <= low) low = std::max(low, box.y + box.height);
            if (box.y + box.height >= high) high = std::min(high, box.y);
            if (low >= high) return all.subspan(i);
        }
        return all;
    }

    void Draw() {
        for (Shown item : shown) {
            rising.Move(item);
            if (item.alpha < LeastAlpha) continue;
            Paint::SetClip(item.clip);
            clip = item.clip;
            if (item.backdrop) {
                area.Fill(item.clip, Faded(item.backdrop->color, item.alpha));
                grounds.clear();
                opensWindow = true;
                hasMainKey = false;
            } else {
                if (item.isDrawn) DrawItem(item);
                for (std::size_t i = 0; i < item.object->ChildCount(); ++i)
                    if (SceneObject* child = item.object->Child(i); !child->IsRect())
                        Paint::DrawWorld({&child, 1}, area);
            }
        }
    }

private:
    void DrawItem(const Shown& item) {
        // A closed window is shrunk to nothing; its edges would leave a dot.
        if (Length(Vec2(item.toScreen[0])) * Length(Vec2(item.toScreen[1])) < 1e-6f) return;
        const Rect box = WholeBox(item);
        const auto* control = item.object->Get<Selectable>();
        const auto* graphic = item.object->Get<Graphic>();
        const bool isFaded = graphic && graphic->GetColor().a < LeastAlpha;
        const bool isFadedText = isFaded && dynamic_cast<const Text*>(graphic);  // its ground has gone with it
        if (isFaded || (graphic && !graphic->IsEnabled())) graphic = nullptr;
        const bool isControl = control && (control->IsEnabled() || dynamic_cast<const Slider*>(control));
        if (isControl || (control && graphic && IsOff(graphic->GetColor()))) DrawControl(item, *control, graphic, box);
        else if (const auto* image = dynamic_cast<const Image*>(graphic)) DrawImage(item, *image, box);
        else if (const auto* raw = dynamic_cast<const RawImage*>(graphic))
            DrawPicture(item, box, raw->GetColor(), Look::Named(raw->texture), raw->texture);
        else if (const auto* text = dynamic_cast<const Text*>(graphic)) DrawText(item, *text, box);
        else if (const Look* look = isFadedText ? nullptr : OwnLook(item)) DrawLook(item, *look, box, White);
        else if (const std::string_view label = Trim(LabelOf(item)); !label.empty() && !item.object->Get<Graphic>())
            DrawPicture(item, box, White, Look::Named(label), label);
        PictureArea own(box);
        Tell(*item.object, &ComponentType::picture, own);
    }

    // --- what lies below words

    struct Ground {
        Rect box;
        Color color;  // clear: a picture
    };
    void Remember(Rect box, Color color) { grounds.push_back({Intersection(box, clip), color}); }
    Color GroundAt(Vec2 point) const {
        for (auto ground = grounds.rbegin(); ground != grounds.rend(); ++ground)
            if (ground->box.Contains(point)) return ground->color;
        return Clear;
    }

    /// A colour that can be read there; texts that the game has white or grey are dark on paper.
    void WriteOn(Color ground, std::string_view line, Vec2 at, Vec2 anchor, float height, Color color, Weight weight) {
        const bool isColourless = std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b}) < 0.06f;
        const float light = LightOf(color);
        if (ground.a == 0) {
            const bool isDark = isColourless ? light < 0.35f : light < 0.25f;
            const Color inner = isDark ? Color(Vec3(Theme::Light), color.a) : color;
            return area.WriteEdged(line, at, anchor, height, inner, Theme::DarkWood, Weight::Bold);
        }
        const bool isOnPaper = LightOf(ground) > 0.5f;
        const auto isGold = [](Color tone) { return tone.r > 0.7f && tone.g > 0.4f && tone.b < 0.65f * tone.r; };
        if (isGold(color) && isGold(ground)) {  // what the game gilds lies on gold itself here
            color = {Vec3(Theme::Ink), color.a};
        } else if (isColourless) {
            const bool isFaint = light > 0.35f && light < 0.8f;
            const Color ink = isOnPaper ? isFaint ? Theme::Faint : Theme::Ink
                              : isFaint ? Color(0.82f, 0.78f, 0.72f, 1)
                                        : Theme::Light;
            color = {Vec3(ink), color.a};
        } else if (isOnPaper && light > 0.42f) color = {Vec3(color) * (0.42f / light), color.a};
        else if (!isOnPaper && light < 0.6f) color = Lighter(color, 0.6f - light);
        area.Write(line, at, anchor, height, color, weight);
    }

    /// The same for a line in several colours, from its left end. `begin` is its place in the whole text.
    void WriteTinted(Color ground, std::string_view line, std::size_t begin, std::span<const TextTint> tints, Vec2 at,
                     float height, Color usual, float alpha, Weight weight) {
        const auto write = [&](std::size_t end, std::size_t& from, Color color) {
            end = std::clamp(end, begin + from, begin + line.size()) - begin;
            if (end == from) return;
            const Vec2 place(at.x + area.WidthOf(line.substr(0, from), height, weight), at.y);
            WriteOn(ground, line.substr(from, end - from), place, {0, 0.5f}, height, Faded(color, alpha), weight);
            from = end;
        };
        std::size_t from = 0;
        for (const TextTint& tint : tints) {
            write(tint.begin, from, usual);
            write(tint.end, from, Color(Vec3(tint.color), tint.color.a * usual.a));
        }
        write(begin + line.size(), from, usual);
    }

    // --- pictures

    static const Look* OwnLook(const Shown& item) {
        const auto* own = item.object->Get<Appearance>();
        return own ? &Look::Of(own->look) : nullptr;
    }

    /// From the left edge to the right one, without a gap.
    static bool Covers(const Shown& item) {
        if (!item.isDrawn || item.alpha < 1) return false;
        if (const Rect box = item.Bounds(); box.x > 0 || box.width < Screen::Area().width) return false;
        const Look* look = OwnLook(item);
        if (!look || item.object->Get<Selectable>() || item.object->Get<Graphic>()) return false;
        const Part part = Dress::Of(*look).part;
        return part == Part::Wallpaper || part == Part::Bar;
    }

    void DrawLook(const Shown& item, const Look& look, Rect box, Color tint) {
        const Dress& dress = Dress::Of(look);
        if (dress.part == Part::Bubble && !HasTexts(*item.object)) return;  // nobody speaks yet
        const float alpha = item.alpha * tint.a;
        box = dress.Around(box, unit);
        const State state = Theme::StateOf(tint, dress.isOn);
        const Part part = OfSeveral(dress.part, state);
        if (part == Part::Nothing) return;
        if (part == Part::Wallpaper) hasMainKey = false;  // whatever was before lies behind it
        if (part == Part::Wallpaper && dress.paper.a > 0) {
            Theme::DrawWallpaper(area, box, dress.paper, alpha);
            Remember(box, dress.paper);
        } else if (part == Part::Card && dress.paper.a > 0) {
            const Color paper = dress.paper * Color(Vec3(tint), 1);
            Theme::DrawCard(area, box, paper, alpha);
            Remember(box, paper);
        } else if (part != Part::None) {
            Remember(box, Theme::Draw(area, part, box, state, alpha));
        }
        if (!dress.picture) return;
        const bool isDark = LightOf(tint) < 0.25f && dress.part == Part::None;
        if (const std::string_view label = LabelOf(item); isDark && !label.empty())
            DrawHidden(*dress.picture, box, label, alpha);
        else if (isDark || IsOff(tint)) area.Draw(*dress.picture, box, (isDark ? 0.25f : 0.4f) * alpha);
        else area.Draw(*dress.picture, box, Color(Vec3(tint), alpha));
        if (dress.part == Part::None && !dress.isInAir) Remember(box, dress.paper);
    }

    /// The shadow of what the player has yet to meet.
    void DrawHidden(const Look& picture, Rect box, std::string_view label, float alpha) {
        area.Draw(picture, box, Color(0.2f, 0.17f, 0.3f, alpha));
        area.WriteEdged(
            label, box.Center(), {0.5f, 0.5f}, box.height * 0.5f, Faded(Theme::Gold, alpha), Theme::DarkWood);
    }

    void DrawPicture(const Shown& item, Rect box, Color color, const Look& look, std::string_view name) {
        if (const Look* own = OwnLook(item)) return DrawLook(item, *own, box, color);
        if (!look.IsEmpty()) return DrawLook(item, look, box, color);
        if (Color plain; IsColor(name, plain)) return DrawColor(item, box, plain * color);
        std::string_view label = LabelOf(item);
        if (label == " ") label = "";  // says that it needs no words
        if (const Look& known = Look::Named(label); !known.IsEmpty()) return DrawLook(item, known, box, color);
        const bool isPlain = name.size() == 1 || name.find_first_of("_/0123456789") == name.npos;
        if (!label.empty() || (!name.empty() && isPlain))
            return WriteLabel(item, box, label.empty() ? name : label, color);
        if (name.empty()) return DrawBox(item, box, color);
        Remember(box, Theme::Draw(area, Part::Slot, box, State::Usual, item.alpha * color.a));
        WriteLabel(item, box, PlainName(name), Theme::Faint);
    }

    /// A small area of one colour is a card; over the whole width it is only ground.
    void DrawColor(const Shown& item, Rect box, Color color) {
        const bool isWide = box.width > area.place.width * 0.97f;
        if (isWide && box.height > area.place.height * 0.97f) hasMainKey = false;
        if (color.a > 0.9f && !isWide) Theme::DrawCard(area, box, color, item.alpha);
        else if (color.a > 0.9f && box.height > area.place.height * 0.6f && LightOf(color) > 0.4f)
            Theme::DrawWallpaper(area, box, color, item.alpha);
        else if (isWide) area.Fill(box, Faded(color, item.alpha));
        else area.Round(box, std::min(12 * unit, box.height * 0.3f), Faded(color, item.alpha));
        if (color.a > 0.6f) Remember(box, {Vec3(color), 1});
    }

    /// An image without a picture: ground for others, or only a shade.
    void DrawBox(const Shown& item, Rect box, Color color) {
        const std::string name = ToLower(item.object->Name());
        if (name.ends_with("frame"))
            return area.RoundFrame(box, 10 * unit, Faded(Theme::Gold, item.alpha * color.a), 3 * unit);
        const bool isColourless = color.r == color.g && color.g == color.b;
        if (color.a < 0.9f || !isColourless || color.r < 0.3f) return DrawColor(item, box, color);
        if (box.width >= area.place.width * 0.98f && box.height >= area.place.height * 0.9f)
            return DrawColor(item, box, {0.96f, 0.91f, 0.8f, 1});
        // The first one over what was dimmed is the window.
        const bool isWindow = box.width > area.place.width * 0.4f && std::exchange(opensWindow, false);
        const Part part = IsOff(color) ? Part::Slot : isWindow ? Part::Window : Part::Panel;
        Remember(box, Theme::Draw(area, part, box, State::Usual, item.alpha));
    }

    /// What a toggle shows while it is on needs no picture.
    static bool IsMark(const SceneObject& object) {
        const auto* toggle = object.Parent() ? object.Parent()->Get<Toggle>() : nullptr;
        return toggle && toggle->graphic && toggle->graphic->Object() == &object;
    }

    static std::string_view LabelOf(const Shown& item) {
        const auto* label = item.object->Get<Label>();
        return label ? std::string_view(label->label) : "";
    }

    /// In the middle, as large as there is room.
    void WriteLabel(const Shown& item, Rect box, std::string_view words, Color color) {
        float height = std::min(24 * unit, box.height * 0.6f);
        const float width = area.WidthOf(words, height, Weight::Bold), room = box.width - 8 * unit;
        std::string line(words);
        if (width > room) height = std::max(height * room / width, std::min(height, area.LeastLetters(unit)));
        if (area.WidthOf(line, height, Weight::Bold) > room + 1) line = Cut(line, height, room, Weight::Bold);
        WriteOn(
            GroundAt(box.Center()), line, box.Center(), {0.5f, 0.5f}, height, Faded(color, item.alpha), Weight::Bold);
    }

    void DrawImage(const Shown& item, const Image& image, Rect box) {
        if (item.object->Parent() && item.object->Parent()->Get<Scrollbar>()) return;  // drawn with its bar
        const Sprite* sprite = image.GetSprite().get();
        const std::string_view name = sprite ? std::string_view(sprite->Name()) : "";
        if (name.empty() && LabelOf(item).empty() && !OwnLook(item) && IsMark(*item.object)) return;
        if (image.type != Image::Type::Filled && image.fillAmount >= 1) {
            const Look& look = sprite ? LookOf(*sprite) : Look::Of("");
            return DrawPicture(item, box, image.GetColor(), look, name);
        }
        const Color color = image.GetColor();
        if (color.a >= 0.9f) {
            const bool isWhite = color.r == color.g && color.g == color.b;
            Theme::DrawGauge(area, box, 0, Clamp01(image.fillAmount), isWhite ? Theme::Good : color, item.alpha);
            return Remember(box, Clear);
        }
        box.height *= Clamp01(image.fillAmount);  // a shade, as over a skill that recovers
        area.Fill(box, Faded(color, item.alpha));
    }

    // --- controls

    /// Whatever else could be done, a screen or window has one main key: the first that can be used.
    Part OfSeveral(Part part, State state) {
        const bool isMain = part == Part::MainKey && state != State::Off;
        return isMain && std::exchange(hasMainKey, true) ? Part::Key : part;
    }

    void DrawControl(const Shown& item, const Selectable& control, const Graphic* graphic, Rect box) {
        const Color tint = graphic && !dynamic_cast<const Text*>(graphic) ? graphic->GetColor() : White;
        // Of several toggles the others are grey, but they can be chosen.
        const auto* toggle = dynamic_cast<const Toggle*>(&control);
        const bool isGrey = tint.r == tint.g && tint.r <= 0.6f && !toggle;
        const bool isUsable = control.IsEnabled() && control.interactable && item.isInteractable && !isGrey;
        const bool isPressed = control.State() == SelectionState::Pressed || WasJustPressed(*item.object);
        const State state = !isUsable ? State::Off : isPressed ? State::Pressed : State::Usual;
        if (const auto* slider = dynamic_cast<const Slider*>(&control))
            return DrawSlider(*slider, box, isUsable, item.alpha);
        if (const auto* bar = dynamic_cast<const Scrollbar*>(&control)) {
            const float start = bar->value * (1 - bar->size);
            if (graphic && bar->size < 1) DrawScrollbar(box, start, start + bar->size, item.alpha * tint.a);
            return;
        }
        if (dynamic_cast<const InputField*>(&control))
            return Remember(box, Theme::Draw(area, Part::Slot, box, state, item.alpha));
        const auto* image = dynamic_cast<const Image*>(graphic);
        const Sprite* sprite = image ? image->GetSprite().get() : nullptr;
        const Look* own = OwnLook(item);
        const Dress dress = own ? Dress::Of(*own) : Dress();
        if (!toggle && !own && box.width * box.height >= area.place.width * area.place.height / 2) {
            // It only takes taps.
            if (const std::string_view label = LabelOf(item); !label.empty()) WriteLabel(item, box, label, White);
            return;
        }
        const Part usual = toggle ? Part::Tab : Part::Key;
        const Part part = dress.part == Part::None ? usual : OfSeveral(dress.part, state);
        box = dress.Around(box, unit);
        Remember(box, Theme::Draw(area, part, box, toggle && toggle->IsOn() ? State::On : state, item.alpha));
        const Rect whole = box;
        if (isGrey || !control.interactable) box = TellWhyOff(item, box);
        const float alpha = item.alpha * (isUsable ? 1 : 0.4f);
        const std::string_view label = LabelOf(item);
        const bool hasWords = HasWords(*item.object);
        if (!dress.picture && box.height < whole.height) rooms.push_back({item.object, whole, box});
        if (dress.picture) {
            const Rect words = PutOnKey(*dress.picture, box, hasWords || !label.empty(), alpha);
            rooms.push_back({item.object, whole, words});
            if (!hasWords && !label.empty()) WriteLabel(item, words, label, isUsable ? Theme::Ink : Theme::Faint);
            return;
        }
        const Look* look = nullptr;
        if (sprite) look = &LookOf(*sprite);
        if ((!look || look->IsEmpty()) && !label.empty()) look = &Look::Named(label);
        if (look && !look->IsEmpty()) {
            const float edge = std::min(box.width, box.height) * 0.1f;
            return area.Draw(
                *look, {box.x + edge, box.y + edge * 1.3f, box.width - 2 * edge, box.height - 2 * edge}, alpha);
        }
        if (hasWords || (label.empty() && IsGround(*item.object))) return;
        WriteLabel(
            item, box, label.empty() ? PlainName(item.object->Name()) : label, isUsable ? Theme::Ink : Theme::Faint);
    }

    /// Below the words of a key. Gives the room that is left for them.
    Rect TellWhyOff(const Shown& item, Rect box) {
        const auto* label = item.object->Get<Label>();
        if (!label || label->whyOff.empty()) return box;
        const float height = Theme::LeastLetters * unit, used = height + Theme::Gap * unit;
        area.Write(label->whyOff, {box.Center().x, box.y + used - height / 2}, {0.5f, 0.5f}, height,
                   Faded(Theme::Faint, item.alpha));
        return {box.x, box.y + used, box.width, box.height - used};
    }

    /// The picture above the words of a tall key, before those of a wide one. Gives the room that is left for them.
    Rect PutOnKey(const Look& picture, Rect box, bool hasWords, float alpha) {
        const float edge = std::min(box.width, box.height) * 0.1f;
        Rect inner{box.x + edge, box.y + edge * 1.4f, box.width - 2 * edge, box.height - 2.2f * edge};
        if (!hasWords) return area.Draw(picture, inner, alpha), inner;
        if (box.height > box.width * 0.6f) {
            const float words = std::min(26 * unit, inner.height * 0.36f);
            area.Draw(picture, {inner.x, inner.y + words, inner.width, inner.height - words}, alpha);
            return {inner.x, inner.y, inner.width, words};
        }
        const float size = std::min(inner.height, inner.width * 0.35f);
        area.Draw(picture, {inner.x, inner.y, size, inner.height}, alpha);
        return {inner.x + size + edge * 0.6f, inner.y, inner.width - size - edge * 0.6f, inner.height};
    }

    /// Names of what takes taps for others, and has nothing to say.
    static bool IsGround(const SceneObject& object) {
        const std::string name = ToLower(object.Name());
        return std::ranges::any_of(
            std::initializer_list<std::string_view>{"bg", "background", "base", "panel", "active"},
            [&](std::string_view word) { return name.find(word) != name.npos; });
    }

    void DrawSlider(const Slider& slider, Rect box, bool isUsable, float alpha) {
        const float value = slider.NormalizedValue(), thick = std::min(14 * unit, box.height);
        Theme::DrawGauge(area, {box.x, box.Center().y - thick / 2, box.width, thick}, 0, value,
                         isUsable || !slider.interactable ? Theme::Good : Theme::Faint, alpha);
        const float knob = std::min(box.height, 34 * unit);
        const float x = box.x + knob / 2 + (box.width - knob) * value;
        if (slider.interactable)  // others only show how far something is
            Theme::Draw(area, Part::MainKey, {x - knob / 2, box.Center().y - knob / 2, knob, knob},
                        isUsable ? State::Usual : State::Off, alpha);
    }

    void DrawScrollbar(Rect box, float from, float to, float alpha) {
        const float thick = 8 * unit;
        const bool isUpright = box.height > box.width;
        if (isUpright) box = {box.x + box.width - thick, box.y, std::min(thick, box.width), box.height};
        else box = {box.x, box.y, box.width, std::min(thick, box.height)};
        area.Round(box, thick / 2, Faded({0.3f, 0.2f, 0.1f, 0.25f}, alpha));
        if (isUpright) box.y += box.height * from, box.height *= to - from;
        else box.x += box.width * from, box.width *= to - from;
        area.Round(box, thick / 2, Faded(Theme::Wood, alpha));
    }

    static bool HasTexts(const SceneObject& object) {
        for (const Text* text : object.AllInChildren<Text>())
            if (text->IsEnabled() && !text->text.empty()) return true;
        return false;
    }

    static bool HasWords(const SceneObject& object) {
        if (HasTexts(object)) return true;
        for (const Image* image : object.AllInChildren<Image>())  // or a picture that says it
            if (image->Object() != &object && image->IsEnabled() && image->GetSprite() &&
                Dress::Of(LookOf(*image->GetSprite())).part == Part::None)
                return true;
        return false;
    }

    // --- words

    /// Words that the data put elsewhere on a key stay there.
    static bool IsInMiddle(Rect words, Rect key) {
        const Vec2 away = glm::abs(words.Center() - key.Center());
        return words.width > key.width * 0.5f && away.x < key.width * 0.05f && away.y < key.height * 0.15f;
    }

    /// Where a picture stands on the key that the words belong to.
    const Rect* RoomOnKey(const SceneObject& object, Rect box) const {
        if (rooms.empty()) return nullptr;
        const SceneObject* above = object.Parent();
        for (int i = 0; i < 3 && above; ++i, above = above->Parent())
            for (auto room = rooms.rbegin(); room != rooms.rend(); ++room)
                if (room->key == above) return IsInMiddle(box, room->whole) ? &room->box : nullptr;
        return nullptr;
    }

    /// A plate is as wide as its words and fades with them, a mark as small.
    void DrawBehind(const Shown& item, const Look& look, const Text& text, Rect box, float widest, float anchor) {
        const Dress& dress = Dress::Of(look);
        if (dress.part == Part::Plate)
            return DrawLook(item, look, {box.x + (box.width - widest) * anchor, box.y, widest, box.height},
                            {1, 1, 1, text.GetColor().a});
        if (dress.part == Part::Mark) {
            const float size = std::min(30 * unit, box.height);
            const float width = std::max(size, area.WidthOf(text.text, size * 0.7f, Weight::Bold) + size * 0.4f);
            box = {box.Center().x - width / 2, box.Center().y - size / 2, width, size};
        }
        DrawLook(item, look, box, IsOff(text.GetColor()) ? Grey : White);
    }

    /// How difficult or dear something is, as it is everywhere else. False for a line that says more.
    bool DrawStars(std::string_view line, Vec2 at, float anchor, float height) {
        constexpr std::string_view star = "★";
        const auto count = static_cast<float>(line.size() / star.size());
        for (std::size_t i = 0; i < line.size(); i += star.size())
            if (line.substr(i, star.size()) != star) return false;
        for (float i = 0; i < count; ++i)
            area.Draw(Look::Named(star), {at.x + (i - count * anchor) * height, at.y - height / 2, height, height});
        return true;
    }

    struct Fitting {
        std::string key;
        float height = 0;
        std::vector<std::string> lines;
        std::vector<TextTint> tints;
    };
    /// So much of a line as there is room for.
    std::string Cut(std::string line, float height, float width, Weight weight) {
        for (std::size_t left = Utf16Length(line); left > 0 && area.WidthOf(line + "…", height, weight) > width;)
            line = Utf16Part(line, 0, --left);
        return line + "…";
    }

    /// As large as it should be, or as small as it must to fit without breaking a word, but never too small for a
    /// phone: what still doesn't fit is left out. Worked out once for each text.
    const Fitting& Fit(const Text& text, Rect box, float scale, Weight weight) {
        static auto& known = *new std::unordered_map<const Text*, Fitting>;
        if (known.size() > 3000) known.clear();
        std::string key = text.text;
        for (const float part : {box.width, box.height, scale * static_cast<float>(text.fontSize)})
            key.append(1, ' ').append(std::to_string(static_cast<int>(part * 4)));
        Fitting& fitting = known[&text];
        if (fitting.key == key) return fitting;
        fitting.key = std::move(key);
        const float full = static_cast<float>(text.fontSize) * scale;
        const std::string words = text.PlainText();
        fitting.tints = TintsOf(text.text);
        const float least = std::min(1.0f, area.LeastLetters(scale) / full);
        // Who takes a text's own measure for its box, which real letters may exceed, means all of it.
        const bool isMeasured = std::abs(text.PreferredWidth() * scale - box.width) < 0.01f * box.width;
        const float room = isMeasured ? INFINITY : box.width * 1.02f;
        for (float part = 1;; part = std::max(part * 0.92f, least)) {
            fitting.height = full * part;
            fitting.lines = text.Lines(box.width / scale / part);
            float widest = 0;
            for (const std::string& line : fitting.lines)
                widest = std::max(widest, area.WidthOf(line, fitting.height, weight));
            for (std::size_t at = 0; at < words.size();) {  // what letters run on without a gap
                const std::size_t end = std::min(words.find_first_of(" \n", at), words.size());
                if (end > at && end - at < 24)
                    widest = std::max(widest, area.WidthOf(words.substr(at, end - at), fitting.height, weight));
                at = end + 1;
            }
            const auto count = static_cast<float>(fitting.lines.size());
            if (count * fitting.height * 1.2f <= box.height * 1.1f && widest <= room) return fitting;
            if (part == least) break;
        }
        const auto most = static_cast<std::size_t>(std::max(box.height * 1.1f / (fitting.height * 1.2f), 1.0f));
        // Lines are reckoned without the font, whose letters may be wider: they rather break earlier than end in dots.
        const auto isTooWide = [&](const std::string& line) {
            return area.WidthOf(line, fitting.height, weight) > room;
        };
        for (float earlier = 0.95f; earlier > 0.7f && std::ranges::any_of(fitting.lines, isTooWide); earlier -= 0.05f) {
            auto lines = text.Lines(earlier * box.width / scale / least);
            if (lines.size() > most || Join(lines, " ").size() != words.size()) break;  // it would break a word
            fitting.lines = std::move(lines);
        }
        const bool isLong = fitting.lines.size() > most;
        if (isLong) fitting.lines.resize(most);
        for (std::string& line : fitting.lines)
            if ((isLong && &line == &fitting.lines.back()) || isTooWide(line))
                line = Cut(line, fitting.height, room, weight);
        return fitting;
    }

    /// The field that it stands in, as what was typed or as a hint.
    static const InputField* FieldOf(const Text& text) {
        const SceneObject* parent = text.Object()->Parent();
        return parent ? parent->Get<InputField>() : nullptr;
    }

    void DrawCaret(Vec2 at, float height, float alpha) {
        const double seconds = Clock::Get().RealNow().InSeconds();
        if (seconds - std::floor(seconds) < 0.6)
            area.Fill({at.x + unit, at.y - height / 2, 2 * unit, height}, Faded(Theme::Ink, alpha));
    }

    /// The game greys the words of all tabs but one; they can be chosen all the same.
    static bool IsOnTab(const Shown& item) {
        const SceneObject* above = item.object->Parent();
        for (int i = 0; i < 2 && above; ++i, above = above->Parent())
            if (const auto* tab = above->Get<Toggle>()) return tab->IsInteractable() && item.isInteractable;
        return false;
    }

    /// What a tap does is said louder than what only informs.
    static bool IsOnKey(const SceneObject& text) {
        const SceneObject* above = text.Parent();
        return above && above->Get<Button>() && text.Name() == "buttonText";
    }

    void DrawText(const Shown& item, const Text& text, Rect box) {
        const InputField* field = FieldOf(text);
        const bool isTyped = field && field->IsFocused() && field->textComponent == &text;
        if (text.text.empty() && !isTyped) return;
        int align = static_cast<int>(text.align);
        if (const Rect* room = RoomOnKey(*item.object, box)) box = *room, align = 4;
        const float scale = Length(Vec2(item.toScreen[1]));
        const Weight weight = text.fontSize >= 26 || IsOnKey(*item.object) ? Weight::Bold : Weight::Regular;
        const auto& [key, height, lines, tints] = Fit(text, box, scale, weight);
        const Vec2 anchor(static_cast<float>(align % 3) / 2, 1 - static_cast<float>(align / 3) / 2);
        if (const Look* own = OwnLook(item)) {
            if (Dress::Of(*own).part == Part::Nothing) return;  // the picture says it already
            float widest = 0;
            for (const std::string& line : lines) widest = std::max(widest, area.WidthOf(line, height, weight));
            DrawBehind(item, *own, text, box, widest, anchor.x);
        }
        const float step = height * 1.2f * text.lineSpacing, all = step * static_cast<float>(lines.size());
        float y = box.y + (box.height - all) * anchor.y + all;
        const auto within = [](float at, float from, float size) {
            return std::clamp(at, from + 1, from + std::max(size - 1, 1.0f));
        };
        const Color ground = GroundAt({within(box.x + box.width * (0.25f + 0.5f * anchor.x), clip.x, clip.width),
                                       within(y - all / 2, clip.y, clip.height)});
        const bool isHint = field && field->placeholder == &text;
        const Color color = isHint ? Theme::Faint : IsOff(text.GetColor()) && IsOnTab(item) ? White : text.GetColor();
        const std::string words = tints.empty() ? "" : text.PlainText();
        std::size_t begin = 0;
        for (const std::string& line : lines) {
            if (line.starts_with("★") &&
                DrawStars(line, {box.x + box.width * anchor.x, y - step / 2}, anchor.x, height)) {
                y -= step;
                continue;
            }
            const Vec2 at(box.x + box.width * anchor.x, y - step / 2);
            if (tints.empty()) {
                WriteOn(ground, line, at, {anchor.x, 0.5f}, height, Faded(color, item.alpha), weight);
            } else {
                const bool isCut = line.ends_with("…");
                begin = words.find(std::string_view(line).substr(0, line.size() - (isCut ? 3 : 0)), begin);
                WriteTinted(ground, line, begin, tints, {at.x - area.WidthOf(line, height, weight) * anchor.x, at.y},
                            height, color, item.alpha, weight);
                begin += line.size();
            }
            y -= step;
        }
        if (!isTyped) return;
        const float width = lines.empty() ? 0 : area.WidthOf(lines.back(), height, weight);
        const float line = lines.empty() ? y + step * (0.5f - anchor.y) : y + step / 2;
        DrawCaret({box.x + (box.width - width) * anchor.x + width, line}, height, item.alpha);
    }

    const std::span<const Shown> shown;
    Rising rising;
    const float unit = Screen::UnitScale();
    PictureArea area{Screen::Area()};
    Rect clip;  // what shows of the element that is drawn
    std::vector<Ground> grounds;
    struct KeyRoom {
        const SceneObject* key;
        Rect whole, box;
    };
    std::vector<KeyRoom> rooms;  // for words, on keys with pictures
    bool opensWindow = false, hasMainKey = false;
};

/// The browser and the messenger are other programs, which nobody sees here. What players would send is read in full,
/// since it has the link that their friends follow.
void TellOfOpenedPage(PictureArea& screen) {
    const std::string_view page = Device::Get().PageJustOpened();
    if (page.empty()) return;
    const float unit = Screen::UnitScale(), step = 28 * unit;
    const std::vector<std::string> lines = Split("Opened outside the game:\n" + UnescapeUrl(page), '\n');
    const Rect strip{screen.place.x, screen.place.y + 140 * unit, screen.place.width,
                     static_cast<float>(lines.size()) * step + 12 * unit};
    Paint::SetClip(strip);
    screen.Fill(strip, {0.2f, 0.22f, 0.27f, 1});
    Vec2 at{strip.Center().x, strip.y + strip.height - 6 * unit - step / 2};
    for (const std::string& line : lines) {
        screen.Write(Utf16Part(line, 0, 72), at, {0.5f, 0.5f}, 18 * unit, White);
        at.y -= step;
    }
}

}  // namespace

void Paint::DrawScreen(Sheet& sheet, bool isFollowed) {
    const Target target(sheet, Screen::Area());
    PictureArea whole(Screen::Area());
    SetClip(Screen::Area());
    const std::span<const Shown> all = WhatShows(), shown = ScreenPainter::Uncovered(all);
    if (shown.size() == all.size()) {
        Theme::DrawWallpaper(whole, Screen::Area(), {0.96f, 0.91f, 0.8f, 1});
        const std::vector<SceneObject*> roots = World::Get().AllRoots();
        DrawWorld(roots, whole);
    }
    ScreenPainter(shown, isFollowed).Draw();
    TellOfOpenedPage(whole);
}

}  // namespace engine
