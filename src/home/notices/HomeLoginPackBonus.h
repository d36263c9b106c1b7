#pragma once

#include <memory>

#include "framework/CustomBehaviour.h"

class SceneHome;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Container {
struct LoginPackageBonus;
}

/// A pack that was bought once and gives something each day.
class HomeLoginPackBonus : public Tavro::CustomBehaviour {
public:
    using Prefab = std::shared_ptr<engine::Template>;

    void SetResolutionScale(float scale);
    void Init(SceneHome* home, const Prefab& packPrefab, const Prefab& itemSetPrefab);
    /// To be looked at, or with today's reward, which was just taken. The callback runs when it has closed.
    void SetUp(const Ostravins::WebApi::Container::LoginPackageBonus& data, engine::Action onClosedCallback,
               bool isView);
    void UpdateLogic();
};
