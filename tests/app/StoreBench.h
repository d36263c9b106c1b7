#pragma once

#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "app/AssetBundleFileInfo.h"
#include "app/AssetBundleVirtualStorage.h"
#include "localworld/content/ContentFile.h"
#include "tests/support/WorldTest.h"

using localworld::Bytes;
using localworld::ManifestEntry;

/// One entry "text" that holds the text.
Bytes MakeSampleBundle(std::string_view text);
Bytes ReadWhole(const std::string& path);

/// A store in a folder of its own, the files that its server lists, and the frame that steps both.
class StoreTest : public WorldTest {
protected:
    explicit StoreTest(bool hasVersion = true);
    ~StoreTest() override;

    AssetBundles::AssetBundleVirtualStorage& Start();
    /// `form` counts through plain, compressed, enciphered, and both.
    void Serve(const std::string& name, const Bytes& content, int form = 0, const std::string& group = "Standard",
               int version = 1);
    void ServeManifest(const std::vector<ManifestEntry>& entries);
    void Put(const std::string& path, Bytes body);
    /// Everything listed is selected, downloaded and, if there is a manifest, known.
    void DownloadAll();
    std::string PathOf(const std::string& name) const;
    std::vector<std::string> FilesOnDisk() const;

    const bool hasVersion;
    const std::string root;
    AssetBundles::AssetBundleFileInfos list;
    /// What the server has: the record and the bytes to be stored.
    struct Sample {
        AssetBundles::AssetBundleFileInfo info;
        Bytes stored, sent;
    };
    std::map<std::string, Sample> files;
    int unneeded = 0;

private:
    std::mutex mutex;
    std::map<std::string, localworld::SharedBytes> bodies;

protected:
    localworld::FileServer server;
};
