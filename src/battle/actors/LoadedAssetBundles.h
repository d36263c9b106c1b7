#pragma once

#include <map>
#include <memory>
#include <string>

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

/// What a battle has loaded before it starts, by the names of the assets.
using LoadedAssetBundles = std::map<std::string, std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>>;
