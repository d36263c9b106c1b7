#pragma once
// Texts.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define MESSAGE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(ja) TEXT(en)
struct Message { ROW(Message, MESSAGE_COLUMNS) };

#define BUILTIN_WEB_API_ERROR_MESSAGE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, TitleId) COLUMN(uint32_t, BodyId) COLUMN(uint32_t, ButtonId)
struct BuiltinWebApiErrorMessage { ROW(BuiltinWebApiErrorMessage, BUILTIN_WEB_API_ERROR_MESSAGE_COLUMNS) };

}  // namespace Ostravins::Master
