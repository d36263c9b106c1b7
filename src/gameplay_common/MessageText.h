#pragma once

#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"

/// The game's text of that name, with its places filled in.
template <class... T>
std::string MessageText(std::string_view name, const T&... values) {
    const std::string text = GameMessageUtil::GetMessage(Tavro::NameId(name));
    if constexpr (sizeof...(values) == 0) return text;
    else return engine::FormatText(text, values...);
}
