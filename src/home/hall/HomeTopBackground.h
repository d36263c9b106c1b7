#pragma once

#include <memory>
#include <vector>

#include "home/hall/HomeBaseBackground.h"

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

/// A way that walkers take through the hall.
class HomeExtraMovePath : public Tavro::CustomBehaviour {
public:
    PARTS(engine::SceneObject, points);
};

/// The guild hall behind its top screen, the lobbies and the quest screens.
class HomeTopBackground : public HomeBaseBackground {
public:
    void LoadObject();
    bool IsLoadComplete() const;
    void Init(SceneHome* home) override;
    void Finish(SceneHome* home) override;

    HomeActorPoint* QuestMaster() const { return questMaster; }
    /// The seats of a party in its lobby.
    const std::vector<engine::Ref<HomeActorPoint>>& RobbyPlayers() const { return players; }
    const std::vector<engine::Ref<HomeActorPoint>>& ExtraPoints() const { return extraPoints; }
    const std::vector<engine::Ref<HomeExtraMovePath>>& ExtraMovePaths() const { return extraMovePaths; }
    const std::vector<engine::Ref<engine::SceneObject>>& FoodPositions() const { return foodPositions; }
    void BlackBoardActive(bool isActive) { blackBoard->SetActive(isActive); }

    void ZoomQuestMaster(SceneHome* home, float duration, engine::Vec3 screenPosition, engine::Action prevAction,
                         engine::Action afterAction);
    void ZoomChef(SceneHome* home, float duration, engine::Vec3 screenPosition, engine::Action prevAction,
                  engine::Action afterAction);
    void ZoomPlayers(SceneHome* home, float duration, engine::Vec3 screenPosition, engine::Action prevAction,
                     engine::Action afterAction);

    // --- the look around the hall
    void StartCameraAnim(bool isRandomStart);
    void KillCameraAnim();
    bool IsStoppedCameraTween() const;
    /// The camera comes back to where it stands now.
    void UpdateStartCameraPosition();
    void WorldCamera();

    ~HomeTopBackground() override;

private:
    PART(HomeActorPoint, questMaster);
    PART(HomeActorPoint, chef);
    PART(HomeActorPoint, playersTable);
    PARTS(HomeActorPoint, players);
    PARTS(HomeActorPoint, extraPoints);
    PARTS(HomeExtraMovePath, extraMovePaths);
    PARTS(engine::SceneObject, foodPositions);
    PART(engine::SceneObject, blackBoard);
    PARTS(engine::SceneObject, cameraLookAtPoints);
    FIELD(float, cameraLookAtDuration, 5);

    using Load = std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>;
    void Greet(HomeActorPoint* spot, const Load& load);
    void UnloadObject();
    /// Who works there acts when the camera has come.
    void ZoomPerson(SceneHome* home, HomeActorPoint* spot, float duration, engine::Vec3 screenPosition,
                    engine::Action prevAction, engine::Action afterAction);

    Load questMasterOperation, chefOperation;
    engine::Ref<SceneHome> home;
    engine::TweenHandle tweener;
    std::size_t cameraLookAtTargetIndex = 0;
};
