#include "engine/TemplateData.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/TemplateBuilder.h"

namespace engine {

namespace {

struct Values {
    std::map<std::string, nlohmann::json, std::less<>> byName;
    std::map<std::string, const nlohmann::json*, std::less<>> byLastPart;  // none where several names end alike
    std::vector<std::string> doubled;  // names that a file has twice, of which only the last counts

    void Add(std::string_view text, const std::string& from) {
        try {
            std::set<std::string> names;
            const auto isNamed = [&](int depth, nlohmann::json::parse_event_t event, const nlohmann::json& value) {
                if (depth == 1 && event == nlohmann::json::parse_event_t::key && !names.insert(value).second)
                    doubled.push_back(value);
                return true;
            };
            const auto file = nlohmann::json::parse(text, isNamed, true, true);
            if (!file.is_object()) throw std::runtime_error("is no object");
            for (const auto& [name, values] : file.items()) {
                const auto [added, isNew] = byName.try_emplace(name, values);
                if (!isNew) LogWarning(from + ": " + name + " has its values in another file already");
                else if (const auto cut = name.find_last_of("/:"); cut != name.npos) {
                    const auto [last, isOnly] = byLastPart.try_emplace(name.substr(cut + 1), &added->second);
                    if (!isOnly) last->second = nullptr;
                }
            }
        } catch (const std::exception& error) {
            LogError(from + ": " + error.what());
        }
    }

    void ReadFiles() {
        namespace fs = std::filesystem;
        std::error_code failed;
        std::vector<fs::path> paths;
        for (fs::recursive_directory_iterator at(ProgramFolder() + "/src", failed), end; at != end;
             at.increment(failed)) {
            if (failed) break;
            const std::string name = at->path().filename().string();
            if (name.starts_with("templates") && name.ends_with(".json")) paths.push_back(at->path());
        }
        std::ranges::sort(paths);
        for (const fs::path& path : paths) {
            std::ostringstream text;
            text << std::ifstream(path).rdbuf();
            Add(text.str(), fs::relative(path, ProgramFolder(), failed).string());
        }
    }

    static Values& Get() {
        static Values& values = *[] {
            auto* read = new Values;
            read->ReadFiles();
            return read;
        }();
        return values;
    }
};

}  // namespace

const nlohmann::json* TemplateData(std::string_view name) {
    const Values& values = Values::Get();
    if (const auto found = values.byName.find(name); found != values.byName.end()) return &found->second;
    if (const auto found = values.byLastPart.find(name); found != values.byLastPart.end()) return found->second;
    const auto found = values.byName.find(name.substr(name.rfind('/') + 1));
    return found == values.byName.end() ? nullptr : &found->second;
}

const nlohmann::json* ClassData(std::string_view name) {
    const auto& byName = Values::Get().byName;
    auto found = byName.find(name);
    if (found == byName.end()) found = byName.find(name.substr(name.rfind(':') + 1));
    return found == byName.end() ? nullptr : &found->second;
}

std::vector<std::string> StrayTemplateData() {
    const auto lastPart = [](const std::string& name) { return name.substr(name.find_last_of("/:") + 1); };
    std::set<std::string> takers{"Layers"};  // of the physics
    for (const std::string& name : TakersOfData()) takers.insert({name, lastPart(name)});
    std::vector<std::string> strays = Values::Get().doubled;
    for (const auto& [name, block] : Values::Get().byName) {
        const bool isController = block.contains("clips") || block.contains("on");
        if (!isController && !takers.contains(name) && !takers.contains(lastPart(name))) strays.push_back(name);
    }
    return strays;
}

void AddTemplateData(std::string_view text, const std::string& from) { Values::Get().Add(text, from); }

}  // namespace engine
