#include "engine/Storage.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/ByteReader.h"
#include "engine/Crypto.h"
#include "engine/KeptFile.h"
#include "engine/Log.h"
#include "engine/Math.h"
#include "engine/Strings.h"

namespace fs = std::filesystem;
using nlohmann::json;

namespace engine {
namespace {

bool WriteAll(int file, std::span<const std::uint8_t> bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes = bytes.subspan(static_cast<std::size_t>(written));
    }
    return true;
}

/// A small JSON object of the player's.
class KeptObject {
public:
    explicit KeptObject(const std::string& name) : file(Folders::Persistent() + "/" + name + ".json") {}

    json Read() const {
        json object;
        const bool isRead = file.Read([&](std::span<const std::uint8_t> bytes) {
            object = json::parse(bytes, nullptr, false);
            return object.is_object();
        });
        return isRead ? object : json::object();
    }
    bool Write(const json& object) const {
        return file.Write(object.dump(2, ' ', false, json::error_handler_t::replace));
    }

private:
    KeptFile file;
};

}  // namespace

bool WriteFileWhole(const std::string& path, std::span<const std::uint8_t> bytes, bool ownerOnly) {
    const fs::path folder = fs::path(path).parent_path();
    std::error_code ignored;
    if (!folder.empty()) fs::create_directories(folder, ignored);
    std::string beside = path + ".XXXXXX";
    const int file = mkostemp(beside.data(), O_CLOEXEC);
    if (file < 0) return false;
    // On a partition shared with another system nobody can set rights.
    bool written =
        WriteAll(file, bytes) && (ownerOnly || fchmod(file, 0644) == 0 || errno == EPERM) && fsync(file) == 0;
    written = close(file) == 0 && written;
    if (!written || !RenameFile(beside, path)) {
        unlink(beside.c_str());
        return false;
    }
    FlushFile(folder.empty() ? "." : folder.string());  // a renamed file is safe only once its folder is, too
    return true;
}

bool WriteFileWhole(const std::string& path, std::string_view text, bool ownerOnly) {
    return WriteFileWhole(path, AsBytes(text), ownerOnly);
}

bool RenameFile(const std::string& from, const std::string& to) {
    std::error_code ignored;
    if (fs::is_directory(to, ignored)) fs::rename(to, from + ".folder", ignored);
    return rename(from.c_str(), to.c_str()) == 0;
}

bool FlushFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    const bool isFlushed = fsync(file) == 0;
    close(file);
    return isFlushed;
}

std::optional<std::vector<std::uint8_t>> ReadFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    std::optional<std::vector<std::uint8_t>> bytes;
    if (struct stat about; fstat(file, &about) == 0 && S_ISREG(about.st_mode)) {
        bytes.emplace(static_cast<std::size_t>(about.st_size));
        std::size_t at = 0;
        while (at < bytes->size()) {
            const ssize_t count = read(file, bytes->data() + at, bytes->size() - at);
            if (count < 0 && errno == EINTR) continue;
            if (count <= 0) break;
            at += static_cast<std::size_t>(count);
        }
        if (at < bytes->size()) bytes.reset();
    }
    close(file);
    return bytes;
}

std::int64_t FreeSpace(const std::string& path) {
    std::error_code error;
    fs::path at = fs::absolute(path, error);
    while (!error && !fs::exists(at, error) && at.has_relative_path()) at = at.parent_path();
    const fs::space_info space = fs::space(at, error);
    return error ? -1 : static_cast<std::int64_t>(space.available);
}

// --- folders

namespace {

std::string& PlayerRoot() {
    static std::string root = [] {
        if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
            return std::string(data) + "/ostravins";
        const char* home = std::getenv("HOME");
        return std::string(home && *home ? home : ".") + "/.local/share/ostravins";
    }();
    return root;
}

std::string FolderBelowRoot(const char* name) {
    const std::string path = PlayerRoot() + "/" + name;
    std::error_code error;
    if (fs::create_directories(path, error)) fs::permissions(path, fs::perms::owner_all, error);
    return path;
}

}  // namespace

void Folders::SetRoot(std::string root) {
    PlayerRoot() = std::move(root);
    // A file in the place of a folder is put aside: nobody else would ever make room.
    for (const char* name : {"/persistent", "/cache", "/temporary"})
        if (std::error_code error; fs::is_regular_file(PlayerRoot() + name, error))
            fs::rename(PlayerRoot() + name, PlayerRoot() + name + ".file", error);
}
const std::string& Folders::Root() { return PlayerRoot(); }
std::string Folders::Persistent() { return FolderBelowRoot("persistent"); }
std::string Folders::Cache() { return FolderBelowRoot("cache"); }
std::string Folders::Temporary() { return FolderBelowRoot("temporary"); }

// --- settings

Settings& Settings::Get() {
    static Settings settings;
    static const bool read = (settings.Reload(), true);
    (void)read;
    return settings;
}

void Settings::Reload() {
    values.clear();
    changed = false;
    const json stored = KeptObject("settings").Read();
    for (const auto& [key, value] : stored.items()) {
        if (value.is_number_integer()) values[key] = value.get<std::int64_t>();
        else if (value.is_number()) values[key] = value.get<double>();
        else if (value.is_string()) values[key] = value.get<std::string>();
    }
}

bool Settings::Save() {
    if (!changed) return true;
    json object = json::object();
    for (const auto& [key, value] : values) std::visit([&, &key = key](const auto& v) { object[key] = v; }, value);
    if (!KeptObject("settings").Write(object)) {
        LogError("The settings cannot be saved");
        return false;
    }
    changed = false;
    return true;
}

bool Settings::Has(std::string_view key) const { return values.contains(key); }

int Settings::GetInt(std::string_view key, int otherwise) const {
    const auto found = values.find(key);
    if (found == values.end()) return otherwise;
    if (const auto* number = std::get_if<std::int64_t>(&found->second)) return static_cast<int>(*number);
    if (const auto* number = std::get_if<double>(&found->second)) return ToInt(*number);
    return otherwise;
}

float Settings::GetFloat(std::string_view key, float otherwise) const {
    const auto found = values.find(key);
    if (found == values.end()) return otherwise;
    if (const auto* number = std::get_if<std::int64_t>(&found->second)) return static_cast<float>(*number);
    if (const auto* number = std::get_if<double>(&found->second)) return static_cast<float>(*number);
    return otherwise;
}

std::string Settings::GetText(std::string_view key, std::string_view otherwise) const {
    const auto found = values.find(key);
    const auto* text = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : std::string(otherwise);
}

void Settings::SetInt(std::string_view key, int value) { Set(key, std::int64_t{value}); }
void Settings::SetFloat(std::string_view key, float value) { Set(key, double{value}); }
void Settings::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

void Settings::Set(std::string_view key, Value value) {
    const auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    changed = true;
}

void Settings::Delete(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    changed = true;
}

void Settings::DeleteAll() {
    changed = changed || !values.empty();
    values.clear();
}

// --- secrets

namespace {

constexpr std::size_t KeyLength = 32, VectorLength = 16;

/// Kept twice, like what it enciphers.
std::optional<Bytes> SecretsKey(bool mayMake) {
    const std::string files[] = {Folders::Persistent() + "/secrets.key", Folders::Persistent() + "/secrets.copy.key"};
    std::optional<Bytes> key;
    bool isUnreadable = false;
    for (const std::string& file : files) {
        const auto read = ReadFile(file);
        std::error_code error;
        isUnreadable = isUnreadable || (!read && (fs::exists(file, error) || error));
        if (!key && read && read->size() == KeyLength) key = read;
    }
    if (!mayMake) return key;
    if (!key) {
        // A key that cannot be read today must not be replaced: what it enciphered would be lost.
        if (isUnreadable) return {};
        key = RandomBytes(KeyLength);
        if (key->size() != KeyLength) return {};
    }
    for (const std::string& file : files)
        if (ReadFile(file) != key && !WriteFileWhole(file, *key, true)) return {};
    return key;
}

}  // namespace

Secrets& Secrets::Get() {
    static Secrets secrets;
    return secrets;
}

std::optional<std::string> Secrets::Read(std::string_view name) const {
    const json all = KeptObject("secrets").Read();
    const auto found = all.find(name);
    const auto key = SecretsKey(false);
    Bytes stored;
    if (!key || found == all.end() || !found->is_string() ||
        !FromBase64(found->get_ref<const std::string&>(), stored) || stored.size() <= VectorLength)
        return {};
    const std::span bytes(stored);
    const auto plain = DecryptAes(bytes.subspan(VectorLength), *key, bytes.first(VectorLength));
    return plain ? std::optional<std::string>(AsText(*plain)) : std::nullopt;
}

bool Secrets::Write(std::string_view name, std::string_view secret) {
    const auto key = SecretsKey(true);
    if (!key) return false;
    Bytes stored = RandomBytes(VectorLength);
    const auto cipher = EncryptAes(AsBytes(secret), *key, stored);
    if (!cipher) return false;
    stored.insert(stored.end(), cipher->begin(), cipher->end());
    const KeptObject file("secrets");
    json all = file.Read();
    all[std::string(name)] = ToBase64(stored);
    return file.Write(all);
}

bool Secrets::Delete(std::string_view name) {
    const KeptObject file("secrets");
    json all = file.Read();
    return all.erase(std::string(name)) == 0 || file.Write(all);
}

}  // namespace engine
