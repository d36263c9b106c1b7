#include "engine/Unbuilt.h"
#include "home/town/SceneHome.h"

void SceneHome::ToFirend() { engine::Unbuilt(); }
void SceneHome::ToFriendSearch() { engine::Unbuilt(); }
void SceneHome::ToFriendList(Ostravins::FriendDispType) { engine::Unbuilt(); }
void SceneHome::ToFriendCall() { engine::Unbuilt(); }
