// The list of bundles.
// needs src/app/AssetBundleManifest.cpp src/framework/CRC32.cpp src/engine/{ByteReader,List,Strings}.cpp

#include <stdexcept>

#include "app/AssetBundleManifest.h"

// A list that can't be read may throw a runtime_error; any other exception ends the run as a
// finding. A list that was read is asked about each of its own names.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        const AssetBundles::AssetBundleSingleManifest manifest({data, data + size});
        for (const std::string& name : manifest.GetAllAssetBundles())
            manifest.GetAllDependencies(name), manifest.GetAssetBundleHash(name);
    } catch (const std::runtime_error&) {}
    return 0;
}
