// The surroundings of the town's places: for each a scene, and another with what is set up in it.

#include "engine/Animation.h"
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"
#include "home/clan/HomeClanBackground.h"
#include "home/hall/HomeTopBackground.h"
#include "home/myroom/HomeMyRoomBackground.h"
#include "home/shop/HomeShopBackground.h"
#include "home/shop/draw/HomeGachaBackground.h"
#include "home/temple/job/HomeTempleBackground.h"

namespace {

/// Walls and things; nobody asks for any of them.
class TownSurroundings : public Tavro::CustomBehaviour {};

/// Water and clouds that hurry while the arrow flies.
class GachaSurroundings : public Tavro::CustomBehaviour {
    PART(engine::Animator, Env_inf_5010400_model);
    PART(engine::Animator, cloud);
};

template <class Background>
class TownSetting : public Tavro::CustomBehaviour {
    PART(Background, rootObj);
};

}  // namespace

#define TOWN_PLACE(id, Background)                \
    REGISTER_SCENE("Env_inf_" id, TownSurroundings) \
    REGISTER_SCENE("Env_inf_" id "_Setting", TownSetting<Background>)

TOWN_PLACE("5010100", HomeTopBackground)
TOWN_PLACE("5010200", HomeBlacksmithBackground)
TOWN_PLACE("5010300", HomeTempleBackground)
TOWN_PLACE("5010500", HomeClanBackground)
TOWN_PLACE("5010600", HomeMyRoomBackground)
REGISTER_SCENE("Env_inf_5010400", GachaSurroundings)
REGISTER_SCENE("Env_inf_5010400_Setting", TownSetting<HomeGachaBackground>)
TOWN_PLACE("5010700", HomeShopBackground)
