#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {
class BundleManifest;
}

namespace AssetBundles {

/// Finds by std::string_view in maps that keep std::string.
struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class T>
using MapByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

/// Which bundles there are, which of them are forms of one another, and which of them each one needs.
class IAssetBundleManifest {
public:
    using Hash128 = std::array<std::uint8_t, 16>;

    virtual ~IAssetBundleManifest() = default;
    virtual const std::vector<std::string>& GetAllAssetBundles() const = 0;
    /// Names of the form base.suffix.
    virtual const std::vector<std::string>& GetAllAssetBundlesWithVariant() const = 0;
    /// Names as they are stored: ":" may stand for a "." in them.
    virtual std::span<const std::string_view> GetAllDependencies(std::string_view assetBundleName) const = 0;
    /// Throws std::out_of_range for a name that is not listed.
    virtual Hash128 GetAssetBundleHash(std::string_view assetBundleName) const = 0;
};

/// The manifest in one binary file.
class AssetBundleSingleManifest final : public IAssetBundleManifest {
public:
    /// Throws std::runtime_error for bytes that are no manifest.
    explicit AssetBundleSingleManifest(std::vector<std::uint8_t> bytes);
    AssetBundleSingleManifest(const AssetBundleSingleManifest&) = delete;

    const std::vector<std::string>& GetAllAssetBundles() const override { return allAssetBundleNames; }
    const std::vector<std::string>& GetAllAssetBundlesWithVariant() const override {
        return allAssetBundlesWithVariantNames;
    }
    std::span<const std::string_view> GetAllDependencies(std::string_view assetBundleName) const override;
    Hash128 GetAssetBundleHash(std::string_view assetBundleName) const override;

private:
    const std::vector<std::uint8_t> manifestBytes;  // texts point into it
    std::vector<std::string> allAssetBundleNames, allAssetBundlesWithVariantNames;
    MapByName<std::string_view> bundleHashesmap;
    MapByName<std::vector<std::string_view>> dependenciesMapByBundleName;
};

/// A manifest that the engine has loaded as an asset.
class AssetBundleManifestWrapper final : public IAssetBundleManifest {
public:
    explicit AssetBundleManifestWrapper(std::shared_ptr<const engine::BundleManifest> manifest);

    const std::vector<std::string>& GetAllAssetBundles() const override { return names; }
    const std::vector<std::string>& GetAllAssetBundlesWithVariant() const override { return namesWithVariant; }
    std::span<const std::string_view> GetAllDependencies(std::string_view assetBundleName) const override;
    Hash128 GetAssetBundleHash(std::string_view assetBundleName) const override;

private:
    struct Bundle {
        Hash128 hash;
        std::vector<std::string_view> dependencies;
    };
    std::shared_ptr<const engine::BundleManifest> manifest;  // texts point into it
    std::vector<std::string> names, namesWithVariant;
    MapByName<Bundle> bundles;
};

}  // namespace AssetBundles
