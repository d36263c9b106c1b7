#pragma once

#include <cstdint>
#include <string>

#include "engine/Ref.h"

class AssetLoadManager;
class HomeUIManager;
enum class HomeBackgroundManager_BgType : int;

/// A place of the town: what stands behind its screens and what plays there. The navigator steps the current one.
class UIGroupBase : public engine::Referable {
public:
    using BgType = HomeBackgroundManager_BgType;

    virtual void OnInitialize() {}
    virtual BgType GetBgType() { return BgType{0}; }
    virtual std::string GetBgResourceName() { return ""; }
    virtual std::string GetBgBundleName() { return ""; }
    virtual std::uint32_t GetBgmId() { return 0; }
    virtual void OnTickerSetting() {}
    virtual void OnStart() {}
    virtual void OnLoadStart() {}
    /// True as long as it goes on.
    virtual bool OnLoading() { return false; }
    virtual void OnLoadFinish() {}
    virtual void OnMain() {}
    virtual void OnExitConnectStart() {}
    virtual bool OnExitConnecting() { return false; }
    virtual void OnExitConnectFinish() {}
    virtual void OnFinalize() {
        uiManager = nullptr;
        assetLoadManager = nullptr;
    }
    virtual void OnStartBgState(std::uint32_t state) { (void)state; }
    virtual void OnFinishBgState(std::uint32_t state) { (void)state; }

    void SetHomeUIManager(HomeUIManager* mng, AssetLoadManager* inAssetLoadManager) {
        uiManager = mng;
        assetLoadManager = inAssetLoadManager;
    }
    void OnSetBgState(std::uint32_t state) {
        if (state == curBgState) return;
        OnFinishBgState(curBgState);
        curBgState = state;
        OnStartBgState(state);
    }

protected:
    HomeUIManager* uiManager = nullptr;
    AssetLoadManager* assetLoadManager = nullptr;
    std::uint32_t curBgState = 0;
};
