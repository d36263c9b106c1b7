#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins::Master {
struct Message;
}

enum class MsgColorCode : int { Red, Cyan, Orange, Yellow, Green, Gray };

/// Turns message ids into the texts of the sheets, and dresses texts with the tags of the text renderer.
class GameMessageUtil {
public:
    /// "" for an id that the sheet does not have.
    static std::string GetMessage(std::uint32_t key);
    static std::string GetNpcMessage(std::uint32_t key);
    static std::string GetMessage(const Quon::BinarySheet::Accessor<Ostravins::Master::Message>& accessor,
                                  std::uint32_t key);

    static std::string GetSizeAdjustMessage(std::string_view text, std::uint32_t size);
    static std::string FormatColorMessage(MsgColorCode colorCode, std::string_view text);
    static std::string GetAccsentMessage(std::string_view text) { return GetColorMessage(text, "#fde06b"); }
    static std::string GetHigtAccsentMessage(std::string_view text) { return GetColorMessage(text, "#ffd200"); }
    static std::string GetGreenAccsentText(std::string_view text) { return GetColorMessage(text, "#15f106"); }
    static std::string GetColorMessage(std::string_view text, std::string_view color);

    static std::string GetDigitSeparator(std::uint32_t num);
    static std::string GetFractionMessage(std::string_view molecule, std::uint32_t moleculeSize,
                                          std::string_view denominator, std::uint32_t denominatorSize);

    /// Rest times are in ticks of 100 ns.
    static std::string GetLimitedEffectRestTime(std::int64_t restTicks);
    static std::string GetWorldCampaignRestTime(std::int64_t restTicks);
    static std::string GetCampaignTypeMessage(std::uint16_t type);

    /// Such texts are broken after so many letters, others between words, where they reach the edge.
    static bool HasWideLetters(std::string_view text);
    /// Lines of `length` UTF-16 units. A full stop or comma that would begin a line is pulled into the one before, and
    /// the lines stay that long from there on.
    static std::vector<std::string> SubstringByLength(std::string_view text, int length);
    static std::uint32_t GetRichTextLengthWithoutTag(std::string_view richText);
    /// Takes colour, size, bold and italic tags out of what users typed.
    static std::string GetReplaceRichTextString(std::string_view text, std::string_view replace);
};
