#pragma once

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "localworld/content/ContentFile.h"

namespace Ostravins::WebApi::Container {
struct VersionID;
}

namespace localworld {

/// The content network: the enciphered boot file, and the bundles under <group><version>/<platform>/<name>.
class ContentServer {
public:
    struct Addresses {
        std::string api, billing, relayHost;
        int relayPort = 0;
    };
    /// `bootKey`: 32 letters and digits.
    explicit ContentServer(std::string bootKey, int port = 0);

    /// Below it lies the boot file.
    const std::string& BootUrl() const { return server.Url(); }
    std::string BundleUrl() const { return server.Url() + "/bundles/"; }
    /// Below it lie the pages that web views show.
    std::string PageUrl() const { return server.Url() + "/pages/"; }
    void SetAddresses(const Addresses& addresses);
    /// Changes what all environments share, as JSON: {"ForceUpdateInfo": {...}}.
    void ChangeBoot(std::string_view change);

    /// What the game server answers to "version/getcurrentall", and the numbers alone.
    std::vector<Ostravins::WebApi::Container::VersionID> Versions() const;
    std::map<std::string, int> GroupVersions() const;

    /// A new version of the file's group, in which this file is new or another. `content` is that of the stored file.
    void Publish(const std::string& name, const std::string& group, Bytes content);
    /// Its bad days: broken transfers, damage, silence.
    FileServer& Server() { return server; }

private:
    SharedBytes Find(const std::string& path);
    SharedBytes MakeBootFile();

    const std::string bootKey;
    mutable std::mutex mutex;
    std::string boot;
    std::map<std::string, ContentFilePtr> files;
    std::map<std::string, int> versions{{"Master", 1}, {"Standard", 1}, {"Extra", 1}};
    FileServer server;  // last: it answers from the others
};

}  // namespace localworld
