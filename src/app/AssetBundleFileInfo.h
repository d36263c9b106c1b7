#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace AssetBundles {

enum class AssetBundleFileInfo_State : int {
    None,
    StoreLocalStorage,  // wanted on the device: downloaded when it is missing
    RegisterOnly        // listed by the server, not wanted yet
};

/// What the store knows of one file that it keeps. All but what deciphers it stands in the file's local name, so that
/// no index can get lost.
struct AssetBundleFileInfo {
    using State = AssetBundleFileInfo_State;

    State StateValue = State::None;
    std::string Directory;     // the group's folder: Master, Standard or Extra
    int DirectoryVersion = 0;  // 0 when download addresses carry none
    std::string Hash;          // of the stored file
    std::uint32_t Size = 0;    // of the stored file
    std::string Detail;
    std::uint32_t CipherMode = 0;  // 0: plain
    std::string CipherSalt;        // the key, two digits a byte
    std::string CipherIV;
    std::uint32_t Compression = 0;  // 0: travels as it is stored

    std::string DirectoryWithVersion() const { return Directory + std::to_string(DirectoryVersion); }
    bool IsSameFile(const AssetBundleFileInfo& other) const;
    /// Takes over what a newer list says of the same file; a selection is never lost.
    void MergeFrom(const AssetBundleFileInfo& newOther);
    void StateStoreLocalStorage() { StateValue = State::StoreLocalStorage; }
    /// Nothing for a text that is no such key.
    static std::vector<std::uint8_t> StringToByte(std::string_view hex);
};

/// Files by name, in the order of the server's list: they are downloaded in it.
using AssetBundleFileInfos = std::vector<std::pair<std::string, AssetBundleFileInfo>>;

/// The folder of the platform, here and on the content server.
struct Utility {
    /// Empty for a platform without bundles of its own.
    static std::string GetPlatformForAssetBundles(std::string_view platform);
    static std::string GetOutPutDetail();
    static std::string GetPlatformWithDetailName() { return GetPlatformName() + GetOutPutDetail(); }
    static std::string GetPlatformName();
};

}  // namespace AssetBundles
