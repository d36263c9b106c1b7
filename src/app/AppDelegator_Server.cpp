// The boot configuration, and the server environment that is applied out of it.

#include "app/AppDelegator.h"

#include <algorithm>

#include "app/AssetBundleManager.h"
#include "app/Config.h"
#include "app/VersionController.h"
#include "engine/Clock.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/Cipher.h"
#include "framework/ConstConfig.h"
#include "webapi/WebApiError.h"
#include "webapi/WebApiManager.h"

namespace {

constexpr double longestSilence = 20;  // seconds without a byte

/// Skips four bytes, then takes the vector and the text enciphered with it.
std::string Decipher(std::string_view body) {
    std::vector<std::uint8_t> bytes;
    if (!engine::FromBase64(body, bytes) || bytes.size() < 20) throw std::runtime_error("it is no enciphered file");
    const std::span all(bytes);
    const auto plain = Quon::Cipher::Decrypt(all.subspan(20), Quon::Cipher::Method::AES256CBC,
                                             engine::AsBytes(Quon::ConstConfig::ConstConfigKey()), all.subspan(4, 16));
    if (!plain) throw std::runtime_error("it does not decipher");
    return std::string(plain->begin(), plain->end());
}

}  // namespace

engine::Routine AppDelegator::LoadConstConfig() {
    const std::string address = Quon::ConstConfig::GetConstConfigURL(appVersion);
    for (;;) {
        // A new number each tenth of a second, so that no cache answers.
        const std::int64_t number = engine::Clock::Get().LocalTicks() / 1'000'000;
        auto request = std::make_shared<engine::HttpRequest>("GET", address + "?date=" + std::to_string(number));
        request->SetTimeout(longestSilence);
        request->Send();
        co_await engine::Until(request);
        if (!request->IsNetworkError() && !request->IsHttpError()) {
            try {
                const std::string json =
                    address.find(".bin") != address.npos ? Decipher(request->Text()) : std::string(request->Text());
                auto loaded = engine::MakeOwn<Quon::ConstConfig>(json);
                if (loaded->DefaultServerName().empty()) throw std::runtime_error("it names no server");
                constConfig = std::move(loaded);
            } catch (const std::exception& error) {
                engine::LogWarning(std::string("the boot configuration can't be used: ") + error.what());
            }
        }
        if (constConfig) break;
        request->Abort();
        auto isPressed = std::make_shared<bool>(false);
        Ostravins::WebApi::WebApiError::RetryDialog(engine::Bind(this, [isPressed] { *isPressed = true; }));
        while (!*isPressed) co_await engine::NextFrame();
    }
    serverNames.clear();
    for (const auto& server : constConfig->Servers())
        if (server.Name != "Default") serverNames.push_back(server.Name);
}

void AppDelegator::ApplyServer(const std::string& serverName, const std::string& overrideIpAddress) {
    config->ApplyUserInfo(serverName);
    constConfig->Apply(serverName);
    const auto& server = constConfig->Current();
    webApiManager->SetBaseUri(server.ApiServerURI);
    webApiManager->SetBillingUri(server.BillingURI);
    const bool isOverridden = !overrideIpAddress.empty();
    AssetBundles::AssetBundleManager::Initialize(
        engine::Folders::Cache(),
        isOverridden ? "http://" + overrideIpAddress + "/" : server.AssetBundleURI.value_or(""), 0x20000, !isOverridden,
        false);
    config->SetCurrentVersion({});  // the new store has no manifest: the next check of versions must bring it
    if (!versionController) versionController = engine::MakeOwn<Ostravins::VersionController>(server.DownloadTimeout);
    initState = InitState::Ready;
}

engine::Routine AppDelegator::WaitUntilReady(std::string serverName) {
    while (initState < InitState::SelectServer) co_await engine::NextFrame();
    if (initState == InitState::SelectServer && config->ServerName().empty())
        ApplyServer(std::ranges::count(serverNames, serverName) > 0 ? serverName : constConfig->DefaultServerName());
    while (!IsReady()) co_await engine::NextFrame();
}

void AppDelegator::SetServer() { ApplyServer(serverNames.front()); }

void AppDelegator::SetPreviewMode() { initState = InitState::InitializeOrRefreshVersionController; }
