#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ISystem.h"
#include "framework/Level.h"
#include "framework/Singleton.h"

namespace engine {
class SceneOperation;
}

namespace Quon::Sys {

/// Steps the levels, and changes scenes. While a scene loads, input is locked and no level is stepped.
class LevelManager : public Tavro::Singleton<LevelManager>, public ISystem {
public:
    static constexpr const char* ConnectSceneName = "Connect";

    /// Ids of levels and scenes, whatever the letter case.
    static std::uint32_t MakeID(std::string_view str);

    // --- levels
    /// The level of that name, or a new one: initialised at once, active from the next step on.
    template <class T>
    static T* AddLevel(const std::string& levelName, Level* parent = nullptr) {
        if (!IsUsable()) return nullptr;
        if (Level* known = Instance()->FindAny(MakeID(levelName))) return dynamic_cast<T*>(known);
        auto level = std::make_shared<T>();
        Instance()->Add(level, levelName, parent);
        return level.get();
    }
    /// Only active ones are found.
    static Level* FindLevel(std::string_view levelName);
    static void DeleteLevel(Level* level);
    static void DeleteLevel(std::string_view levelName);
    static void DeleteAllLevels();
    int LevelCount() const { return static_cast<int>(actLevelTbl.size()); }
    /// A row for each active level, indented below its parent.
    static std::string GetLevelHierarchy();

    // --- scenes; every load takes its time, whatever `bAsync` says
    /// By way of "Connect" that scene comes first and then calls JumpNextScene.
    static void JumpScene(const std::string& sceneName, bool bAsync, bool bDeleteAllLevels, bool isViaConnectScene);
    static void JumpNextScene();
    static void AddScene(const std::string& sceneName, bool bAsync);
    static void UnloadScene(const std::string& sceneName);
    static std::vector<std::string> GetActiveSceneList();
    /// Where the latest request leads in the end, and where the player was before.
    const std::string& NextSceneName() const { return nextSceneName; }
    const std::string& LastSceneName() const { return lastSceneName; }
    static const std::string& CurrentSceneName();

    void OnSignal(const Signal&) override {}
    void OnInit(AppDelegator* app) override;
    void OnStart() override {}
    void OnDestroy() override;
    void OnUpdate() override;

private:
    using LevelPtr = std::shared_ptr<Level>;
    struct SceneData {
        std::uint32_t id;
        std::string name;
        std::shared_ptr<engine::SceneOperation> ao;
        bool isDone = false;
        bool hadMask = false;  // when the load began; without one there is no lock to release
    };
    struct Unload {
        std::uint32_t id;
        std::shared_ptr<engine::SceneOperation> ao;
    };

    static bool IsUsable() { return IsValid() && Instance()->isInitialized && !Instance()->isDisposeing; }
    Level* FindAny(std::uint32_t id) const;
    void Add(LevelPtr level, const std::string& levelName, Level* parent);
    void DeleteRecursive(Level* level);
    void DeleteRoots();
    void LoadScene(const std::string& sceneName, bool isAdd, bool deleteAll, bool viaConnect);
    void StartUnload(const std::string& sceneName);
    bool UpdateScenes();

    bool isInitialized = false, isDisposeing = false;
    std::vector<LevelPtr> actLevelTbl, addLevelList, remLevelList, stepping;
    std::vector<SceneData> actSceneList;
    std::vector<Unload> unloads;
    std::string nextSceneName, latestSceneName, lastSceneName;
};

}  // namespace Quon::Sys
