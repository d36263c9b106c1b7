#include "tools/PreparePreview.h"

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "app/AssetBundleVirtualStorage.h"
#include "engine/Log.h"
#include "framework/ConstConfig.h"
#include "masterdata/MasterManager.h"

engine::Routine PreparePreview(std::string serverName) {
    AppDelegator* app = AppDelegator::Instance();
    co_await app->WaitUntilReady(std::move(serverName));
    app->SetPreviewMode();
    while (!app->IsReady() || !Quon::MasterManager::Instance()->IsInitialized()) co_await engine::NextFrame();

    auto* storage = AssetBundles::AssetBundleManager::VirtualStorage();
    if (!storage) co_return;
    storage->AllAssetBundleStoreToStorage(true);
    const auto download = storage->SyncDownload(app->ConstConfigInstance()->Current().DownloadTimeout);
    constexpr double pause = 3;
    while (download && !download->IsDone()) {
        if (const std::string error = download->Error(); !error.empty()) {
            engine::LogWarning("the preview's data don't come: " + error);
            co_await engine::Wait{pause};
            download->ResetErrorAndRetry();
        }
        co_await engine::NextFrame();
    }
    storage->DeleteUnnessaryFiles();  // what the changed data were before
}
