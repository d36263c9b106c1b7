#pragma once

#include <span>

#include "engine/Assets.h"

namespace engine {

/// A data asset that tells how bundles belong together: { "hall": { "hash": "0f…", "needs": ["walls"] } }.
class BundleManifest : public Asset {
public:
    struct Entry {
        std::string bundle, hash;
        std::vector<std::string> needs;
    };
    BundleManifest(std::string name, const std::string& description);
    std::span<const Entry> Entries() const { return entries; }

private:
    std::vector<Entry> entries;
};

}  // namespace engine
