/*
 * The player's own model is shown, turned and replaced on one spot of a background.
 * InitPlayerAvatar has to come first: it picks the spot, makes the factory, hides the spot and
 * lays a touch area over the screen. SetPlayerAvatar then orders a model, and its callback stores
 * the weapon types and the animation controller before the spot is shown. Two small helpers at the
 * end pass a state to a person of the town.
 */
#include "home/hall/HomeBaseBackground.h"

#include "battle/players/AvatarFactory.h"
#include "battle/players/AvatarPartsContainer.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/World.h"
#include "gameplay_common/DemoCamera.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeCamera.h"
#include "home/hall/TownNpc.h"
#include "home/myroom/HomeMyRoomPlayerCollider.h"
#include "home/town/SceneHome.h"

REGISTER_COMPONENT(HomeBaseBackground)

void HomeBaseBackground::SetPlayer(HomeActorPoint* value) { player = value; }

// --- the player's own model

void HomeBaseBackground::InitPlayerAvatar(HomeActorPoint* spot) {
    // The first spot stays: once a player is set, later calls change nothing.
    if (player || !spot) return;
    player = spot;
    avatarFactory = AvatarFactory::CreateInstance(Object());
    SetPlayerAvatarActive(false);
    SetPlayerAvatarDrag();
}

void HomeBaseBackground::SetPlayerAvatarDrag() {
    // Only flat things are touched: it lies where the model shows, below all screens.
    constexpr engine::Vec2 size{280, 620};
    const auto* home = engine::World::Get().Find<SceneHome>();
    // Without the player's spot or the home scene there is nothing to lay the area over or under,
    // and an area that exists is kept, so this can be called again.
    if (!player || playerCollider || !home) return;
    playerCollider = engine::Build<HomeMyRoomPlayerCollider>(home->MainUiRoot(), engine::Form::Full);
    playerCollider->Object()->SetSizeDelta(size);
    playerCollider->Object()->SetAsFirstSibling();
    playerCollider->rotateAction = engine::Bind(this, [this](float angle) {
        // The actor is looked up at every drag, because a change of clothes replaces the model
        // while the touch area stays.
        engine::SceneObject* actor = player ? player->ActorObject() : nullptr;
        // The angle is added to the present turn: a model at 30 that gets -10 stands at 20.
        if (actor) actor->SetLocalEuler(actor->LocalEuler() + engine::Vec3{0, angle, 0});
    });
}

void HomeBaseBackground::SetPlayerAvatarActive(bool isActive) {
    if (!player) return;
    player->Object()->SetActive(isActive);
    // Before the first model has come there is no controller, so the spot can be hidden or shown
    // without one.
    if (isActive && playerAnimationController) playerAnimationController->HIdle();
}

void HomeBaseBackground::SetPlayerAvatar(const PlayerAvatarData& data, engine::Action onFinishedCallback) {
    // With no spot to fill the callback still runs, at once, so a caller waiting for it goes on.
    if (!player) return onFinishedCallback();
    // Removes the old model and also makes an order still under way void. Of two quick calls only
    // the second brings a model and runs its callback.
    player->DeleteActor();
    avatarData = data;
    player->CreateAvatar(avatarFactory, data, false, true,
                         engine::Bind(this, [this, done = std::move(onFinishedCallback)](
                                                engine::SceneObject* model, const AvatarPartsContainer* parts) {
                             // Without a model or parts, the weapon types and the controller stay
                             // as they were.
                             if (model && parts) {
                                 leftWeaponType = parts->LeftWeaponType;
                                 rightWeaponType = parts->RightWeaponType;
                                 playerAnimationController = model->Add<PlayerAnimationController>();
                                 playerAnimationController->Setup();
                                 playerAnimationController->SetBody(parts->Body, parts->MotionType);
                             }
                             done();
                             // Comes after the callback, so what that does to the model is done
                             // before the player is seen. It also means that a callback which
                             // hides the spot is overruled.
                             SetPlayerAvatarActive(true);
                         }));
}

void HomeBaseBackground::SetPlayerAvaterClickCallback(engine::Action action) {
    // The touch area must exist by now; an action given earlier is dropped, not kept for later.
    if (playerCollider) playerCollider->ClickCallback = std::move(action);
}

void HomeBaseBackground::OnDestroy() {
    // The area hangs under the main UI root and not under this background, so it would stay
    // behind.
    if (playerCollider) engine::Destroy(playerCollider->Object());
}

void HomeBaseBackground::TownNpcZoomAction(HomeActorPoint* spot, int state) {
    engine::SceneObject* actor = spot->ActorObject();
    // An empty spot, or an actor without a TownNpc, is passed over.
    if (TownNpc* npc = actor ? actor->Get<TownNpc>() : nullptr) npc->PlayAction(state);
}
void HomeBaseBackground::TownNpcZoomOutIdle(HomeActorPoint* spot) { TownNpcZoomAction(spot, 0); }
