/*
 * Plays the game as a finger and a keyboard would, and tells in words what the screen offers.
 * Names or texts are matched by Fits against what WhatShows lists, mostly from its end. FreePoint
 * then looks for a spot where a touch really reaches the object, and Lay feeds the touch and steps
 * the world. The frames have run by the time a call returns, so its effects can be looked at
 * straight away.
 */
#include "engine/Driver.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/Canvas.h"
#include "engine/Shown.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace engine {

namespace {

// Anything fainter than this counts as unseen.
constexpr float LeastAlpha = 0.02f;

// Compares from the end of the path upwards: "Menu/Play" fits an object Play whose parent is Menu,
// wherever Menu itself lies.
bool IsNamed(const SceneObject& object, std::string_view path) {
    const std::size_t slash = path.rfind('/');
    if (object.Name() != path.substr(slash == std::string_view::npos ? 0 : slash + 1)) return false;
    return slash == std::string_view::npos || (object.Parent() && IsNamed(*object.Parent(), path.substr(0, slash)));
}

/// The whole text, or one line of it.
bool Reads(const Text& text, std::string_view words) {
    // Spares making the plain text when the raw one is already too short.
    if (text.text.size() < words.size()) return false;
    const std::string plain = text.PlainText();
    if (Trim(plain) == words) return true;
    const auto lines = Split(plain, '\n');
    return std::any_of(lines.begin(), lines.end(), [&](const std::string& line) { return Trim(line) == words; });
}

// The name is tried first, then the object's own text if that is enabled; texts of its children do
// not count.
bool Fits(const SceneObject& object, std::string_view nameOrText) {
    if (IsNamed(object, nameOrText)) return true;
    const auto* text = object.Get<Text>();
    return text && text->IsEnabled() && Reads(*text, nameOrText);
}

// A component hears presses if it is active and its type handles the pointer going down or a
// click.
bool Listens(const Component& component) {
    const ComponentType& type = component.Type();
    return component.IsActiveAndEnabled() && (type.pointerDown || type.pointerClick);
}

/// What a press on an object would go to, itself or upwards.
SceneObject* Presses(SceneObject* object) {
    for (; object; object = object->Parent())
        if (std::ranges::any_of(object->Components(), [](const auto& component) { return Listens(*component); }))
            return object;
    return nullptr;
}

bool IsVisible(const Shown& item) {
    if (item.backdrop) return false;
    const Rect bounds = item.Bounds();
    if (item.alpha < LeastAlpha || bounds.width <= 0 || bounds.height <= 0) return false;
    const auto* graphic = item.object->Get<Graphic>();
    // An object with children or without a graphic counts by its item alone. Otherwise the
    // graphic's colour weighs in: 0.5 * 0.03 = 0.015 is below the least alpha, so it is unseen.
    return item.object->ChildCount() > 0 || !graphic ||
           (graphic->IsEnabled() && item.alpha * graphic->GetColor().a >= LeastAlpha);
}

// The result points into the given list and is good only as long as that list is. Backdrops are
// skipped, since they carry the object of what they lie behind.
const Shown* Entry(const std::vector<Shown>& shown, const SceneObject* object) {
    const auto found =
        std::ranges::find_if(shown, [&](const Shown& item) { return item.object == object && !item.backdrop; });
    return found == shown.end() ? nullptr : &*found;
}

/// A point at which a finger reaches the object: its middle, or else another that nothing covers.
std::optional<Vec2> FreePoint(const std::vector<Shown>& shown, const SceneObject* object) {
    const Shown* own = Entry(shown, object);
    // A null object, from Presses finding no listener, has no entry and ends here too.
    if (!own || !IsVisible(*own) || !own->isInteractable) return {};
    const auto* control = object->Get<Selectable>();
    if (control && control->IsEnabled() && !control->interactable) return {};
    const auto isFree = [&](Vec2 point) {
        const Shown* hit = Uppermost(shown, point);
        // The hit may be a child, such as the label on a button; what matters is that the press
        // climbs to this object.
        return hit && !hit->backdrop && Presses(hit->object) == object;
    };
    const Rect bounds = own->Bounds();
    if (isFree(bounds.Center())) return bounds.Center();
    constexpr int steps = 8;
    for (int i = 0; i < steps * steps; ++i) {
        // Tries the middles of an 8 by 8 grid of cells, from 0.0625 to 0.9375 of each side, so
        // never the very edge.
        const Vec2 part = (Vec2(i % steps, i / steps) + 0.5f) / static_cast<float>(steps);
        const Vec2 point = Vec2(bounds.x, bounds.y) + part * bounds.Size();
        if (isFree(point)) return point;
    }
    return {};
}

/// The first that fits and that a finger reaches, and where.
std::optional<Vec2> FindFreePoint(std::string_view nameOrText) {
    const auto& shown = WhatShows();
    for (auto item = shown.rbegin(); item != shown.rend(); ++item)
        if (Fits(*item->object, nameOrText))
            if (const auto point = FreePoint(shown, Presses(item->object))) return point;
    return {};
}

// Counts 60 frames to the second: 0.5 becomes 30. The small deduction keeps a rounding error from
// adding a frame, and even 0 seconds take one.
int FramesIn(double seconds) { return std::max(static_cast<int>(std::ceil(seconds * 60 - 1e-6)), 1); }

void Lay(Vec2 point, TouchPhase phase, int frames = 1) {
    // Fed before stepping, so the first of the frames already sees the touch.
    Input::FeedTouch(0, point, phase);
    for (int i = 0; i < frames; ++i) World::Get().Step();
}

bool PressAt(std::optional<Vec2> point, double seconds = 0) {
    if (!point) return false;
    // The finger rests for the given time before it lifts, and the lift gets a frame of its own.
    Lay(*point, TouchPhase::Began, FramesIn(seconds));
    Lay(*point, TouchPhase::Ended);
    return true;
}

// Joins the texts of a whole branch into one line: "Play\nnow" and "3" become "Play / now | 3".
// Disabled and empty texts are left out.
std::string Words(const SceneObject& object) {
    std::string words;
    for (const Text* text : object.AllInChildren<Text>()) {
        const std::string plain = text->IsEnabled() ? ReplaceAll(Trim(text->PlainText()), "\n", " / ") : "";
        if (!plain.empty()) words += (words.empty() ? "" : " | ") + plain;
    }
    return words;
}

// Goes depth first, parents before children. Once something is found, the calls still to come
// return at once.
void FindAll(SceneObject* object, std::string_view nameOrText, SceneObject*& found) {
    if (found || Fits(*object, nameOrText)) {
        if (!found) found = object;
        return;
    }
    for (std::size_t i = 0; i < object->ChildCount(); ++i) FindAll(object->Child(i), nameOrText, found);
}

}  // namespace

bool Driver::Press(std::string_view nameOrText) { return PressAt(FindFreePoint(nameOrText)); }
bool Driver::Press(SceneObject* object) { return Hold(object, 0); }
bool Driver::Hold(std::string_view nameOrText, double seconds) { return PressAt(FindFreePoint(nameOrText), seconds); }
bool Driver::Hold(SceneObject* object, double seconds) {
    // The object itself need not listen: the press is aimed at the nearest one at or above it that
    // does. False when none does or no point of it is free.
    return object && PressAt(FreePoint(WhatShows(), Presses(object)), seconds);
}
// Touches the point whatever lies there, without the checks the other presses make.
void Driver::TapAt(Vec2 screen) { PressAt(screen); }

void Driver::Drag(Vec2 from, Vec2 to, double seconds) {
    const int frames = FramesIn(seconds);
    Lay(from, TouchPhase::Began);
    // 0.1 seconds make 6 moves, each a sixth of the way. The last one lands on the target, so the
    // lift happens without a further jump.
    for (int i = 1; i <= frames; ++i)
        Lay(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)), TouchPhase::Moved);
    Lay(to, TouchPhase::Ended);
}

bool Driver::DragOn(std::string_view name, Vec2 distance, double seconds) {
    const auto& shown = WhatShows();
    for (auto item = shown.rbegin(); item != shown.rend(); ++item) {
        const SceneObject* object = item->object;
        if (!Fits(*object, name) || !IsVisible(*item)) continue;
        const Vec2 middle = item->Bounds().Center();
        const Shown* hit = Uppermost(shown, middle);
        // What lies uppermost at the middle must be part of the object. If it is covered there,
        // the answer is false at once, and no other match is tried.
        if (!hit || hit->backdrop || !hit->object->IsBelow(object)) return false;
        Drag(middle, middle + distance, seconds);
        return true;
    }
    return false;
}

bool Driver::Type(std::string_view field, std::string_view text) {
    // The press is what gives the field its focus, just as for a player.
    if (!Press(field)) return false;
    SceneObject* selected = Pointer::Selected();
    auto* input = selected ? selected->Get<InputField>() : nullptr;
    // What was pressed may be no text field, and then nothing is typed.
    if (!input || !input->IsFocused()) return false;
    while (!input->GetText().empty()) input->Backspace();
    // The old text is gone by now, so the new one replaces it. The step lets the field take it in.
    Input::FeedText(std::string(text));
    World::Get().Step();
    return true;
}

void Driver::Back() {
    // Down and up each get a frame, so the game sees a whole key press.
    for (const bool down : {true, false}) {
        Input::FeedKey(Key::Back, down);
        World::Get().Step();
    }
}

bool Driver::Shows(std::string_view nameOrText) { return Find(nameOrText) != nullptr; }

// What is visible goes first. Only if nothing there fits, and mustShow is false, are all the scene
// trees searched, hidden objects included.
SceneObject* Driver::Find(std::string_view nameOrText, bool mustShow) {
    const auto& shown = WhatShows();
    for (auto item = shown.rbegin(); item != shown.rend(); ++item)
        if (IsVisible(*item) && Fits(*item->object, nameOrText)) return item->object;
    SceneObject* found = nullptr;
    if (!mustShow)
        for (SceneObject* root : World::Get().AllRoots()) FindAll(root, nameOrText, found);
    return found;
}

// Lists only objects that listen themselves, so the label on a button does not appear beside it,
// and only those a finger can reach now.
std::vector<SceneObject*> Driver::FreeObjects() {
    std::vector<SceneObject*> free;
    const auto& shown = WhatShows();
    for (const Shown& item : shown)
        if (!item.backdrop && Presses(item.object) == item.object && FreePoint(shown, item.object))
            free.push_back(item.object);
    return free;
}

std::vector<std::string> Driver::FreeButtons() {
    std::vector<std::string> free;
    for (const SceneObject* object : FreeObjects()) {
        const std::string words = Words(*object);
        // The path, then the words in quotes, or the path alone if the object has no text.
        free.push_back(object->Path() + (words.empty() ? "" : " \"" + words + '"'));
    }
    return free;
}

std::string Driver::Describe() {
    std::string description = "scenes: " + Join(World::Get().LoadedScenes(), ", ") + "\nshows:\n";
    for (const Shown& item : WhatShows()) {
        const auto* text = item.object->Get<Text>();
        if (!text || text->text.empty() || !text->IsEnabled() || !IsVisible(item)) continue;
        description += "  " + item.object->Path() + " \"" + ReplaceAll(Trim(text->PlainText()), "\n", " / ") + "\"\n";
    }
    const auto free = FreeButtons();
    description += free.empty() ? "no button is free\n" : "free buttons:\n";
    for (const std::string& button : free) description += "  " + button + '\n';
    // When nothing can be pressed, what lies over the middle of the screen hints at what is in the
    // way.
    if (free.empty())
        if (const Shown* hit = Uppermost(WhatShows(), Screen::Area().Center()))
            description += "  uppermost in the middle: " + hit->object->Path() + '\n';
    return description;
}

}  // namespace engine
