#include "app/AssetBundleManifest.h"

#include <algorithm>
#include <stdexcept>

#include "engine/BundleManifest.h"
#include "engine/ByteReader.h"
#include "engine/Strings.h"

namespace AssetBundles {
namespace {

constexpr std::size_t binarySheetOffsetIndex = 16, recordsIndex = 32, smallestRecord = 16, longestName = 255;

/// Texts end with a zero byte and are found by their offset.
class StringPool {
public:
    StringPool(std::span<const std::uint8_t> bytes, std::uint64_t start) : bytes(bytes), start(start) {}

    /// False for a text outside the file, and for one that the file's end cuts off.
    bool Get(std::uint32_t offset, std::string_view& text) const {
        const std::uint64_t at = start + offset;
        if (at >= bytes.size()) return false;
        const auto* first = reinterpret_cast<const char*>(bytes.data()) + at;
        const auto* end = static_cast<const char*>(std::memchr(first, 0, bytes.size() - at));
        if (!end) return false;
        text = {first, end};
        return true;
    }

private:
    std::span<const std::uint8_t> bytes;
    std::uint64_t start;
};

IAssetBundleManifest::Hash128 ParseHash(std::string_view text) {
    IAssetBundleManifest::Hash128 hash{};
    std::vector<std::uint8_t> bytes;
    if (engine::FromHex(text, bytes) && bytes.size() == hash.size()) std::ranges::copy(bytes, hash.begin());
    return hash;
}

/// Of the bundle with that name in such a map.
template <class T>
const T& Listed(const MapByName<T>& bundles, std::string_view assetBundleName) {
    const auto found = bundles.find(assetBundleName);
    if (found == bundles.end()) throw std::out_of_range("the manifest does not list this bundle");
    return found->second;
}

[[noreturn]] void Refuse(const char* reason) {
    throw std::runtime_error(std::string("the bundle manifest is damaged: ") + reason);
}

}  // namespace

AssetBundleSingleManifest::AssetBundleSingleManifest(std::vector<std::uint8_t> bytes)
    : manifestBytes(std::move(bytes)) {
    engine::ByteReader reader(manifestBytes);
    reader.Skip(binarySheetOffsetIndex);
    const std::uint64_t offsetToBinarySheet = reader.Read<std::uint32_t>();
    const auto count = reader.Read<std::uint32_t>();
    const std::uint64_t offsetToStringPool = reader.Read<std::uint32_t>();
    reader.Skip(recordsIndex - reader.Position());
    if (!reader.Holds(count, smallestRecord)) Refuse("it is too short");
    const StringPool pool(manifestBytes, offsetToBinarySheet + offsetToStringPool);

    allAssetBundleNames.reserve(count);
    bundleHashesmap.reserve(count);
    for (std::uint32_t i = 0; i < count; ++i) {
        reader.Skip(sizeof(std::uint32_t));
        std::string_view stored, hash;
        if (!pool.Get(reader.Read<std::uint32_t>(), stored) || stored.size() > longestName) Refuse("a name is missing");
        pool.Get(reader.Read<std::uint32_t>(), hash);

        // ":" stands for a "." that does not begin a variant's suffix.
        std::string name(stored);
        std::replace(name.begin(), name.end(), ':', '.');
        if (!bundleHashesmap.try_emplace(name, hash).second) Refuse("a name occurs twice");
        if (stored.find('.', 1) != stored.npos) allAssetBundlesWithVariantNames.push_back(name);

        const auto dependencyCount = reader.Read<std::uint32_t>();
        if (!reader.Holds(dependencyCount, sizeof(std::uint32_t))) Refuse("a record is cut off");
        if (dependencyCount != 0) {
            auto& dependencies = dependenciesMapByBundleName[name];
            dependencies.reserve(dependencyCount);
            for (std::uint32_t d = 0; d < dependencyCount; ++d)
                if (std::string_view dependency; pool.Get(reader.Read<std::uint32_t>(), dependency))
                    dependencies.push_back(dependency);
        }
        allAssetBundleNames.push_back(std::move(name));
    }
}

std::span<const std::string_view> AssetBundleSingleManifest::GetAllDependencies(
    std::string_view assetBundleName) const {
    const auto found = dependenciesMapByBundleName.find(assetBundleName);
    if (found == dependenciesMapByBundleName.end()) return {};
    return found->second;
}

IAssetBundleManifest::Hash128 AssetBundleSingleManifest::GetAssetBundleHash(std::string_view assetBundleName) const {
    return ParseHash(Listed(bundleHashesmap, assetBundleName));
}

AssetBundleManifestWrapper::AssetBundleManifestWrapper(std::shared_ptr<const engine::BundleManifest> given)
    : manifest(std::move(given)) {
    for (const auto& [name, hash, needs] : manifest->Entries()) {
        names.push_back(name);
        if (name.find('.', 1) != name.npos) namesWithVariant.push_back(name);
        bundles[name] = {ParseHash(hash), {needs.begin(), needs.end()}};
    }
}

std::span<const std::string_view> AssetBundleManifestWrapper::GetAllDependencies(
    std::string_view assetBundleName) const {
    const auto found = bundles.find(assetBundleName);
    if (found == bundles.end()) return {};
    return found->second.dependencies;
}

IAssetBundleManifest::Hash128 AssetBundleManifestWrapper::GetAssetBundleHash(std::string_view assetBundleName) const {
    return Listed(bundles, assetBundleName).hash;
}

}  // namespace AssetBundles
