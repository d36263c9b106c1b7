#include "battle/actors/LoadedAssetBundles.h"

#include "app/AssetBundleLoadOperation.h"

engine::AssetPtr FindLoaded(const LoadedAssetBundles& loaded, const std::string& assetName) {
    const auto operation = loaded.find(assetName);
    return operation == loaded.end() || !operation->second ? nullptr : operation->second->GetAsset<engine::Asset>();
}
