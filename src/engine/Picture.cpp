#include "engine/Picture.h"

#include <SDL.h>
#include <png.h>

#include <algorithm>

#include "engine/Canvas.h"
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
constexpr Color Lock{0.1f, 0.1f, 0.15f, 0.45f};
constexpr float LeastAlpha = 0.02f, CaptionHeight = 12;

Color Faded(Color color, float alpha) { return {Vec3(color), color.a * alpha}; }

/// So that two pictures are told apart.
Vec3 TintOf(std::string_view name) {
    if (name.empty()) return Vec3(1);
    const std::size_t hash = std::hash<std::string_view>()(name);
    return Vec3(0.78f) + Vec3(hash & 7, hash >> 3 & 7, hash >> 6 & 7) * 0.03f;
}

/// Texts that were white on dark art stand on light paper here.
Color Readable(Color color) {
    const float light = 0.3f * color.r + 0.6f * color.g + 0.1f * color.b;
    return light > 0.45f
               ? Color(Vec3(color) * (color.r == color.g && color.g == color.b ? 0.15f : 0.45f / light), color.a)
               : color;
}

/// Its box on the screen, though a mask may leave only a part.
Rect WholeBox(const Shown& item) {
    Shown unmasked = item;
    unmasked.clip = {-1e6f, -1e6f, 2e6f, 2e6f};
    return unmasked.Bounds();
}

class Wireframe {
public:
    explicit Wireframe(const std::vector<Shown>& shown) : shown(shown) {}

    void Draw() {
        const std::size_t lock = FindLock();
        for (std::size_t i = 0; i < shown.size(); ++i) {
            Paint::SetClip(shown[i].clip);
            if (i == lock) Dim(shown[i]);
            if (shown[i].alpha >= LeastAlpha) DrawItem(shown[i]);
        }
    }

private:
    /// The uppermost thing that takes every press and lets what is below it show.
    std::size_t FindLock() const {
        for (std::size_t i = shown.size(); i-- > 0;) {
            if (!shown[i].takesPointer) continue;
            const Rect box = shown[i].Bounds();
            if (box.width < area.place.width * 0.98f || box.height < area.place.height * 0.9f) continue;
            const auto* graphic = shown[i].object->Get<Graphic>();
            const bool isSeeThrough =
                !graphic || !graphic->IsEnabled() || graphic->GetColor().a * shown[i].alpha < 0.95f;
            return isSeeThrough && i > 0 ? i : shown.size();
        }
        return shown.size();
    }

    /// Only by what its own colour leaves to do.
    void Dim(const Shown& lock) {
        const auto* graphic = lock.object->Get<Graphic>();
        const float own = graphic && graphic->IsEnabled() ? graphic->GetColor().a * lock.alpha : 0;
        area.Fill(area.place, Faded(Lock, 1 - std::min(own / Lock.a, 1.0f)));
    }

    void DrawItem(const Shown& item) {
        const Rect box = WholeBox(item);
        const auto* control = item.object->Get<Selectable>();
        const auto* graphic = item.object->Get<Graphic>();
        if (graphic && (!graphic->IsEnabled() || graphic->GetColor().a < LeastAlpha)) graphic = nullptr;
        if (control && control->IsEnabled()) DrawControl(item, *control, graphic, box);
        else if (const auto* image = dynamic_cast<const Image*>(graphic)) DrawImage(item, *image, box);
        else if (const auto* raw = dynamic_cast<const RawImage*>(graphic))
            DrawBox(item, box, raw->GetColor(), raw->texture);
        else if (item.object->Get<ScrollRect>()) area.Frame(box, Faded(Edge, item.alpha));
        if (const auto* text = dynamic_cast<const Text*>(graphic)) DrawText(item, *text, box);
        PictureArea own(box);
        Tell(*item.object, &ComponentType::picture, own);
    }

    void DrawBox(const Shown& item, Rect box, Color color, std::string_view name) {
        area.Fill(box, Faded(Color(TintOf(name) * Vec3(color), color.a), item.alpha));
        area.Frame(box, Faded(Edge, item.alpha));
        Caption(item, box, name.empty() && item.object->ChildCount() == 0 ? item.object->Name() : name);
    }

    void Caption(const Shown& item, Rect box, std::string_view name) {
        const float height = CaptionHeight * Screen::UnitScale();
        if (box.height < height * 1.3f || box.width < height * 2) return;
        const std::size_t room = static_cast<std::size_t>(box.width / height * 2) - 1;
        const std::size_t slash = name.rfind('/');
        area.Write(Utf16Part(name.substr(slash == std::string_view::npos ? 0 : slash + 1), 0, room),
                   {box.x + 3, box.y + box.height - 1}, {0, 1}, height, Faded(Faint, item.alpha));
    }

    void DrawImage(const Shown& item, const Image& image, Rect box) {
        const std::string_view name = image.GetSprite() ? std::string_view(image.GetSprite()->Name()) : "";
        if (image.type != Image::Type::Filled || image.fillAmount >= 1)
            return DrawBox(item, box, image.GetColor(), name);
        area.Frame(box, Faded(Edge, item.alpha));
        box.width *= Clamp01(image.fillAmount);
        area.Fill(box, Faded(Color(TintOf(name) * Vec3(image.GetColor()) * 0.8f, image.GetColor().a), item.alpha));
    }

    void DrawControl(const Shown& item, const Selectable& control, const Graphic* graphic, Rect box) {
        const bool isOn = control.interactable && item.isInteractable;
        const Color tint = graphic && !dynamic_cast<const Text*>(graphic) ? graphic->GetColor() : White;
        const Color base = !isOn ? KeyOff : control.State() == SelectionState::Pressed ? KeyPressed : Key;
        const Color fill = Faded(Color(Vec3(base) * Vec3(tint), 1), item.alpha),
                    edge = Faded(isOn ? KeyEdge : Edge, item.alpha);
        const float unit = Screen::UnitScale();
        if (const auto* slider = dynamic_cast<const Slider*>(&control)) {
            DrawTrack(box, 0, slider->NormalizedValue(), fill, edge);
        } else if (const auto* bar = dynamic_cast<const Scrollbar*>(&control)) {
            const float start = bar->value * (1 - bar->size);
            DrawTrack(box, start, start + bar->size, fill, edge);
        } else if (dynamic_cast<const InputField*>(&control)) {
            area.Fill(box, Faded(White, item.alpha));
            area.Frame(box, edge);
            area.Fill({box.x, box.y, box.width, 3 * unit}, edge);
        } else if (const auto* toggle = dynamic_cast<const Toggle*>(&control)) {
            area.Fill(box, toggle->IsOn() ? Faded(KeyPressed, item.alpha) : fill);
            area.Frame(box, edge, (toggle->IsOn() ? 3 : 1) * unit);
        } else {
            area.Fill(box, fill);
            area.Frame(box, edge);
            // A lower edge that a press pushes in.
            if (control.State() != SelectionState::Pressed) area.Fill({box.x, box.y, box.width, 4 * unit}, edge);
        }
        if (!HasWords(*item.object) && !dynamic_cast<const Scrollbar*>(&control)) {
            const float height = std::min(
                {16 * unit, box.height * 0.6f, box.width * 2 / static_cast<float>(item.object->Name().size() + 1)});
            area.Write(item.object->Name(), box.Center(), {0.5f, 0.5f}, height,
                       Faded(isOn ? KeyEdge : Faint, item.alpha));
        }
    }

    void DrawTrack(Rect box, float from, float to, Color fill, Color edge) {
        area.Frame(box, edge);
        if (box.height > box.width)
            area.Fill({box.x, box.y + box.height * from, box.width, box.height * (to - from)}, edge);
        else area.Fill({box.x + box.width * from, box.y, box.width * (to - from), box.height}, edge);
        area.Frame(box, fill);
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

/// What stands in the world and draws itself.
void DrawWorld(SceneObject& object, PictureArea& area) {
    if (object.IsRect() || !object.IsActiveSelf()) return;
    Tell(object, &ComponentType::picture, area);
    for (std::size_t i = 0; i < object.ChildCount(); ++i) DrawWorld(*object.Child(i), area);
}

}  // namespace

SDL_Surface* Paint::DrawScreen(int width, int height) {
    if (!Begin(width, height, Paper)) return nullptr;
    PictureArea whole(Screen::Area());
    for (SceneObject* root : World::Get().AllRoots()) DrawWorld(*root, whole);
    Wireframe(WhatShows()).Draw();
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
