#include "localworld/content/ContentServer.h"

#include <nlohmann/json.hpp>

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "localworld/data/JsonFile.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/GachaOdds.h"
#include "webapi/VersionRecords.h"

namespace localworld {

using Json = nlohmann::json;

namespace {

std::string ContentFolder() { return engine::ProgramFolder() + "/localworld/data/content"; }

/// Made once for all the worlds of a process: tests start many.
const std::vector<ContentFilePtr>& SampleContent() {
    static const auto files = MakeContent(ContentFolder(), SheetFolder());
    return files;
}

Json& DefaultOf(Json& boot) {
    for (Json& server : boot.at("Servers"))
        if (server.value("Name", "") == "Default") return server;
    throw std::runtime_error("the boot configuration has no entry \"Default\"");
}

}  // namespace

ContentServer::ContentServer(std::string bootKey, int port)
    : bootKey(std::move(bootKey)), server([this](const std::string& path) { return Find(path); }, port) {
    const std::lock_guard lock(mutex);
    boot = ReadJson(ContentFolder() + "/boot.json").dump();
    for (const ContentFilePtr& made : SampleContent()) files[made->name] = made;
}

void ContentServer::SetAddresses(const Addresses& addresses) {
    ChangeBoot(Json{{"ApiServerURI", addresses.api},
                    {"BillingURI", addresses.billing},
                    {"RelayMasterURI", addresses.relayHost},
                    {"RelayMasterPort", addresses.relayPort},
                    {"AssetBundleURI", BundleUrl()},
                    {"HtmlURI", PageUrl()}}
                   .dump());
}

void ContentServer::ChangeBoot(std::string_view change) {
    const std::lock_guard lock(mutex);
    Json changed = Json::parse(boot);
    DefaultOf(changed).merge_patch(Json::parse(change));
    boot = changed.dump();
}

std::vector<Ostravins::WebApi::Container::VersionID> ContentServer::Versions() const {
    const std::lock_guard lock(mutex);
    std::vector<Ostravins::WebApi::Container::VersionID> all;
    for (const auto& [name, file] : files) {
        auto& entry = all.emplace_back();
        entry.group = file->group;
        entry.num = versions.at(file->group);
        entry.name = name;
        entry.hash = file->hash;
        entry.size = static_cast<std::uint32_t>(file->stored.size());
        entry.detail = "";
        entry.cipherMode = file->form.isEnciphered;
        entry.cipherSalt = file->cipherSalt;
        entry.cipherIV = "";
        entry.compression = file->form.isCompressed;
    }
    return all;
}

std::map<std::string, int> ContentServer::GroupVersions() const {
    const std::lock_guard lock(mutex);
    return versions;
}

void ContentServer::Publish(const std::string& name, const std::string& group, Bytes content) {
    const std::lock_guard lock(mutex);
    const auto known = files.find(name);
    const auto form = known == files.end() ? ContentFile::Form{.isCompressed = true} : known->second->form;
    files[name] = std::make_shared<ContentFile>(name, group, std::move(content), form);
    ++versions.at(group);
}

SharedBytes ContentServer::Find(const std::string& path) {
    if (path.starts_with("/WXPELDO/production/boot/ConstConfig") && path.ends_with(".bin")) return MakeBootFile();
    if (constexpr std::string_view pages = "/pages/"; path.starts_with(pages) && path.find("..") == std::string::npos) {
        if (const std::string odds = OddsPage(path.substr(pages.size())); !odds.empty())
            return std::make_shared<Bytes>(odds.begin(), odds.end());
        auto page = engine::ReadFile(ContentFolder() + path);
        return page ? std::make_shared<Bytes>(std::move(*page)) : nullptr;
    }
    const std::vector<std::string> parts =
        engine::Split(path, '/');  // "", "bundles", group and version, platform, name
    if (parts.size() < 4 || parts[1] != "bundles" || !parts[parts.size() - 2].starts_with("Android")) return nullptr;
    ContentFilePtr file;
    {
        const std::lock_guard lock(mutex);
        const auto found = files.find(parts.back());
        if (found == files.end()) return nullptr;
        file = found->second;
        if (parts.size() == 5 && parts[2] != file->group + std::to_string(versions.at(file->group))) return nullptr;
    }
    return file->Sent();
}

SharedBytes ContentServer::MakeBootFile() {
    const std::lock_guard lock(mutex);
    constexpr std::size_t skipped = 4, vector = 16;
    Bytes file = engine::RandomBytes(skipped + vector);
    const auto cipher =
        engine::EncryptAes(engine::AsBytes(boot), engine::AsBytes(bootKey), std::span(file).subspan(skipped)).value();
    file.insert(file.end(), cipher.begin(), cipher.end());
    const std::string text = engine::ToBase64(file);
    return std::make_shared<Bytes>(text.begin(), text.end());
}

}  // namespace localworld
