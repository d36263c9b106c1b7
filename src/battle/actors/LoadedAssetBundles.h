#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/Assets.h"

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

/// What a battle has loaded before it starts, by the names of the assets.
using LoadedAssetBundles = std::map<std::string, std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>>;

/// None when it did not come.
engine::AssetPtr FindLoaded(const LoadedAssetBundles& loaded, const std::string& assetName);
template <class T>
std::shared_ptr<T> FindLoaded(const LoadedAssetBundles& loaded, const std::string& assetName) {
    return std::dynamic_pointer_cast<T>(FindLoaded(loaded, assetName));
}
