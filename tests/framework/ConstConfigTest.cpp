#include "framework/ConstConfig.h"

#include <gtest/gtest.h>

using Quon::ConstConfig;

TEST(ConstConfig, EnvironmentsCarryOnlyWhatDiffers) {
    ConstConfig config(R"({"Servers":[
        {"Name":"S","ApiServerURI":"B","DownloadTimeout":0,"AssetBundleURI":"","WebApiDelayTimeMinAfterMaintenance":-5},
        {"Name":"Default","ApiServerURI":"A","DownloadTimeout":30,"AssetBundleURI":"X","WebApiDelayTimeMinAfterMaintenance":7},
        {"Name":"T","ForceUpdateInfo":{"NeedVersion":"2.0.0"}}]})");
    EXPECT_EQ(config.DefaultServerName(), "S");
    EXPECT_EQ(config.Current().ApiServerURI, "A");
    config.Apply("S");
    EXPECT_EQ(config.Current().ApiServerURI, "B");
    EXPECT_EQ(config.Current().DownloadTimeout, 30);
    EXPECT_EQ(config.Current().AssetBundleURI, "");
    EXPECT_EQ(config.Current().WebApiDelayTimeMinAfterMaintenance, 7);
    config.Apply("T");
    EXPECT_EQ(config.Current().AssetBundleURI, "X");
    EXPECT_EQ(config.Current().ForceUpdateInfo->NeedVersion, "2.0.0");
    config.Apply("nobody");
    EXPECT_EQ(config.Current().ApiServerURI, "A");
}

TEST(ConstConfig, ANumberThatDoesNotFitIsMissing) {
    const ConstConfig config(
        R"({"Servers":[{"Name":"Default","DownloadTimeout":4294967326,"AppVer":-1e300,"RelayMasterPort":4530.0}]})");
    EXPECT_EQ(config.Current().DownloadTimeout, 0);
    EXPECT_EQ(config.Current().AppVer, 0);
    EXPECT_EQ(config.Current().RelayMasterPort, 4530);
}

TEST(ConstConfig, RefusesWhatIsNoBootConfiguration) {
    for (const char* text : {"", "[]", "{", "{}", R"({"Servers":3})"})
        EXPECT_THROW(ConstConfig{text}, std::runtime_error) << text;
}

TEST(ConstConfig, AddressNamesTheVersionWithoutDots) {
    ConstConfig::SetDeployment("http://host", "key");
    EXPECT_EQ(ConstConfig::GetConstConfigURL("2.0.10"), "http://host/WXPELDO/production/boot/ConstConfig2010.bin");
}
