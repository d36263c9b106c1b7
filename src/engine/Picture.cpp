#include "engine/Picture.h"

#include <SDL.h>
#include <png.h>

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/Dressing.h"
#include "engine/FrameParts.h"
#include "engine/Paint.h"
#include "engine/Shown.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace engine {

namespace {

constexpr Color Paper{0.93f, 0.94f, 0.95f, 1}, Edge{0.55f, 0.58f, 0.63f, 1}, Faint{0.45f, 0.48f, 0.53f, 1};
constexpr Color Key{0.80f, 0.88f, 0.98f, 1}, KeyPressed{0.55f, 0.70f, 0.90f, 1};
constexpr Color KeyOff{0.84f, 0.84f, 0.84f, 1}, KeyEdge{0.25f, 0.42f, 0.68f, 1};
constexpr float LeastAlpha = 0.02f, CaptionHeight = 12;

Color Faded(Color color, float alpha) { return {Vec3(color), color.a * alpha}; }

/// A sprite's own colour: "#00000066" is one with its alpha, all others are told apart by their names.
Color TintOf(std::string_view name) {
    std::vector<std::uint8_t> parts;
    if (name.starts_with('#') && FromHex(name.substr(1), parts) && parts.size() == 4)
        return Color(parts[0], parts[1], parts[2], parts[3]) / 255.0f;
    if (name.empty()) return White;
    const std::size_t hash = std::hash<std::string_view>()(name);
    return {Vec3(0.78f) + Vec3(hash & 7, hash >> 3 & 7, hash >> 6 & 7) * 0.03f, 1};
}

/// Grey is how the game shows what can't be used now.
bool IsOff(Color tint) { return tint.r == tint.g && tint.g == tint.b && tint.r > 0.4f && tint.r <= 0.6f; }

/// Texts that were white on dark art stand on light paper here; what was grey there is faint.
Color Readable(Color color) {
    const float light = 0.3f * color.r + 0.6f * color.g + 0.1f * color.b;
    if (light <= 0.45f) return color;
    const bool isColourless = color.r == color.g && color.g == color.b;
    return {isColourless ? Vec3(1 - 0.85f * light) : Vec3(color) * 0.45f / light, color.a};
}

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

/// What stands in the world and draws itself.
void DrawWorld(SceneObject& object, PictureArea& area) {
    if (object.IsRect() || !object.IsActiveSelf()) return;
    Tell(object, &ComponentType::picture, area);
    for (std::size_t i = 0; i < object.ChildCount(); ++i) DrawWorld(*object.Child(i), area);
}

class Wireframe {
public:
    explicit Wireframe(const std::vector<Shown>& shown) : shown(shown) {}

    void Draw() {
        for (const Shown& item : shown) {
            if (item.alpha < LeastAlpha) continue;
            Paint::SetClip(item.clip);
            if (item.backdrop) area.Fill(item.clip, Faded(item.backdrop->color, item.alpha));
            else DrawItem(item);
        }
    }

private:
    void DrawItem(const Shown& item) {
        const Rect box = WholeBox(item);
        const auto* control = item.object->Get<Selectable>();
        const auto* graphic = item.object->Get<Graphic>();
        if (graphic && (!graphic->IsEnabled() || graphic->GetColor().a < LeastAlpha)) graphic = nullptr;
        if (control && (control->IsEnabled() || (graphic && IsOff(graphic->GetColor()))))
            DrawControl(item, *control, graphic, box);
        else if (const auto* image = dynamic_cast<const Image*>(graphic)) DrawImage(item, *image, box);
        else if (const auto* raw = dynamic_cast<const RawImage*>(graphic))
            DrawBox(item, box, raw->GetColor(), raw->texture);
        else if (item.object->Get<ScrollRect>()) area.Frame(box, Faded(Edge, item.alpha));
        if (const auto* text = dynamic_cast<const Text*>(graphic)) DrawText(item, *text, box);
        PictureArea own(box);
        Tell(*item.object, &ComponentType::picture, own);
        for (std::size_t i = 0; i < item.object->ChildCount(); ++i) DrawWorld(*item.object->Child(i), area);
    }

    void DrawBox(const Shown& item, Rect box, Color color, std::string_view name, std::string_view label = "") {
        // A frame lies around what it belongs to.
        if (ToLower(item.object->Name()).ends_with("frame"))
            return area.Frame(box, Faded(KeyEdge * color, item.alpha), 2 * Screen::UnitScale());
        const Color fill = IsOff(color) ? Color(Vec3(KeyOff), color.a) : TintOf(name) * color;
        area.Fill(box, Faded(fill, item.alpha));
        if (fill.a < 0.9f && label.empty()) return;  // a shade over what lies below
        area.Frame(box, Faded(Edge, item.alpha));
        if (name.starts_with('#') && label.empty()) return;  // only a colour
        // Sprites in plain words say what their art would; so do single digits.
        if (label.empty() && (name.size() == 1 || name.find_first_of("_/0123456789") == name.npos)) label = name;
        if (!label.empty()) WriteLabel(item, box, label, Faint);
        else if (!name.empty() || (item.object->ChildCount() == 0 && !IsGround(*item.object)))
            Caption(item, box, PlainName(name.empty() ? item.object->Name() : name));
    }

    /// Nobody reads what lies behind everything.
    static bool IsGround(const SceneObject& object) {
        const std::string name = ToLower(object.Name());
        return std::ranges::any_of(
            std::initializer_list<std::string_view>{"bg", "background", "base", "panel", "active"},
            [&](std::string_view word) { return name.find(word) != name.npos; });
    }

    /// What a toggle shows while it is on needs no name.
    static bool IsMark(const SceneObject& object) {
        const auto* toggle = object.Parent() ? object.Parent()->Get<Toggle>() : nullptr;
        return toggle && toggle->graphic && toggle->graphic->Object() == &object;
    }

    void Caption(const Shown& item, Rect box, std::string_view name) {
        const float height = CaptionHeight * Screen::UnitScale();
        if (box.height < height * 1.3f || box.width < height * 2) return;
        const std::size_t room = static_cast<std::size_t>(box.width / height * 2) - 1;
        area.Write(Utf16Part(name.substr(name.rfind('/') + 1), 0, room), {box.x + 3, box.y + box.height - 1}, {0, 1},
                   height, Faded(Faint, item.alpha));
    }

    static std::string_view LabelOf(const Shown& item) {
        const auto* label = item.object->Get<Label>();
        return label ? std::string_view(label->label) : "";
    }

    /// In the middle, as large as there is room.
    void WriteLabel(const Shown& item, Rect box, std::string_view words, Color color) {
        const float height = std::min(
            {20 * Screen::UnitScale(), box.height * 0.6f, box.width * 2 / static_cast<float>(Utf16Length(words) + 1)});
        area.Write(words, box.Center(), {0.5f, 0.5f}, height, Faded(color, item.alpha));
    }

    void DrawImage(const Shown& item, const Image& image, Rect box) {
        if (item.object->Parent() && item.object->Parent()->Get<Scrollbar>()) return;  // drawn with its bar
        const std::string_view name = image.GetSprite() ? std::string_view(image.GetSprite()->Name()) : "";
        if (name.empty() && LabelOf(item).empty() && IsMark(*item.object)) return;  // the toggle itself shows it
        if (image.type != Image::Type::Filled && image.fillAmount >= 1)
            return DrawBox(item, box, image.GetColor(), name, LabelOf(item));
        if (image.GetColor().a >= 0.9f) {  // else a shade, as over a skill that recovers
            area.Fill(box, Faded(White, item.alpha));
            area.Frame(box, Faded(Edge, item.alpha));
        }
        box.width *= Clamp01(image.fillAmount);
        area.Fill(box, Faded(KeyPressed * image.GetColor(), item.alpha));
    }

    void DrawControl(const Shown& item, const Selectable& control, const Graphic* graphic, Rect box) {
        const Color tint = graphic && !dynamic_cast<const Text*>(graphic) ? graphic->GetColor() : White;
        // Of several toggles the others are grey, but they can be chosen.
        const auto* toggle = dynamic_cast<const Toggle*>(&control);
        const bool isGrey = tint.r == tint.g && tint.r <= 0.6f && !toggle;
        const bool isOn = control.IsEnabled() && control.interactable && item.isInteractable && !isGrey;
        const bool isPressed = control.State() == SelectionState::Pressed || WasJustPressed(*item.object);
        const Color base = isPressed ? KeyPressed : Key;
        const Color shade = IsOff(tint) ? White : tint;
        const Color fill = Faded(isOn ? Color(Vec3(base) * Vec3(shade), 1) : KeyOff, item.alpha),
                    edge = Faded(isOn ? KeyEdge : Edge, item.alpha);
        const float unit = Screen::UnitScale();
        const bool isLine = dynamic_cast<const Slider*>(&control) || dynamic_cast<const Scrollbar*>(&control);
        if (const auto* slider = dynamic_cast<const Slider*>(&control)) {
            DrawTrack(box, 0, slider->NormalizedValue(), edge);
        } else if (const auto* bar = dynamic_cast<const Scrollbar*>(&control)) {
            const float start = bar->value * (1 - bar->size);
            if (graphic && bar->size < 1) DrawTrack(box, start, start + bar->size, Faded(edge, tint.a));
        } else if (dynamic_cast<const InputField*>(&control)) {
            area.Fill(box, Faded(White, item.alpha));
            area.Frame(box, edge);
            area.Fill({box.x, box.y, box.width, 3 * unit}, edge);
        } else if (toggle) {
            area.Fill(box, toggle->IsOn() ? Faded(KeyPressed, item.alpha) : fill);
            area.Frame(box, edge, (toggle->IsOn() ? 3 : 1) * unit);
        } else if (box.width * box.height >= area.place.width * area.place.height / 2) {
            // It only takes taps.
            if (const std::string_view label = LabelOf(item); !label.empty()) WriteLabel(item, box, label, KeyEdge);
            return;
        } else {
            area.Fill(box, fill);
            area.Frame(box, edge);
            // A lower edge that a press pushes in.
            if (!isPressed) area.Fill({box.x, box.y, box.width, 4 * unit}, edge);
        }
        if (isLine || HasWords(*item.object) || dynamic_cast<const InputField*>(&control)) return;
        const std::string_view label = LabelOf(item);
        if (label.empty() && IsGround(*item.object)) return;
        WriteLabel(item, box, label.empty() ? PlainName(item.object->Name()) : label, isOn ? KeyEdge : Faint);
    }

    void DrawTrack(Rect box, float from, float to, Color edge) {
        area.Fill(box, {Vec3(White), edge.a});
        area.Frame(box, edge);
        if (box.height > box.width)
            area.Fill({box.x, box.y + box.height * from, box.width, box.height * (to - from)}, edge);
        else area.Fill({box.x + box.width * from, box.y, box.width * (to - from), box.height}, edge);
    }

    static bool HasWords(const SceneObject& object) {
        for (const Text* text : object.AllInChildren<Text>())
            if (text->IsEnabled() && !text->text.empty()) return true;
        return false;
    }

    /// As large as it should be, or as small as it must to fit.
    void DrawText(const Shown& item, const Text& text, Rect box) {
        const float scale = Length(Vec2(item.toScreen[1]));
        const float full = static_cast<float>(text.fontSize) * scale;
        float height = full;
        std::vector<std::string> lines;
        for (const float part : {1.0f, 0.85f, 0.7f, 0.6f, 0.5f}) {
            height = full * part;
            lines = text.Lines(item.rect.width / part);
            const float widest = text.wraps ? 0 : text.PreferredWidth() * scale * part;
            if (static_cast<float>(lines.size()) * height * 1.2f <= box.height * 1.1f && widest <= box.width * 1.02f)
                break;
        }
        const int align = static_cast<int>(text.align);
        const Vec2 anchor(static_cast<float>(align % 3) / 2, 1 - static_cast<float>(align / 3) / 2);
        const float step = height * 1.2f * text.lineSpacing, all = step * static_cast<float>(lines.size());
        float y = box.y + (box.height - all) * anchor.y + all;
        for (const std::string& line : lines) {
            area.Write(line, {box.x + box.width * anchor.x, y - step / 2}, {anchor.x, 0.5f}, height,
                       Faded(Readable(text.GetColor()), item.alpha));
            y -= step;
        }
    }

    const std::vector<Shown>& shown;
    PictureArea area{Screen::Area()};
};

/// The browser and the messenger are other programs, which nobody sees here.
void TellOfOpenedPage(PictureArea& screen) {
    const std::string_view page = Device::Get().PageJustOpened();
    if (page.empty()) return;
    const float unit = Screen::UnitScale();
    const Rect strip{screen.place.x, screen.place.y + 140 * unit, screen.place.width, 40 * unit};
    Paint::SetClip(strip);
    screen.Fill(strip, {0.2f, 0.22f, 0.27f, 1});
    screen.Write("Opened outside the game: " + Utf16Part(page, 0, 48), strip.Center(), {0.5f, 0.5f}, 18 * unit, White);
}

}  // namespace

SDL_Surface* Paint::DrawScreen(int width, int height) {
    if (!Begin(width, height, Paper)) return nullptr;
    PictureArea whole(Screen::Area());
    for (SceneObject* root : World::Get().AllRoots()) DrawWorld(*root, whole);
    Wireframe(WhatShows()).Draw();
    TellOfOpenedPage(whole);
    return Finish();
}

bool Picture::Save(const std::string& path) {
    const SDL_Surface* sheet = Paint::DrawScreen(Screen::Width(), Screen::Height());
    if (!sheet) return false;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(sheet->w);
    image.height = static_cast<png_uint_32>(sheet->h);
    image.format = PNG_FORMAT_BGRA;
    const bool isWritten = png_image_write_to_file(&image, path.c_str(), 0, sheet->pixels, sheet->pitch, nullptr) != 0;
    if (!isWritten) LogError("can't write the picture " + path + ": " + image.message);
    return isWritten;
}

}  // namespace engine
