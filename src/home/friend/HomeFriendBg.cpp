/*
 * Provides a background that just switches its object on and ignores the scene.
 */
#include "home/friend/HomeFriendBg.h"

REGISTER_COMPONENT(HomeFriendBg)

void HomeFriendBg::Init(SceneHome*) { Object()->SetActive(true); }
