#pragma once
// Makes the binary sheets of the game from readable rows. A row file is a list of objects by column name:
//
//   [{"Id": [1001, 2], "NameMsgId": "MsgNameItem1001", "Icon": "item_01", "Prices": [10, 20], "EndTime": "2037-12-31"}]
//
// A pair is a two-part key. A number may be given by the word whose id it is, as "0x..." or as a date (UTC). Columns
// that are left out are 0, or no text. Rows of texts are shorter: {"Msg_Public_10011200": "text", "1001": "another"}.

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/Row.h"

namespace localworld {

/// Says which sheet, row and column cannot be written.
struct SheetError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::vector<std::uint8_t> MakeSheet(const Quon::BinarySheet::RowTable& table, std::string_view name,
                                    std::string_view rows);

/// Reads a number as rows may write it: a word stands for its id, and there are "0x..." and dates.
bool ReadNumber(const std::string& text, std::int64_t& number);

/// Where the row files of the sample world stand; those of new players, notices and residents in "game" beside it.
/// Tests put another folder in its place, before anything is read.
std::string& SheetFolder();

struct NamedSheet {
    std::string name;
    std::vector<std::uint8_t> bytes;
};

/// The assets of the bundle "master": each sheet of the game's list, without rows where the folder has no file for it,
/// and the story scenarios.
std::vector<NamedSheet> MakeMasterSheets(const std::string& folder = SheetFolder());
/// Writes the sheets that come with the program below `folder`, where its resources are looked for from then on.
void InstallBuiltinSheets(const std::string& folder);

}  // namespace localworld
