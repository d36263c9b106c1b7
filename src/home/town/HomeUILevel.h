#pragma once

#include <cstdint>
#include <string>

#include "app/AssetLoadManager.h"
#include "engine/Callback.h"
#include "framework/Level.h"

class HomeBaseUI;
class SceneHome;

/// Hosts a screen of the town inside another level: it loads it, lays it over the town, and slides it away while
/// something that it led to is in front.
class HomeUILevel : public Quon::Level {
public:
    virtual void CreateMainUi();
    virtual void InitObjects(SceneHome* home);
    virtual void FinishObjects(SceneHome* home, bool hideBackGround);
    virtual void ToChangeUILevel(SceneHome* home, engine::Action callback);
    virtual void ComebackUILevel(SceneHome* home, engine::Action callback);
    /// What must be told to the server before the screen is left.
    virtual void SendEndData(engine::Action callback) { callback(); }
    virtual void PushFooterButton(engine::Action footerAction) { footerAction(); }

    HomeBaseUI* MainUI() const { return mainUI; }
    /// Its own music; 0: whatever plays goes on.
    PROPERTY(std::uint32_t, BgmId, 0)
    /// As AssetLoadManager names them.
    void SetResourceRequest(const std::string& path, bool isFullPath) {
        resources.LoadAsyncFromResources(path, isFullPath);
    }
    std::shared_ptr<engine::Template> GetResource(std::string_view path) { return resources.GetResource(path); }

protected:
    /// The main interface; "" for none.
    explicit HomeUILevel(std::string uiResourceFileName) : uiResourceFileName(std::move(uiResourceFileName)) {}
    void OnLoadStart() override;
    void OnLoading() override;
    void OnFinalize() override;

private:
    const std::string uiResourceFileName;
    engine::Ref<HomeBaseUI> mainUI;
    AssetLoadManager resources{AssetLoadManager::MemoryMode::Low};
};
