#pragma once
// What stays on the device. Files are written whole or not at all.

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

/// Writes beside it, flushes, renames: a crash leaves the old file or the new one. `ownerOnly` makes it mode 0600.
bool WriteFileWhole(const std::string& path, std::span<const std::uint8_t> bytes, bool ownerOnly = false);
bool WriteFileWhole(const std::string& path, std::string_view text, bool ownerOnly = false);
/// Gives a whole file its name. A folder that stands there is put aside: nobody else would ever make room.
bool RenameFile(const std::string& from, const std::string& to);
/// Brings to disk what was written to a file; false when that fails.
bool FlushFile(const std::string& path);
std::optional<std::vector<std::uint8_t>> ReadFile(const std::string& path);
/// Bytes free there; negative when nobody knows.
std::int64_t FreeSpace(const std::string& path);

/// The folders of this player. All of the game's files lie below them; tests and `--profile` choose the root.
struct Folders {
    static void SetRoot(std::string root);
    static const std::string& Root();
    static std::string Persistent();  // settings and what must stay
    static std::string Cache();       // private to the game; what can be fetched again
    static std::string Temporary();
};

/// Numbers and texts by key; on disk after Save, as readable JSON. A damaged file is put aside and its last good copy
/// read.
class Settings {
public:
    static Settings& Get();
    bool Has(std::string_view key) const;
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetText(std::string_view key, std::string_view otherwise = "") const;
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);
    void Delete(std::string_view key);
    void DeleteAll();
    bool Save();
    /// Reads the file of the present root again.
    void Reload();

private:
    using Value = std::variant<std::int64_t, double, std::string>;
    void Set(std::string_view key, Value value);
    std::map<std::string, Value, std::less<>> values;
    bool changed = false;
};

/// Secrets, enciphered on disk with a key that only the owner's account can read; never in the settings file or a log.
class Secrets {
public:
    static Secrets& Get();
    std::optional<std::string> Read(std::string_view name) const;
    /// On disk when it returns true.
    bool Write(std::string_view name, std::string_view secret);
    bool Delete(std::string_view name);
};

}  // namespace engine
