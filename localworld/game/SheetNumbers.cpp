#include "localworld/game/SheetNumbers.h"

#include <map>
#include <mutex>
#include <nlohmann/json.hpp>

#include "localworld/data/SheetRows.h"
#include "localworld/data/SheetWriter.h"

namespace localworld {

namespace {

using Json = nlohmann::ordered_json;

const Json& Rows(const std::string& sheet) {
    static std::map<std::string, Json> sheets;
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    Json& rows = sheets[sheet];
    if (rows.is_null()) rows = SheetRows(sheet, SheetFolder());
    return rows;
}

const Json* Row(const std::string& sheet, const std::vector<std::int64_t>& key) {
    const Json wanted = key.size() == 1 ? Json(key[0]) : Json(key);
    for (const Json& row : Rows(sheet))
        if (!row.empty() && *row.begin() == wanted) return &row;
    return nullptr;
}

const Json* Cell(const std::string& sheet, const std::vector<std::int64_t>& key, const std::string& column) {
    const Json* row = Row(sheet, key);
    const auto cell = row ? row->find(column) : Json::const_iterator();
    return row && cell != row->end() ? &*cell : nullptr;
}

std::int64_t Value(const Json& cell) {
    std::int64_t number = 0;
    if (cell.is_number()) return cell.get<std::int64_t>();
    if (cell.is_string()) ReadNumber(cell.get<std::string>(), number);
    return number;
}

}  // namespace

std::int64_t SheetNumber(const std::string& sheet, std::vector<std::int64_t> key, const std::string& column,
                         std::int64_t otherwise) {
    const Json* cell = Cell(sheet, key, column);
    return cell ? Value(*cell) : otherwise;
}

std::vector<std::int64_t> SheetNumbers(const std::string& sheet, std::vector<std::int64_t> key,
                                       const std::string& column) {
    std::vector<std::int64_t> numbers;
    if (const Json* cell = Cell(sheet, key, column); cell && cell->is_array())
        for (const Json& value : *cell) numbers.push_back(Value(value));
    return numbers;
}

std::uint32_t Number(const std::string& sheet, std::vector<std::int64_t> key, const std::string& column) {
    return static_cast<std::uint32_t>(SheetNumber(sheet, std::move(key), column));
}

bool HasRow(const std::string& sheet, const std::vector<std::int64_t>& key) { return Row(sheet, key) != nullptr; }

std::vector<std::int64_t> SheetKeys(const std::string& sheet) {
    std::vector<std::int64_t> keys;
    for (const Json& row : Rows(sheet))
        if (!row.empty() && row.begin()->is_number()) keys.push_back(row.begin()->get<std::int64_t>());
    return keys;
}

std::vector<std::vector<std::int64_t>> SheetKeyPairs(const std::string& sheet) {
    std::vector<std::vector<std::int64_t>> keys;
    for (const Json& row : Rows(sheet))
        if (!row.empty() && row.begin()->is_array()) keys.push_back(row.begin()->get<std::vector<std::int64_t>>());
    return keys;
}

}  // namespace localworld
