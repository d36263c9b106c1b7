#include "home/hall/HomeActorPoint.h"

#include "engine/Assets.h"
#include "engine/Unbuilt.h"

REGISTER_COMPONENT(HomeActorPoint)

void HomeActorPoint::InstantiateActor(const engine::Template& prefab) { SetActor(prefab.Make()); }

void HomeActorPoint::SetActor(engine::SceneObject* object) {
    actorObject = object;
    object->SetParent(Object(), false);
    object->SetLocalPosition({0, 0, 0});
    object->SetLocalEuler({0, 0, 0});
    object->SetLocalScale({1, 1, 1});
}

void HomeActorPoint::CreateAvatar(AvatarFactory*, const PlayerAvatarData&, bool, bool, Created callback) {
    engine::Unbuilt();
    callback(nullptr, nullptr);
}

void HomeActorPoint::DeleteActor() {
    SetIsCreate(false);
    if (actorObject) engine::DestroyNow(actorObject);
}
