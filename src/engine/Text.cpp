#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/ColorCode.h"
#include "engine/Strings.h"
#include "engine/TextTints.h"

REGISTER_COMPONENT(engine::Text)

namespace engine {

namespace {

constexpr float LineHeight = 1.2f;

/// The length of the tag that the text begins with, or 0. Only known ones count: players write < and >, too.
std::size_t TagLength(std::string_view text) {
    constexpr std::string_view names[] = {
        "color", "size", "b", "i", "u", "s", "material", "sprite", "alpha", "align", "br", "mark", "nobr"};
    if (text.size() < 3 || text.front() != '<') return 0;
    const std::size_t end = text.find('>');
    if (end == std::string_view::npos || text.substr(1, end - 1).find('<') != std::string_view::npos) return 0;
    std::string_view tag = text.substr(1, end - 1);
    if (tag.starts_with('#')) return end + 1;
    if (tag.starts_with('/')) tag.remove_prefix(1);
    const std::string name = ToLower(tag.substr(0, tag.find_first_of("= ")));
    return std::find(std::begin(names), std::end(names), name) != std::end(names) ? end + 1 : 0;
}

/// Gives the plain text, and each tag with the place where it stands in that.
template <class OnTag>
std::string Read(std::string_view rest, OnTag&& onTag) {
    std::string plain;
    while (!rest.empty()) {
        if (const std::size_t tag = TagLength(rest)) {
            if (EqualsIgnoreCase(rest.substr(0, tag), "<br>")) plain += '\n';
            onTag(rest.substr(0, tag), plain.size());
            rest.remove_prefix(tag);
        } else {
            if (rest.front() != '\r') plain += rest.front();
            rest.remove_prefix(1);
        }
    }
    return plain;
}

float CharacterWidth(char32_t point) { return point < 0x80 ? 0.5f : 1; }

float Width(std::string_view line) {
    float width = 0;
    while (!line.empty()) width += CharacterWidth(NextCodePoint(line));
    return width;
}

/// Breaks a paragraph where the room of so many characters ends: at a blank before it, or right there in what is
/// written without blanks.
void Wrap(std::string_view rest, float room, std::vector<std::string>& lines) {
    while (true) {
        std::size_t end = rest.size(), blank = 0;
        float used = 0;
        for (std::string_view ahead = rest; !ahead.empty();) {
            const std::size_t at = rest.size() - ahead.size();
            const char32_t point = NextCodePoint(ahead);
            used += CharacterWidth(point);
            if (point == ' ') {
                blank = at;
            } else if (used > room && at > 0) {
                end = blank && point < 0x80 ? blank : at;
                break;
            }
        }
        lines.emplace_back(rest.substr(0, end));
        if (end == rest.size()) return;
        rest.remove_prefix(end + (rest[end] == ' '));
    }
}

}  // namespace

std::string Text::PlainText() const {
    return Read(text, [](std::string_view, std::size_t) {});
}

std::vector<TextTint> TintsOf(std::string_view text) {
    constexpr std::string_view begin = "<color=", end = "</color>";
    std::vector<TextTint> tints;
    std::vector<Color> open;  // one within the other
    std::size_t since = 0;
    const auto paint = [&](std::size_t at) {
        if (!open.empty() && at > since) tints.push_back({since, at, open.back()});
        since = at;
    };
    const std::string plain = Read(text, [&](std::string_view tag, std::size_t at) {
        const bool isBegin = tag.starts_with(begin);
        if (!isBegin && (tag != end || open.empty())) return;
        paint(at);
        if (!isBegin) return open.pop_back();
        Color color = open.empty() ? White : open.back();
        ParseColorCode(tag.substr(begin.size(), tag.size() - begin.size() - 1), color);
        open.push_back(color);
    });
    paint(plain.size());
    return tints;
}

std::vector<std::string> Text::Lines(float width) const {
    std::vector<std::string> lines;
    const std::string plain = PlainText();
    if (plain.empty() || fontSize <= 0) return lines;
    const float room = wraps && width > 0 ? width / static_cast<float>(fontSize) + 1e-3f : INFINITY;
    for (const std::string& paragraph : Split(plain, '\n')) Wrap(paragraph, room, lines);
    return lines;
}

float Text::PreferredWidth() const {
    float widest = 0;
    for (const std::string& line : Lines(0)) widest = std::max(widest, Width(line));
    return widest * static_cast<float>(fontSize);
}

float Text::PreferredHeight() const {
    const auto lines = Lines(Object()->Size().x).size();
    return static_cast<float>(lines) * static_cast<float>(fontSize) * LineHeight * lineSpacing;
}

}  // namespace engine
