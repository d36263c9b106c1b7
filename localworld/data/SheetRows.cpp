#include "localworld/data/SheetRows.h"

#include <cmath>
#include <filesystem>
#include <map>
#include <mutex>
#include <set>

#include "localworld/data/JsonFile.h"

namespace localworld {

namespace {

using Json = nlohmann::ordered_json;

Json Read(const std::string& path) {
    Json rows = ReadJson<Json>(path);
    return rows.is_null() ? Json::array() : rows;
}

/// Read once, as every sheet asks for them.
const std::vector<Json>& Enemies(const std::string& folder) {
    static std::map<std::string, std::vector<Json>> known;
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    const auto [kinds, isNew] = known.try_emplace(folder);
    if (!isNew) return kinds->second;
    std::set<std::string> paths;
    std::error_code isMissing;
    for (const auto& file : std::filesystem::directory_iterator(folder + "/enemy", isMissing))
        paths.insert(file.path().string());
    for (const std::string& path : paths) kinds->second.push_back(Read(path));
    return kinds->second;
}

void AddLevels(Json row, Json& rows) {
    const Json key = row.begin().value(), perLevel = row.at("PerLevel"), first = row;
    const int levels = row.at("Levels").get<int>();
    for (const char* name : {"Levels", "PerLevel"}) row.erase(name);
    for (int level = 1; level <= levels; ++level) {
        row.begin().value() = {key, level};
        for (const auto& [name, value] : perLevel.items()) {
            constexpr double inexact = 1e-6;
            const double sum = first.at(name).get<double>() + value.get<double>() * (level - 1);
            row[name] = static_cast<std::int64_t>(std::floor(sum + inexact));
        }
        rows.push_back(row);
    }
}

}  // namespace

Json SheetRows(const std::string& sheet, const std::string& folder) {
    Json all = Read(folder + '/' + sheet + ".json");
    for (const Json& kind : Enemies(folder)) {
        const auto own = kind.find(sheet.substr(sheet.rfind('/') + 1));
        if (own == kind.end()) continue;
        if (own->is_object()) {
            if (all.empty()) all = Json::object();
            all.update(*own);
            continue;
        }
        for (const Json& row : *own)
            if (row.contains("Levels")) AddLevels(row, all);
            else all.push_back(row);
    }
    return all;
}

}  // namespace localworld
