#include "home/notices/HomeLoginPackBonus.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("UI/Home/HomeLoginPackBonus", HomeLoginPackBonus)

void HomeLoginPackBonus::SetResolutionScale(float) {}
void HomeLoginPackBonus::Init(SceneHome*, const Prefab&, const Prefab&) { Object()->SetActive(false); }
void HomeLoginPackBonus::SetUp(const Ostravins::WebApi::Container::LoginPackageBonus&, engine::Action onClosedCallback,
                               bool) {
    engine::Unbuilt();
    onClosedCallback();
}
void HomeLoginPackBonus::UpdateLogic() {}
