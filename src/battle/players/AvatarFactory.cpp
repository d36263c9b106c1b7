#include "battle/players/AvatarFactory.h"

#include "battle/players/PlayerAvatarData.h"
#include "engine/Unbuilt.h"

AvatarFactory* AvatarFactory::CreateInstance(engine::SceneObject*) {
    engine::Unbuilt();
    return nullptr;
}
PlayerAvatarData AvatarFactory::CreateAvatarData(const Ostravins::WebApi::Container::UserData&, const TableContainer&) {
    engine::Unbuilt();
    return {};
}
void AvatarFactory::CreatePlayer(const Quon::BinarySheet::GroupAccessorManager*, const PlayerAvatarData&, bool, bool,
                                 bool, Callback) {
    engine::Unbuilt();
}
void AvatarFactory::CreateWeaponEffectModel(const engine::Template&, engine::SceneObject*) { engine::Unbuilt(); }
engine::SceneObject* AvatarFactory::CreateModel(const engine::Template&, engine::SceneObject*) {
    engine::Unbuilt();
    return nullptr;
}
