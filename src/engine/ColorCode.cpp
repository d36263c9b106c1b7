#include "engine/ColorCode.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace engine {
namespace {

struct NamedColor {
    std::string_view name, code;
};
constexpr std::array<NamedColor, 12> Names{
    {{"white", "#ffffff"},
     {"black", "#000000"},
     {"red", "#ff0000"},
     {"green", "#008000"},
     {"blue", "#0000ff"},
     {"yellow", "#ffff00"},
     {"orange", "#ffa500"},
     {"grey", "#808080"},
     {"cyan", "#00ffff"},
     {"magenta", "#ff00ff"},
     {"lime", "#00ff00"},
     {"purple", "#800080"}}};

}  // namespace

bool ParseColorCode(std::string_view code, Color& color) {
    if (!code.starts_with('#')) {
        const auto* named = std::ranges::find(Names, code, &NamedColor::name);
        return named != Names.end() && ParseColorCode(named->code, color);
    }
    code.remove_prefix(1);
    const bool isShort = code.size() == 3 || code.size() == 4;
    if (!isShort && code.size() != 6 && code.size() != 8) return false;
    const std::size_t digits = isShort ? 1 : 2;
    Color read{1, 1, 1, 1};
    for (std::size_t i = 0; i * digits < code.size(); ++i) {
        unsigned value = 0;
        const char* begin = code.data() + i * digits;
        const auto [end, error] = std::from_chars(begin, begin + digits, value, 16);
        if (error != std::errc() || end != begin + digits) return false;
        read[static_cast<int>(i)] = static_cast<float>(isShort ? value * 17 : value) / 255;
    }
    color = read;
    return true;
}

}  // namespace engine
