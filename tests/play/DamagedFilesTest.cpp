#include <filesystem>
#include <fstream>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "tests/support/TownTest.h"

namespace {

using AssetBundles::AssetBundleManager;

TEST_F(TownTest, WhateverWentBadOnTheDiskIsFetchedAgainAndThePlayerArrives) {
    ASSERT_TRUE(ToTown());
    std::vector<std::string> paths;
    for (const std::string& name : AssetBundleManager::GetAllAssetBundleNames())
        if (AssetBundleManager::IsCached(name))
            paths.push_back(AssetBundleManager::VirtualStorage()->GetFileDetail(name)->FullPath());
    ASSERT_GT(paths.size(), 20u);
    for (const double place : {0.0, 0.9}) {
        End();
        for (const std::string& path : paths) {
            std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
            const auto at = static_cast<std::streamoff>(place * static_cast<double>(std::filesystem::file_size(path)));
            file.seekg(at);
            const auto changed = static_cast<char>(file.get() ^ 0x5A);
            file.seekp(at).put(changed);
        }
        ASSERT_TRUE(ToTown()) << place;
        EXPECT_TRUE(CloseNotices()) << place;
        EXPECT_TRUE(Settle<HomeGuildTopCtrl>()) << place;
    }
    engine::ForgetCaughtErrors();  // damaged descriptions were read, and caught
}

}  // namespace
