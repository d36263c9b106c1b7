#include "ui/SpriteScriptableObject.h"

#include <algorithm>

#include <nlohmann/json.hpp>

REGISTER_DATA_ASSET(SpriteScriptableObject)

SpriteScriptableObject::SpriteScriptableObject(std::string name, const std::string& description)
    : Asset(std::move(name)) {
    const auto about = nlohmann::json::parse(description);
    const auto given = about.value("size", std::array<float, 2>{100, 100});
    size = {given[0], given[1]};
    for (const auto& entry : about.value("sprites", nlohmann::json::array())) {
        auto key = entry.get<std::string>();
        if (key.ends_with('*')) prefixes.push_back(key.substr(0, key.size() - 1));
        else sprites.emplace(key, std::make_shared<engine::Sprite>(key, size));
    }
    material = std::make_shared<engine::Material>(about.value("material", Name()));
}

std::vector<std::string> SpriteScriptableObject::GetKeys() const {
    std::vector<std::string> keys;
    for (const auto& [key, sprite] : sprites) keys.push_back(key);
    return keys;
}

engine::SpritePtr SpriteScriptableObject::GetSprite(std::string_view key) const {
    if (const auto found = sprites.find(key); found != sprites.end()) return found->second;
    if (key.empty() ||
        std::ranges::none_of(prefixes, [key](const std::string& prefix) { return key.starts_with(prefix); }))
        return nullptr;
    return sprites.emplace(key, std::make_shared<engine::Sprite>(std::string(key), size)).first->second;
}

bool SpriteScriptableObject::GetSpriteAndMaterial(std::string_view key, engine::SpritePtr& sp,
                                                  engine::MaterialPtr& mat) const {
    sp = GetSprite(key);
    mat = sp ? material : nullptr;
    return sp != nullptr;
}
