#include "localworld/content/NamedLooks.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "localworld/data/JsonFile.h"

namespace localworld {

using Json = nlohmann::json;

void EachJson(const std::string& folder, std::string_view beginning,
              const std::function<void(const std::string&, const Json&)>& take) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (const std::string name = file.path().filename().string();
            name.starts_with(beginning) && name.ends_with(".json"))
            names.push_back(name);
    std::ranges::sort(names);
    for (const std::string& name : names) take(name, ReadJson(folder + '/' + name));
}

NamedLooks::NamedLooks(const std::string& folder) {
    EachJson(folder, "looks", [&](const std::string& name, const Json& read) {
        if (!read.is_object()) throw std::runtime_error(name + " is no list of looks");
        all.update(read);
    });
}

Json NamedLooks::Fill(const Json& look, int depth) const {
    constexpr int most = 16;
    if (depth > most) throw std::runtime_error("a look shows itself: " + look.dump());
    if (look.is_string()) {
        const auto named = all.find(look.get_ref<const std::string&>());
        return named == all.end() ? look : Fill(*named, depth + 1);
    }
    Json filled = look;
    if (look.is_array())
        for (Json& layer : filled) layer = Fill(layer, depth + 1);
    else if (const auto inner = look.find("look"); inner != look.end()) {
        filled["look"] = Fill(*inner, depth + 1);
        if (filled.size() == 1) return Json(filled["look"]);
    }
    return filled;
}

void NamedLooks::FillAll(Json& about) const {
    if (!about.is_object()) return;
    if (const auto look = about.find("look"); look != about.end()) *look = Fill(*look);
    if (const auto looks = about.find("looks"); looks != about.end())
        for (Json& look : *looks) look = Fill(look);
    if (const auto sprites = about.find("sprites"); sprites != about.end() && sprites->is_object())
        for (Json& sprite : *sprites) FillAll(sprite);
}

}  // namespace localworld
