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
const std::vector<Json>& Things(const std::string& folder) {
    static std::map<std::string, std::vector<Json>> known;
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    const auto [things, isNew] = known.try_emplace(folder);
    if (!isNew) return things->second;
    std::set<std::string> paths;
    std::error_code isMissing;
    for (const char* kind : {"/enemy", "/equipment"})
        for (const auto& file : std::filesystem::directory_iterator(folder + kind, isMissing))
            paths.insert(file.path().string());
    for (const std::string& path : paths) things->second.push_back(Read(path));
    return things->second;
}

Json Grown(const Json& first, const Json& perLevel, int levels) {
    if (first.is_array()) {
        Json list;
        for (std::size_t i = 0; i < first.size(); ++i) list.push_back(Grown(first[i], perLevel.at(i), levels));
        return list;
    }
    constexpr double inexact = 1e-6;
    return static_cast<std::int64_t>(std::floor(first.get<double>() + perLevel.get<double>() * levels + inexact));
}

void AddLevels(Json row, Json& rows) {
    const Json key = row.begin().value(), perLevel = row.at("PerLevel"), first = row;
    const int levels = row.at("Levels").get<int>();
    for (const char* name : {"Levels", "PerLevel"}) row.erase(name);
    for (int level = 1; level <= levels; ++level) {
        row.begin().value() = {key, level};
        for (const auto& [name, value] : perLevel.items()) row[name] = Grown(first.at(name), value, level - 1);
        rows.push_back(row);
    }
}

}  // namespace

Json SheetRows(const std::string& sheet, const std::string& folder) {
    Json all = Read(folder + '/' + sheet + ".json");
    for (const Json& thing : Things(folder)) {
        const auto own = thing.find(sheet.substr(sheet.rfind('/') + 1));
        if (own == thing.end()) continue;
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
