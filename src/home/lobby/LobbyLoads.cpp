#include "home/lobby/LobbyLoads.h"

#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "home/lobby/HomeLobbyBase.h"
#include "ui/UIControllerBase.h"
#include "webapi/Home.h"

namespace {
constexpr const char *bundle = "bar", *foodName = "Chr_obj_0120", *drinkName = "Chr_obj_0110";
}

void LobbyLoads::Start(AssetLoadManager& assets) {
    for (const char* name : {foodName, drinkName})
        assets.LoadAsyncFromAssetBundle(bundle, name, engine::IsA<engine::Template>);
    CallCheckMedal();
}

void LobbyLoads::CallCheckMedal() {
    using namespace Ostravins::WebApi::Home;
    medalCall.SendAndStore<HomeCheckMedalResponse>(this, CheckMedal, [](const HomeCheckMedalResponse*) {});
}

void LobbyLoads::HandOver(AssetLoadManager& assets, HomeLobbyBase& lobby) {
    lobby.SetFoodPefab(assets.GetResource(bundle, foodName));
    lobby.SetDrinkPrefab(assets.GetResource(bundle, drinkName));
}

void LobbyLoads::GiveBack(AssetLoadManager& assets) {
    for (const char* name : {foodName, drinkName}) assets.UnloadAssetBundle(bundle, name);
}
