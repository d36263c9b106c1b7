#pragma once

#include <stdexcept>
#include <string>

#include <nlohmann/json.hpp>

#include "engine/Crypto.h"
#include "engine/Storage.h"

namespace localworld {

/// What people write by hand: whoever made a mistake reads in which file. None when there is no such file.
template <class Json = nlohmann::json>
Json ReadJson(const std::string& path) {
    const auto file = engine::ReadFile(path);
    if (!file) return {};
    try {
        return Json::parse(engine::AsText(*file), nullptr, true, true);
    } catch (const typename Json::exception& error) {
        throw std::runtime_error(path + " can't be read: " + error.what());
    }
}

}  // namespace localworld
