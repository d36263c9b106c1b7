#include "localworld/game/SheetNumbers.h"

#include <map>
#include <mutex>
#include <nlohmann/json.hpp>

#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "localworld/data/SheetWriter.h"

namespace localworld {

namespace {

using Json = nlohmann::ordered_json;

const Json& Rows(const std::string& sheet) {
    static std::map<std::string, Json> sheets;
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    Json& rows = sheets[sheet];
    if (rows.is_null()) {
        const auto file = engine::ReadFile(SheetFolder() + "/" + sheet + ".json");
        rows = file ? Json::parse(engine::AsText(*file), nullptr, false, true) : Json::array();
    }
    return rows;
}

const Json* Cell(const std::string& sheet, const std::vector<std::int64_t>& key, const std::string& column) {
    const Json wanted = key.size() == 1 ? Json(key[0]) : Json(key);
    for (const Json& row : Rows(sheet))
        if (!row.empty() && *row.begin() == wanted) {
            const auto cell = row.find(column);
            return cell == row.end() ? nullptr : &*cell;
        }
    return nullptr;
}

}  // namespace

std::int64_t SheetNumber(const std::string& sheet, std::vector<std::int64_t> key, const std::string& column,
                         std::int64_t otherwise) {
    const Json* cell = Cell(sheet, key, column);
    return cell && cell->is_number() ? cell->get<std::int64_t>() : otherwise;
}

std::vector<std::int64_t> SheetNumbers(const std::string& sheet, std::vector<std::int64_t> key,
                                       const std::string& column) {
    std::vector<std::int64_t> numbers;
    if (const Json* cell = Cell(sheet, key, column); cell && cell->is_array())
        for (const Json& value : *cell) numbers.push_back(value.is_number() ? value.get<std::int64_t>() : 0);
    return numbers;
}

std::uint32_t Number(const std::string& sheet, std::vector<std::int64_t> key, const std::string& column) {
    return static_cast<std::uint32_t>(SheetNumber(sheet, std::move(key), column));
}

std::vector<std::int64_t> SheetKeys(const std::string& sheet) {
    std::vector<std::int64_t> keys;
    for (const Json& row : Rows(sheet))
        if (!row.empty() && row.begin()->is_number()) keys.push_back(row.begin()->get<std::int64_t>());
    return keys;
}

}  // namespace localworld
