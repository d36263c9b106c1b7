#include "framework/LevelManager.h"

#include <algorithm>

#include "engine/Strings.h"
#include "framework/AppManager.h"
#include "framework/CRC32.h"
#include "framework/Signal.h"
#include "ui/InputMask.h"

namespace Quon::Sys {

namespace {

void ReleaseInput() {
    if (InputMask* mask = InputMask::Existing()) mask->UnlockInput();
}

template <class List>
auto Find(List& list, const Level* level) {
    return std::ranges::find_if(list, [level](const auto& entry) { return entry.get() == level; });
}

void Describe(const Level* level, int depth, std::string& text) {
    text.append(static_cast<std::size_t>(depth) * 4, ' ').append(" -- ").append(level->Name()).append("\n");
    for (const Level* child : level->Children())
        if (child) Describe(child, depth + 1, text);
}

}  // namespace

std::uint32_t LevelManager::MakeID(std::string_view str) {
    return Tavro::CRC32::Compute(engine::ToLower(str), Tavro::CRC32::Crc32Mask);
}

// --- levels

Level* LevelManager::FindAny(std::uint32_t id) const {
    // One that waits for its first step counts, too: a second one of its name would push it out.
    for (const auto* list : {&actLevelTbl, &addLevelList})
        for (const LevelPtr& level : *list)
            if (level->id == id) return level.get();
    return nullptr;
}

void LevelManager::Add(LevelPtr level, const std::string& levelName, Level* parent) {
    level->id = MakeID(levelName);
    level->name = levelName;
    addLevelList.push_back(level);
    if (parent) parent->AddChild(level.get());
    level->OnSignal(Level::Enter);
}

Level* LevelManager::FindLevel(std::string_view levelName) {
    if (!IsUsable()) return nullptr;
    const auto& levels = Instance()->actLevelTbl;
    const auto found = std::ranges::find(levels, MakeID(levelName), [](const LevelPtr& level) { return level->ID(); });
    return found == levels.end() ? nullptr : found->get();
}

void LevelManager::DeleteLevel(Level* level) {
    if (!IsUsable() || !level) return;
    LevelManager& self = *Instance();
    // One that waits for its first step goes only when it was destroyed itself: it would come to life all the same.
    const bool isActive = Find(self.actLevelTbl, level) != self.actLevelTbl.end();
    if (!isActive && !(level->IsDestroyed() && Find(self.addLevelList, level) != self.addLevelList.end())) return;
    if (Level* parent = level->Parent()) parent->RemoveChild(level);
    self.DeleteRecursive(level);
}

void LevelManager::DeleteLevel(std::string_view levelName) { DeleteLevel(FindLevel(levelName)); }

void LevelManager::DeleteAllLevels() {
    if (IsUsable()) Instance()->DeleteRoots();
}

void LevelManager::DeleteRoots() {
    const auto levels = actLevelTbl;
    for (const LevelPtr& level : levels)
        if (!level->Parent()) DeleteRecursive(level.get());
}

void LevelManager::DeleteRecursive(Level* level) {
    level->SetDestroyed(true);
    for (Level* child : level->Children())
        if (child) DeleteRecursive(child);
    for (auto* list : {&actLevelTbl, &addLevelList}) {
        const auto entry = Find(*list, level);
        if (entry == list->end()) continue;
        remLevelList.push_back(std::move(*entry));  // it may be the caller
        list->erase(entry);
        level->OnSignal(Level::Kill);
        return;
    }
}

std::string LevelManager::GetLevelHierarchy() {
    std::string text;
    for (const LevelPtr& level : Instance()->actLevelTbl)
        if (!level->Parent()) Describe(level.get(), 0, text);
    return text;
}

// --- scenes

const std::string& LevelManager::CurrentSceneName() { return engine::World::Get().ActiveScene().Name(); }

void LevelManager::LoadScene(const std::string& sceneName, bool isAdd, bool deleteAll, bool viaConnect) {
    nextSceneName = sceneName;
    if (!isInitialized || isDisposeing) return;
    const std::string target = viaConnect ? ConnectSceneName : sceneName;
    const std::uint32_t id = MakeID(target);
    if (std::ranges::find(actSceneList, id, &SceneData::id) != actSceneList.end()) return;

    ReleaseInput();
    if (isAdd) {
        StartUnload(CurrentSceneName());
        AppManager::Broadcast(SigSceneAdd(target));
    } else {
        actSceneList.clear();
        unloads.clear();
        AppManager::Broadcast(SigSceneJump(target));
    }
    if (deleteAll) DeleteAllLevels();
    InputMask* mask = InputMask::Existing();
    actSceneList.push_back({id, target, engine::World::Get().LoadScene(target, isAdd), false, mask != nullptr});
    if (mask && target != "GameBattle") mask->LockInput(InputMask::LockType::NowLoadingImage);
}

void LevelManager::JumpScene(const std::string& sceneName, bool, bool bDeleteAllLevels, bool isViaConnectScene) {
    LevelManager& self = *Instance();
    const bool via = isViaConnectScene && CurrentSceneName() != ConnectSceneName;
    const std::string name = sceneName;  // it may be one of the names below
    self.LoadScene(name, false, bDeleteAllLevels, via);
    self.lastSceneName = std::exchange(self.latestSceneName, name);
}

void LevelManager::JumpNextScene() {
    Instance()->LoadScene(std::string(Instance()->nextSceneName), false, true, false);
}

void LevelManager::AddScene(const std::string& sceneName, bool) {
    Instance()->LoadScene(sceneName, true, false, false);
}

void LevelManager::UnloadScene(const std::string& sceneName) {
    if (!IsUsable()) return;
    LevelManager& self = *Instance();
    const bool isKnown =
        std::ranges::find(self.actSceneList, MakeID(sceneName), &SceneData::id) != self.actSceneList.end();
    if (isKnown && self.actSceneList.size() > 1) self.StartUnload(sceneName);
}

void LevelManager::StartUnload(const std::string& sceneName) {
    unloads.push_back({MakeID(sceneName), engine::World::Get().UnloadScene(sceneName)});
}

std::vector<std::string> LevelManager::GetActiveSceneList() {
    std::vector<std::string> names;
    for (const SceneData& scene : Instance()->actSceneList) names.push_back(scene.name);
    return names;
}

// --- module

void LevelManager::OnInit(AppDelegator*) {
    const std::string& active = CurrentSceneName();
    actSceneList.push_back({MakeID(active), active, nullptr, true});
    latestSceneName = active;
    isInitialized = true;
}

void LevelManager::OnDestroy() {
    isDisposeing = true;
    DeleteRoots();
    actLevelTbl.clear();
    addLevelList.clear();
    remLevelList.clear();
    actSceneList.clear();
    unloads.clear();
    isInitialized = false;
}

bool LevelManager::UpdateScenes() {
    // Its record would refuse a later jump to a scene that is gone.
    std::erase_if(unloads, [this](const Unload& unload) {
        if (!unload.ao->IsDone()) return false;
        std::erase_if(actSceneList, [&](const SceneData& scene) { return scene.id == unload.id; });
        return true;
    });
    bool isPending = false;
    for (SceneData& scene : actSceneList) {
        if (!scene.ao) continue;
        scene.isDone = scene.ao->IsDone();
        if (scene.isDone) {
            scene.ao = nullptr;
            if (scene.hadMask) ReleaseInput();
        } else {
            isPending = true;
        }
    }
    return isPending;
}

void LevelManager::OnUpdate() {
    if (UpdateScenes()) return;
    remLevelList.clear();
    actLevelTbl.insert(actLevelTbl.end(), addLevelList.begin(), addLevelList.end());
    addLevelList.clear();
    // A level may add and delete others, itself included, and jump to another scene.
    stepping = actLevelTbl;
    for (const LevelPtr& level : stepping)
        if (!level->IsDestroyed()) engine::Guard("level", [&] { level->OnUpdate(); });
    stepping.clear();
}

}  // namespace Quon::Sys
