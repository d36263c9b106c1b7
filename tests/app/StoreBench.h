#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "app/AssetBundleFileInfo.h"
#include "app/AssetBundleVirtualStorage.h"
#include "tests/support/WorldTest.h"

namespace httplib {
class Server;
}

using Bytes = std::vector<std::uint8_t>;

/// A file as a content server has it: what the client is told, what it shall store, what travels.
struct SampleFile {
    AssetBundles::AssetBundleFileInfo info;
    Bytes stored, sent;
};

/// `kind` counts through plain, compressed, enciphered, and both.
SampleFile MakeSampleFile(const Bytes& content, int kind, const std::string& group = "Standard", int version = 1);
/// One entry "text" that holds the text.
Bytes MakeSampleBundle(std::string_view text);
struct SampleManifestEntry {
    std::string name;
    std::vector<std::string> dependencies = {};
    std::string hash = {};
};
Bytes MakeSampleManifest(const std::vector<SampleManifestEntry>& entries);
Bytes ReadWhole(const std::string& path);

/// Serves files over HTTP, and breaks off where it is told to.
class SampleServer {
public:
    SampleServer();
    ~SampleServer();
    const std::string& Url() const { return url; }
    void Put(const std::string& path, Bytes body);
    /// The next answer with that path ends after so many bytes.
    void BreakOnce(const std::string& path, std::size_t after);
    /// Between the parts of a body, so that moments in the midst of a transfer are not rare.
    void SetPause(std::chrono::microseconds value) { pause = value; }
    /// The paths that were asked for, since the last call.
    std::vector<std::string> TakeRequests();

private:
    std::mutex mutex;
    std::map<std::string, Bytes> bodies;
    std::map<std::string, std::size_t> breaks;
    std::vector<std::string> requests;
    std::atomic<std::chrono::microseconds> pause{std::chrono::microseconds(0)};
    std::unique_ptr<httplib::Server> server;
    std::thread thread;
    std::string url;
};

/// A store in a folder of its own, the files that its server lists, and the frame that steps both.
class StoreTest : public WorldTest {
protected:
    explicit StoreTest(bool hasVersion = true);
    ~StoreTest() override;

    AssetBundles::AssetBundleVirtualStorage& Start();
    void Serve(const std::string& name, const Bytes& content, int kind = 0, const std::string& group = "Standard", int version = 1);
    void ServeManifest(const std::vector<SampleManifestEntry>& entries);
    /// Everything listed is selected, downloaded and, if there is a manifest, known.
    void DownloadAll();
    std::string PathOf(const std::string& name) const;
    std::vector<std::string> FilesOnDisk() const;

    const bool hasVersion;
    const std::string root;
    SampleServer server;
    AssetBundles::AssetBundleFileInfos list;
    std::map<std::string, SampleFile> files;
    int unneeded = 0;
};
