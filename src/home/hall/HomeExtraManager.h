#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"

class AvatarFactory;
class Extra;
class HomeTopBackground;
class SceneHome;
namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}
namespace engine {
class SceneObject;
class Template;
}
namespace Ostravins::WebApi::Container {
struct UserData;
}

/// The other players who sit, stand and walk in the guild hall.
class HomeExtraManager : public engine::Referable {
public:
    HomeExtraManager();
    ~HomeExtraManager() override;

    void Create();
    bool CheckFinishCreating();
    /// Places those that were made. Without a background there is no place for them.
    void Setup(SceneHome* home, HomeTopBackground* background);
    void UpdateLogic();
    void SuspendExtra();
    void ResumeExtra();
    /// Takes over what has become of the player's friendship with them elsewhere.
    void UpdateExtraList();
    void ExecuteDestroy();
    /// After the player has asked somebody to be his friend.
    void UpdateExtraUserFState(const Ostravins::WebApi::Container::UserData& userData);

private:
    /// Where the names hang.
    void SetupUiCamera(engine::SceneObject* parent);
    /// What somebody holds.
    std::shared_ptr<engine::Template> GetPrefab(const std::string& name) const;
    void GiveThings(Extra& extra);
    void OpenUserDetailWindow(SceneHome* home, const Ostravins::WebApi::Container::UserData& user);

    engine::Ref<AvatarFactory> avatarFactory;
    std::vector<std::unique_ptr<Extra>> extraList;
    std::map<std::string, std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>> abOperationDict;
    engine::Ref<HomeTopBackground> background;
    engine::Ref<engine::SceneObject> floatingRoot;
    std::vector<std::pair<float, Extra*>> floatingOrder;
    std::vector<engine::Rect> namePlaces;
};
