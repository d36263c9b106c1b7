#include "tests/support/ScreenFaults.h"

#include <vector>

#include "engine/Canvas.h"
#include "engine/Dressing.h"
#include "engine/Driver.h"
#include "engine/Input.h"
#include "engine/Shown.h"
#include "engine/Strings.h"
#include "engine/Theme.h"

using namespace engine;

namespace {

constexpr float least = 8;  // pixels; what is smaller is at the edge of a list

using All = std::vector<Shown>;

/// Whether it paints over what lies behind it.
bool IsSolid(const Shown& item) {
    const auto* graphic = item.object->Get<Graphic>();
    if (item.backdrop || item.alpha < 0.9f || !graphic || !graphic->IsEnabled() || graphic->GetColor().a < 0.9f ||
        dynamic_cast<const Text*>(graphic) || ToLower(item.object->Name()).ends_with("frame"))
        return false;
    const auto* image = dynamic_cast<const Image*>(graphic);
    const std::string sprite = image && image->GetSprite() ? image->GetSprite()->Name() : "";
    return sprite.size() != 9 || sprite[0] != '#' || sprite.ends_with("ff");
}

bool IsPaintedOver(const All& shown, std::size_t index, Vec2 point) {
    for (std::size_t i = index + 1; i < shown.size(); ++i)
        if (IsSolid(shown[i]) && shown[i].Contains(point)) return true;
    return false;
}

/// Where its letters stand.
Rect Letters(const Shown& item, const Text& text) {
    const Rect box = item.Bounds();
    const float scale = Length(Vec2(item.toScreen[1]));
    const Vec2 size = glm::min(Vec2(text.PreferredWidth(), text.PreferredHeight()) * scale, box.Size());
    const int align = static_cast<int>(text.align);
    const Vec2 part(static_cast<float>(align % 3) / 2, 1 - static_cast<float>(align / 3) / 2);
    const Vec2 at = Vec2(box.x, box.y) + (box.Size() - size) * part;
    return {at.x, at.y, size.x, size.y};
}

/// Whether a line ends in the middle of a word.
bool BreaksWords(const std::string& words, const std::vector<std::string>& lines) {
    const auto isLetter = [](char sign) { return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z'); };
    std::size_t at = 0;
    for (const std::string& line : lines) {
        at = words.find(line, at);
        if (at == words.npos) return false;
        at += line.size();
        if (at > 0 && at < words.size() && isLetter(words[at - 1]) && isLetter(words[at])) return true;
    }
    return false;
}

/// Whether its letters must become too small for a phone to find room.
bool IsTooSmall(const Shown& item, const Text& text) {
    const float fontSize = static_cast<float>(text.fontSize), leastLetters = std::min(18.0f, fontSize);
    const float part = leastLetters / fontSize;
    const auto lines = text.Lines(item.rect.width / part);
    return BreaksWords(text.PlainText(), lines) ||
           static_cast<float>(lines.size()) * leastLetters * 1.2f > item.rect.height * 1.1f ||
           (lines.size() == 1 && text.PreferredWidth() * part > item.rect.width * 1.02f);
}

/// So does what opens over a screen.
bool TakesWholeScreen(const Shown& item) {
    const Vec2 size = item.Bounds().Size(), screen = Screen::Area().Size();
    return item.takesPointer && size.x > screen.x * 0.95f && size.y > screen.y * 0.95f;
}

void FindCoveredButtons(const All& shown, std::string& faults) {
    for (std::size_t i = 0; i < shown.size(); ++i) {
        const Shown& item = shown[i];
        const auto* button = item.object->Get<Button>();
        const Rect box = item.Bounds();
        if (item.backdrop || !button || !button->IsInteractable() || !item.takesPointer || item.alpha < 0.02f ||
            box.width < least || box.height < least)
            continue;
        const Shown* hit = Uppermost(shown, box.Center());
        const bool isShielded =
            std::any_of(shown.begin() + static_cast<std::ptrdiff_t>(i) + 1, shown.end(), TakesWholeScreen);
        if (hit && !isShielded && !hit->object->IsBelow(item.object))
            faults += item.object->Path() + " is covered by " + hit->object->Path() + "\n";
    }
}

struct Written {
    Rect letters;
    const Shown* item;
    const Text* text;
    std::string words;
};

/// All that a player reads.
std::vector<Written> TextsOf(const All& shown) {
    std::vector<Written> texts;
    for (std::size_t i = 0; i < shown.size(); ++i) {
        const auto* text = shown[i].object->Get<Text>();
        if (shown[i].backdrop || !text || !text->IsEnabled() || text->text.empty() || shown[i].alpha < 0.3f ||
            text->GetColor().a < 0.3f)
            continue;
        // What stands above an actor goes wherever he goes.
        if (shown[i].object->Path().find("/activeFloatingObjectRoot/") != std::string::npos) continue;
        const Rect letters = Letters(shown[i], *text);
        if (letters.width < least || letters.height < least || IsPaintedOver(shown, i, letters.Center())) continue;
        texts.push_back({letters, &shown[i], text, ReplaceAll(text->PlainText(), "\n", " / ")});
    }
    return texts;
}

/// Kana and Chinese characters, as some words have them in the code; the whole game speaks English.
bool IsForeign(std::string_view words) {
    while (!words.empty()) {
        const char32_t letter = NextCodePoint(words);
        if ((letter >= 0x3040 && letter <= 0x30FF) || (letter >= 0x4E00 && letter <= 0x9FFF)) return true;
    }
    return false;
}

void FindUnreadable(const std::vector<Written>& texts, std::string& faults) {
    for (const Written& written : texts) {
        const auto* look = written.item->object->Get<Appearance>();
        if ((!look || look->look != "\"nothing\"") && IsTooSmall(*written.item, *written.text))
            faults += written.item->object->Path() + " is too small: " + written.words + "\n";
        if (IsForeign(written.words))
            faults += written.item->object->Path() + " isn't translated: " + written.words + "\n";
    }
}

void FindTexts(const All& shown, std::string& faults) {
    const std::vector<Written> texts = TextsOf(shown);
    FindUnreadable(texts, faults);
    for (const Written& written : texts) {
        const auto brace = written.words.find('{');
        if (brace != std::string::npos && written.words.find('}', brace) != std::string::npos)
            faults += written.item->object->Path() + " has an open place: " + written.words + "\n";
    }
    for (std::size_t i = 0; i < texts.size(); ++i)
        for (std::size_t j = i + 1; j < texts.size(); ++j) {
            const Rect both = Intersection(texts[i].letters, texts[j].letters);
            if (both.width > least && both.height > least)
                faults += texts[i].item->object->Path() + " \"" + texts[i].words + "\" lies on " +
                          texts[j].item->object->Path() + " \"" + texts[j].words + "\"\n";
        }
}

bool HasWords(const SceneObject& object) {
    for (const Text* text : object.AllInChildren<Text>())
        if (text->IsEnabled() && !text->text.empty()) return true;
    return false;
}

/// A button that says nothing shows the name of its field, which may be good enough; one with a number never is.
void FindNameless(const All& shown, std::string& faults) {
    for (const Shown& item : shown) {
        if (item.backdrop || !item.object->Get<Button>() || item.object->Get<Label>() || HasWords(*item.object))
            continue;
        const Rect box = item.Bounds();
        if (box.width < least || box.height < least || item.alpha < 0.3f) continue;
        if (item.object->Name().find_first_of("0123456789") != std::string::npos)
            faults += item.object->Path() + " has no words\n";
    }
}

/// Keys and panels keep the theme's distances from the screen's edges, keys also from each other.
void FindMisplaced(const All& shown, std::string& faults) {
    const Rect screen = Screen::Area();
    const float margin = Theme::Margin * Screen::UnitScale() - 1, gap = Theme::Gap * Screen::UnitScale() - 1;
    const auto between = [](float a, float aSize, float b, float bSize) {
        return std::max(b - a - aSize, a - b - bSize);
    };
    std::vector<const Shown*> keys;
    for (const Shown& item : shown) {
        if (item.backdrop) keys.clear();
        const Selectable* control = item.object->Get<Button>();
        if (!control) control = item.object->Get<Toggle>();
        const auto* look = item.object->Get<Appearance>();
        const bool isKey = control && control->IsEnabled(), isPanel = look && look->look == "\"panel\"";
        const Rect box = item.Bounds();
        if (item.backdrop || item.alpha < 0.5f || !(isKey || isPanel) || box.width < least || box.height < least ||
            box.width > screen.width - margin)
            continue;
        if (std::min(box.x - screen.x, screen.x + screen.width - box.x - box.width) < margin)
            faults += item.object->Path() + " stands too near to the edge\n";
        if (!isKey || box.width * box.height > screen.width * screen.height / 3) continue;
        for (const Shown* key : keys) {
            const Rect other = key->Bounds();
            const float apart = std::max(
                between(box.x, box.width, other.x, other.width), between(box.y, box.height, other.y, other.height));
            if (apart > -1 && apart < gap && !item.object->IsBelow(key->object))
                faults += item.object->Path() + " stands too near to " + key->object->Path() + "\n";
        }
        keys.push_back(&item);
    }
}

}  // namespace

std::string ScreenFaults() {
    const All shown = WhatShows();
    std::string faults;
    if (Driver::FreeButtons().empty()) faults += "nothing can be pressed\n";
    FindCoveredButtons(shown, faults);
    FindTexts(shown, faults);
    FindNameless(shown, faults);
    FindMisplaced(shown, faults);
    return faults;
}

std::string UnreadableTexts() {
    const All shown = WhatShows();
    std::string faults;
    FindUnreadable(TextsOf(shown), faults);
    return faults;
}
