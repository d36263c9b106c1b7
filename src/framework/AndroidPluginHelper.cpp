/*
 * Serves the game's calls to the phone from the engine's Device object. Changes to the device,
 * window flags and clipboard text, go through RunUIThread and take effect only when the dispatcher
 * runs them. The launch address and the storage permission are read at once.
 */
#include "framework/AndroidPluginHelper.h"

#include "engine/Device.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace {

constexpr const char* StoragePermission = "android.permission.WRITE_EXTERNAL_STORAGE";

// The fragment goes first, so a '?' behind '#' starts no query. The first part with the key wins:
// "?qid=a&qid=b" gives "a". "?qid" without '=' gives an empty text, a missing key none.
std::optional<std::string> QueryParameter(std::string_view address, std::string_view key) {
    address = address.substr(0, address.find('#'));
    const auto start = address.find('?');
    if (start == address.npos) return std::nullopt;
    for (const std::string& part : engine::Split(address.substr(start + 1), '&')) {
        const auto equals = part.find('=');
        if (engine::UnescapeUrl(std::string_view(part).substr(0, equals)) == key)
            return equals == part.npos ? "" : engine::UnescapeUrl(std::string_view(part).substr(equals + 1));
    }
    return std::nullopt;
}

}  // namespace

void AndroidPluginHelper::RunUIThread(std::function<void()> action) { engine::Dispatcher::Post(std::move(action)); }

void AndroidPluginHelper::SetFlag(int newFlag) {
    setFlag = newFlag;
    // The posted call reads setFlag when it runs, so SetFlag(1) and SetFlag(2) in a row push 2
    // twice.
    RunUIThread(&SetFlagInThread);
}

void AndroidPluginHelper::SetFlagInThread() { engine::Device::Get().windowFlags.push_back(setFlag); }

std::map<std::string, std::optional<std::string>> AndroidPluginHelper::GetUrlSchemeParameters() {
    const std::string& address = engine::Device::Get().launchAddress;
    if (address.empty()) return {};
    return {{"qid", QueryParameter(address, "qid")}};
}

bool AndroidPermissionManager::IsPermitted(const std::string& permission) {
    return permission == StoragePermission && engine::Device::Get().mayUseStorage;
}

bool AndroidPermissionManager::IsPermittedStorage() { return IsPermitted(StoragePermission); }

void ClipBoard::ExportString(std::string exportData) {
    AndroidPluginHelper::RunUIThread([text = std::move(exportData)] { engine::Device::Get().Copy(text); });
}
