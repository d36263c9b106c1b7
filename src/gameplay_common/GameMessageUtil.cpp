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
        return FormatText(GetMessage(NameId("Msg_Public_10007801")), std::max<std::int64_t>(restTicks / Minute, 1),
                          numberSize);
    return FormatText(GetMessage(NameId("Msg_Public_10007901")), restTicks / Second + 1, numberSize);
}

std::string GameMessageUtil::GetWorldCampaignRestTime(std::int64_t restTicks) {
    if (restTicks >= Day) return FormatText(GetMessage(NameId("Msg_Guild_10018300")), restTicks / Day);
    if (restTicks >= Hour) return FormatText(GetMessage(NameId("Msg_Guild_10018400")), restTicks / Hour);
    return FormatText(GetMessage(NameId("Msg_Guild_10018500")), restTicks / Minute);
}

std::string GameMessageUtil::GetCampaignTypeMessage(std::uint16_t type) {
    static constexpr std::uint32_t names[] = {NameId("Msg_Guild_10017100"), NameId("Msg_Guild_10017200"),
                                              NameId("Msg_Guild_10017300"), NameId("Msg_Guild_10017400"),
                                              NameId("Msg_Guild_10017500")};
    return type >= 1 && type <= std::size(names) ? GetMessage(names[type - 1]) : "";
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

namespace {

/// The length of the tag at the start of the text, or 0.
std::size_t TagLength(std::string_view text) {
    for (const std::string_view tag : {"<b>", "<i>", "</b>", "</i>", "</color>", "</size>"})
        if (text.starts_with(tag)) return tag.size();
    for (const std::string_view open : {"<color=", "<size="}) {
        if (!text.starts_with(open)) continue;
        const auto end = text.find('>', open.size() + 1);  // one character at least stands between
        const auto line = text.find('\n');
        return end == text.npos || line < end ? 0 : end + 1;
    }
    return 0;
}

}  // namespace

std::string GameMessageUtil::GetReplaceRichTextString(std::string_view text, std::string_view replace) {
    std::string result(text);
    for (bool isChanged = true; isChanged;) {
        isChanged = false;
        std::string next;
        for (std::string_view rest = result; !rest.empty();) {
            const std::size_t length = TagLength(rest);
            if (length != 0) next += replace;
            else next += rest.front();
            isChanged |= length != 0;
            rest.remove_prefix(std::max<std::size_t>(length, 1));
        }
        result = std::move(next);
        // Taking a tag out may leave another one: "<<b>b>". Go on until none is left.
        if (!replace.empty()) break;
    }
    return result;
}
