#include "app/AssetBundleFileInfo.h"

#include "app/AssetBundleManager.h"
#include "engine/Device.h"
#include "engine/Strings.h"

namespace AssetBundles {

bool AssetBundleFileInfo::IsSameFile(const AssetBundleFileInfo& other) const {
    return Size == other.Size && engine::EqualsIgnoreCase(Hash, other.Hash);
}

void AssetBundleFileInfo::MergeFrom(const AssetBundleFileInfo& newOther) {
    AssetBundleFileInfo merged = newOther;
    if (StateValue == State::StoreLocalStorage) merged.StateValue = StateValue;
    merged.Hash = std::move(Hash);
    merged.Size = Size;
    *this = std::move(merged);
}

std::vector<std::uint8_t> AssetBundleFileInfo::StringToByte(std::string_view hex) {
    std::vector<std::uint8_t> bytes;
    engine::FromHex(hex, bytes);
    return bytes;
}

std::string Utility::GetPlatformForAssetBundles(std::string_view platform) {
    for (const char* known : {"Android", "iOS", "OSX", "Windows", "WebGL"})
        if (platform == known) return known;
    return {};
}

std::string Utility::GetOutPutDetail() { return AssetBundleManager::HiDetailAssetBundle() ? "HiDetail" : ""; }
std::string Utility::GetPlatformName() { return GetPlatformForAssetBundles(engine::Device::Get().platform); }

}  // namespace AssetBundles
