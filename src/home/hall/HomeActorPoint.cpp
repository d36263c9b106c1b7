/*
 * One model at a time is put on a place in a background, either ready made or built by the avatar
 * factory with a callback. A running number, raised by each order and each removal, tells a model
 * that is still wanted from one that comes too late.
 */
#include "home/hall/HomeActorPoint.h"

#include "app/AssetBundleManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/AvatarUtil.h"
#include "engine/Assets.h"

REGISTER_COMPONENT(HomeActorPoint)

void HomeActorPoint::InstantiateActor(const engine::Template& prefab) { SetActor(prefab.Make()); }

// The parent is set first, so that the zeros and ones below count from this point. A former actor
// is not destroyed here; DeleteActor does that.
void HomeActorPoint::SetActor(engine::SceneObject* object) {
    actorObject = object;
    object->SetParent(Object(), false);
    object->SetLocalPosition({0, 0, 0});
    object->SetLocalEuler({0, 0, 0});
    object->SetLocalScale({1, 1, 1});
}

void HomeActorPoint::CreateAvatar(AvatarFactory* factory, const PlayerAvatarData& avatarData, bool isUseHomeMotion,
                                  bool isIgnoreProbe, Created callback) {
    SetIsCreate(true);
    // The callback keeps the number of its own order. If order 1 is followed by DeleteActor,
    // builds is 2, so the model of order 1 is destroyed on arrival and its callback is not run.
    const int build = ++builds;
    AvatarUtil::SetAvatarDetail(AssetBundles::VariantNames::hd);
    factory->CreatePlayer(
        nullptr, avatarData, false, isUseHomeMotion, isIgnoreProbe,
        engine::Bind(this, [this, build, callback](engine::SceneObject* model, const AvatarPartsContainer& parts) {
            // Who left or changed his clothes while it was made is not to be seen like that.
            if (build != builds) return engine::Destroy(model);
            SetActor(model);
            callback(model, &parts);
        }));
}

void HomeActorPoint::DeleteActor() {
    // Raised even when no actor stands here yet, since one may still be in the making.
    ++builds;
    SetIsCreate(false);
    if (actorObject) engine::DestroyNow(actorObject);
}
