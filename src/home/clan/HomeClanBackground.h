#pragma once

#include "home/hall/HomeBaseBackground.h"

namespace engine {
class Template;
}

/// The clan's hall, with a sister and a clerk.
class HomeClanBackground : public HomeBaseBackground {
public:
    enum class NpcIndex : int { Sister, ShopClerk, Max };
    enum class ClanCameraApproachIndex : int { Sister, ShopClerk, Deck };

    /// Called again, everybody returns to what he did.
    void CreateNpc(const engine::Template& sister, const engine::Template& clerk);
    void ZoomSister(engine::Action prevAction, engine::Action afterAction);
    void SisterAction(int state);

private:
    PARTS(HomeActorPoint, npcActorPoints);
};
