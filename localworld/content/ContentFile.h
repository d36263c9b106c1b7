#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "localworld/content/FileServer.h"

namespace localworld {

/// A file of the content network: what the client shall store, what its list says of it, and what travels.
class ContentFile {
public:
    struct Form {
        bool isEnciphered = false, isCompressed = false;
    };
    ContentFile(std::string name, std::string group, Bytes content, Form form);

    const std::string name, group;
    const Form form;
    const std::string cipherSalt;
    const Bytes stored;
    const std::string hash;
    SharedBytes Sent() const;

private:
    mutable std::once_flag packing;
    mutable SharedBytes sent;
};
using ContentFilePtr = std::shared_ptr<const ContentFile>;

/// A bundle as the manifest lists it; a ":" in a name stands for a "." that begins no variant's suffix.
struct ManifestEntry {
    std::string name;
    std::vector<std::string> dependencies = {};
    std::string hash = {};
};
Bytes MakeManifest(const std::vector<ManifestEntry>& entries);

/// Every file that the rules in `folder` (each bundles*.json) and the sheets of `sheetFolder` ask for, the
/// manifest included.
std::vector<ContentFilePtr> MakeContent(const std::string& folder, const std::string& sheetFolder);

}  // namespace localworld
