#pragma once

#include "framework/CustomBehaviour.h"

class BattleSceneManager;
class DemoCamera;
namespace engine {
struct ClipEvent;
}
namespace Ostravins {
class GameSoundPlayer;
}

/// Does what the clip tells with which a boss enters the scene.
class EnemyStagingEventPlayer : public Tavro::CustomBehaviour {
public:
    void Init(BattleSceneManager& hub, Ostravins::GameSoundPlayer* sounds, DemoCamera* camera);
    void OnPlaySE(std::int32_t reqId);
    /// "duration,strength"
    void OnShakeCamera(std::string_view paramStr);
    void OnStartName();
    void OnFinishName();
    void OnClipEvent(const engine::ClipEvent& event);
    void OnDestroy();

private:
    engine::Ref<Ostravins::GameSoundPlayer> soundPlayer;
    engine::Ref<DemoCamera> demoCamera;
    engine::Ref<BattleSceneManager> bsm;
};
