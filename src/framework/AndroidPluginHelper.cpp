#include "framework/AndroidPluginHelper.h"

#include "engine/Device.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace {

constexpr const char* StoragePermission = "android.permission.WRITE_EXTERNAL_STORAGE";

std::string DecodeQueryText(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::vector<std::uint8_t> byte;
        if (text[i] == '%' && engine::FromHex(text.substr(i + 1, 2), byte) && byte.size() == 1) {
            decoded.push_back(static_cast<char>(byte[0]));
            i += 2;
        } else {
            decoded.push_back(text[i] == '+' ? ' ' : text[i]);
        }
    }
    return decoded;
}

std::optional<std::string> QueryParameter(std::string_view address, std::string_view key) {
    address = address.substr(0, address.find('#'));
    const auto start = address.find('?');
    if (start == address.npos) return std::nullopt;
    for (const std::string& part : engine::Split(address.substr(start + 1), '&')) {
        const auto equals = part.find('=');
        if (DecodeQueryText(std::string_view(part).substr(0, equals)) == key)
            return equals == part.npos ? "" : DecodeQueryText(std::string_view(part).substr(equals + 1));
    }
    return std::nullopt;
}

}  // namespace

void AndroidPluginHelper::RunUIThread(std::function<void()> action) { engine::Dispatcher::Post(std::move(action)); }

void AndroidPluginHelper::SetFlag(int newFlag) {
    setFlag = newFlag;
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
