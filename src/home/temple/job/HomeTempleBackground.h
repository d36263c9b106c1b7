#pragma once

#include <map>
#include <memory>

#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeBaseBackground.h"

class PlayerAnimationController;
class TownNpc;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Container {
struct Job;
}

/// The hall of the temple, where the priest makes the player take another job.
class HomeTempleBackground : public HomeBaseBackground {
public:
    using Job = Ostravins::WebApi::Container::Job;

    void Init(SceneHome* home) override;
    void SetPriestPrefab(std::shared_ptr<engine::Template> value) { priestPrefab = std::move(value); }
    /// Called again, he only comes back to rest.
    void CreateNpc();
    void ZoomPriest();
    void PriestAction(int state);
    void SetPriestActive(bool isActive);
    /// At his rod.
    std::uint32_t SetPriestEffect(std::uint32_t effect);

    // --- the change of a job: the player as he was and as he will be
    void InitJobChange(SceneHome* home, const Job& beforeJob, const Job& afterJob);
    bool IsDoneJobChange() const;
    void ChangeJobAvatar(bool isAfter);
    engine::Vec3 GetPlayerPos(bool isAfter) const;
    /// None for a model that couldn't be built.
    PlayerAnimationController* GetAnimController(std::uint32_t jobId) const;
    /// He is glad of the job.
    void SetPlayerAction(std::uint32_t jobId);
    void DeletePlayerObject();
    void PriestSetFirstPosition();

    void OnDestroy();

private:
    struct PlayerJobData {
        bool isDone = false;
        engine::Ref<PlayerAnimationController> animCtrl;
    };
    void InitPlayerModel(std::uint32_t jobId, HomeActorPoint* actorPoint, const PlayerAvatarData& avatarData);
    void PutPriest(engine::SceneObject* place);

    PART(HomeActorPoint, priestPos);
    PART(HomeActorPoint, beforePlayer);
    PART(HomeActorPoint, afterPlayer);
    PART(engine::SceneObject, priestEffectStart);

    engine::Ref<AvatarFactory> avatarFactory;
    std::shared_ptr<engine::Template> priestPrefab;
    engine::Ref<TownNpc> priestController;
    std::uint32_t beforeJobId = 0;
    int jobChanges = 0;  // whatever was made for another one is not to be seen
    std::map<std::uint32_t, PlayerJobData> jobDatas;
};
