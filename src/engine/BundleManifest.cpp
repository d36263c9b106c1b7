/*
 * Turns a JSON object into one entry per key; a missing hash or needs becomes empty, and malformed
 * JSON throws.
 */
#include "engine/BundleManifest.h"

#include <nlohmann/json.hpp>

namespace engine {

REGISTER_DATA_ASSET(BundleManifest)

BundleManifest::BundleManifest(std::string name, const std::string& description) : Asset(std::move(name)) {
    // ordered_json keeps the bundles in the text's order.
    const auto bundles = nlohmann::ordered_json::parse(description);
    for (const auto& [bundle, about] : bundles.items())
        entries.push_back({bundle, about.value("hash", ""), about.value("needs", std::vector<std::string>())});
}

}  // namespace engine
