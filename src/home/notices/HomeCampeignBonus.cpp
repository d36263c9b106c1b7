#include "home/notices/HomeCampeignBonus.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("UI/Home/HomeCampeignBonus", HomeCampeignBonus)

void HomeCampeignBonus::SetResolutionScale(float) {}
void HomeCampeignBonus::Init(SceneHome*, const Prefab&, const Prefab&, const Prefab&) { Object()->SetActive(false); }
void HomeCampeignBonus::SetUp(const Ostravins::WebApi::Container::CampaignLoginBonus&, float, engine::Action callback) {
    engine::Unbuilt();
    callback();
}
void HomeCampeignBonus::Close(engine::Action callback) { callback(); }
