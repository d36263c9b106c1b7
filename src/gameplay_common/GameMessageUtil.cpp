#include "gameplay_common/GameMessageUtil.h"

#include "engine/Clock.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "masterdata/Accessor.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableDefines.h"

using engine::FormatText;
using Tavro::NameId;

namespace {

constexpr std::int64_t Second = engine::TicksPerSecond, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

std::string Lookup(std::uint32_t sheet, std::uint32_t key) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto accessor = sheets ? sheets->GetAccessor<Ostravins::Master::Message>(sheet) : nullptr;
    return accessor ? GameMessageUtil::GetMessage(*accessor, key) : "";
}

}  // namespace

std::string GameMessageUtil::GetMessage(std::uint32_t key) {
    return Lookup(Ostravins::TableDefines::GameMessageCrc32, key);
}
std::string GameMessageUtil::GetNpcMessage(std::uint32_t key) {
    return Lookup(Ostravins::TableDefines::NpcMessageCrc32, key);
}
std::string GameMessageUtil::GetMessage(const Quon::BinarySheet::Accessor<Ostravins::Master::Message>& accessor,
                                        std::uint32_t key) {
    return OstravinsAccessorUtil::GetMessage(key, accessor);
}

std::string GameMessageUtil::GetSizeAdjustMessage(std::string_view text, std::uint32_t size) {
    return FormatText("<size={0}>{1}</size>", size, text);
}

std::string GameMessageUtil::GetColorMessage(std::string_view text, std::string_view color) {
    return FormatText("<color={1}>{0}</color>", text, color);
}

std::string GameMessageUtil::FormatColorMessage(MsgColorCode colorCode, std::string_view text) {
    switch (colorCode) {
        case MsgColorCode::Red: return FormatText(GetMessage(NameId("Msg_Public_10011200")), text);
        case MsgColorCode::Cyan: return FormatText(GetMessage(NameId("Msg_Public_10011300")), text);
        case MsgColorCode::Orange: return FormatText(GetMessage(NameId("Msg_Public_10011400")), text);
        case MsgColorCode::Yellow: return FormatText(GetMessage(NameId("Msg_Public_10011500")), text);
        case MsgColorCode::Green: return FormatText(GetMessage(NameId("Msg_Public_10011600")), text);
        case MsgColorCode::Gray: return GetColorMessage(text, "#808080ff");
    }
    return std::string(text);
}

std::string GameMessageUtil::GetDigitSeparator(std::uint32_t num) {
    return num == 0 ? "0" : FormatText(GetMessage(NameId("Msg_Public_10032900")), num);
}

std::string GameMessageUtil::GetFractionMessage(std::string_view molecule, std::uint32_t moleculeSize,
                                                std::string_view denominator, std::uint32_t denominatorSize) {
    return FormatText("<size={0}>{1}</size><size={2}>{3}{4}</size>", moleculeSize, molecule, denominatorSize,
                      GetMessage(NameId("Msg_Public_10011700")), denominator);
}

std::string GameMessageUtil::GetLimitedEffectRestTime(std::int64_t restTicks) {
    constexpr int numberSize = 20;
    if (restTicks >= Hour) return FormatText(GetMessage(NameId("Msg_Public_10007701")), restTicks / Hour, numberSize);
    if (restTicks >= 59 * Second)
        return FormatText(
            GetMessage(NameId("Msg_Public_10007801")), std::max<std::int64_t>(restTicks / Minute, 1), numberSize);
    return FormatText(GetMessage(NameId("Msg_Public_10007901")), restTicks / Second + 1, numberSize);
}

std::string GameMessageUtil::GetWorldCampaignRestTime(std::int64_t restTicks) {
    if (restTicks >= Day) return FormatText(GetMessage(NameId("Msg_Guild_10018300")), restTicks / Day);
    if (restTicks >= Hour) return FormatText(GetMessage(NameId("Msg_Guild_10018400")), restTicks / Hour);
    return FormatText(GetMessage(NameId("Msg_Guild_10018500")), restTicks / Minute);
}

std::string GameMessageUtil::GetCampaignTypeMessage(std::uint16_t type) {
    static constexpr std::uint32_t names[] = {
        NameId("Msg_Guild_10017100"), NameId("Msg_Guild_10017200"), NameId("Msg_Guild_10017300"),
        NameId("Msg_Guild_10017400"), NameId("Msg_Guild_10017500")};
    return type >= 1 && type <= std::size(names) ? GetMessage(names[type - 1]) : "";
}

bool GameMessageUtil::HasWideLetters(std::string_view text) {
    constexpr char16_t firstWide = 0x2E80;
    const auto isHalf = [](char16_t letter) { return (letter & 0xF800) == 0xD800; };  // of a smiley, say
    return std::ranges::any_of(
        engine::ToUtf16(text), [&](char16_t letter) { return letter >= firstWide && !isHalf(letter); });
}

std::vector<std::string> GameMessageUtil::SubstringByLength(std::string_view text, int length) {
    const std::u16string units = engine::ToUtf16(text);
    const std::u16string_view all = units;
    std::vector<std::string> pieces;
    auto size = static_cast<std::size_t>(std::max(length, 1));
    if (all.size() <= size) return {std::string(text)};
    for (std::size_t at = 0;; at += size) {
        if (all.size() - at <= size) {
            pieces.push_back(engine::ToUtf8(all.substr(at)));
            return pieces;
        }
        if (const char16_t next = all[at + size]; next == u'.' || next == u'、' || next == u'。') ++size;
        pieces.push_back(engine::ToUtf8(all.substr(at, size)));
    }
}

std::uint32_t GameMessageUtil::GetRichTextLengthWithoutTag(std::string_view richText) {
    std::uint32_t count = 0;
    bool isInTag = false;
    engine::EachUtf16Unit(richText, [&](char16_t unit) {
        isInTag = unit == u'<' || (isInTag && unit != u'>');
        if (!isInTag) ++count;
    });
    return count;
}

std::string GameMessageUtil::GetReplaceRichTextString(std::string_view text, std::string_view replace) {
    // Taking a tag out may leave another one: "<<b>b>". So each end of a tag is looked for in what is kept, where the
    // part up to `fixed` is replaced text, which counts no more.
    std::string kept;
    std::size_t fixed = 0, open = kept.npos, content = 0;
    const auto endsWith = [&](std::string_view tag) {
        return kept.size() - fixed >= tag.size() && kept.ends_with(tag);
    };
    for (const char letter : text) {
        kept += letter;
        if (letter == '\n') open = kept.npos;  // no tag goes over the end of a line
        if (letter == '=' && open == kept.npos)
            for (const std::string_view tag : {"<color=", "<size="})
                if (endsWith(tag)) open = kept.size() - tag.size(), content = kept.size();
        if (letter != '>') continue;
        std::size_t start = open != kept.npos && kept.size() > content + 1 ? open : kept.npos;
        if (start == kept.npos)
            for (const std::string_view tag : {"<b>", "<i>", "</b>", "</i>", "</color>", "</size>"})
                if (endsWith(tag)) start = kept.size() - tag.size();
        if (start == kept.npos) continue;
        kept.resize(start);
        kept += replace;
        open = kept.npos;
        if (!replace.empty()) fixed = kept.size();
    }
    return kept;
}
