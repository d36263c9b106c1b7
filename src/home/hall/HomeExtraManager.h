#pragma once

#include <cstdint>

#include "engine/Ref.h"

class HomeTopBackground;
class SceneHome;
namespace Ostravins::WebApi::Container {
struct UserData;
}

/// The other players who sit, stand and walk in the guild hall.
class HomeExtraManager : public engine::Referable {
public:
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
};
