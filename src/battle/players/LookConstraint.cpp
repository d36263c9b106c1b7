#include "battle/players/LookConstraint.h"

REGISTER_COMPONENT(WatchesConstraint)
REGISTER_COMPONENT(LookConstraint)

void WatchesConstraint::OnMade() {
    initLocalRotation = Object()->LocalRotation();
    for (const auto& look : looks) look.Awake(*Object());
}

void WatchesConstraint::CopyController(const EquipmentController& ec) {
    if (const auto* other = dynamic_cast<const WatchesConstraint*>(&ec)) looks = other->looks;
}

void WatchesConstraint::InitController(engine::SceneObject* root) {
    initLocalRotation = Object()->LocalRotation();
    for (const auto& look : looks) look.InitLook(root, *Object());
}

void WatchesConstraint::UpdateController() {
    Object()->SetLocalRotation(initLocalRotation);
    engine::Quat turn = initLocalRotation;
    for (const auto& look : looks) turn = turn * look.UpdateLook(*Object());
    Object()->SetLocalRotation(turn);
}
