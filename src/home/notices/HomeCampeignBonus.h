#pragma once

#include <memory>

#include "framework/CustomBehaviour.h"

class SceneHome;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Container {
struct CampaignLoginBonus;
}

/// A campaign's gift of the day.
class HomeCampeignBonus : public Tavro::CustomBehaviour {
public:
    using Prefab = std::shared_ptr<engine::Template>;

    void SetResolutionScale(float scale);
    void Init(SceneHome* home, const Prefab& itemSetPrefab, const Prefab& shinePrefab, const Prefab& glitterPrefab);
    /// Opens it after that time. The callback runs when it has closed.
    void SetUp(const Ostravins::WebApi::Container::CampaignLoginBonus& data, float delay, engine::Action callback);
    void Close(engine::Action callback);
};
