#pragma once

#include <cstdint>
#include <string>

#include "framework/CRC32.h"

/// A text that comes with the program, for what must be told before the master data are there.
std::string BuiltinText(std::uint32_t id);
inline std::string BuiltinText(const char* name) { return BuiltinText(Tavro::NameId(name)); }
