#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace localworld {

/// A number out of the sample world's sheets, so that prices and rewards are those that the player was shown. The row
/// is known by its first column; for a key of two parts give both.
std::int64_t SheetNumber(const std::string& sheet, std::vector<std::int64_t> key, const std::string& column,
                         std::int64_t otherwise = 0);
std::vector<std::int64_t> SheetNumbers(const std::string& sheet, std::vector<std::int64_t> key,
                                       const std::string& column);
/// A count, a price or an id, as the wire has them.
std::uint32_t Number(const std::string& sheet, std::vector<std::int64_t> key, const std::string& column);
bool HasRow(const std::string& sheet, const std::vector<std::int64_t>& key);
/// The keys of all rows with a key of one part, in the order of the sheet.
std::vector<std::int64_t> SheetKeys(const std::string& sheet);
/// The same of rows with a key of two parts.
std::vector<std::vector<std::int64_t>> SheetKeyPairs(const std::string& sheet);

}  // namespace localworld
