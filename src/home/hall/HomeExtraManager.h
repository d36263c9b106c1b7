#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"

class AvatarFactory;
class HomeExtra;
class HomeTopBackground;
class SceneHome;
namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}
namespace engine {
class SceneObject;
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
    void ExecuteDestroy();
    /// After the player has asked somebody to be his friend.
    void UpdateExtraUserFState(const Ostravins::WebApi::Container::UserData& userData);

private:
    void GiveThings(HomeExtra& extra);
    void OpenProfile(SceneHome* home, const Ostravins::WebApi::Container::UserData& user);

    engine::Ref<AvatarFactory> avatarFactory;
    std::vector<std::unique_ptr<HomeExtra>> extraList;
    std::map<std::string, std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>> abOperationDict;
    engine::Ref<HomeTopBackground> background;
    engine::Ref<engine::SceneObject> floatingRoot;
    std::vector<std::pair<float, HomeExtra*>> floatingOrder;
    std::vector<engine::Rect> namePlaces;
};
