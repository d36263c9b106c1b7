#include "ui/Visit.h"

#include "ui/HomeBaseUI.h"
#include "ui/UIControllerBase.h"

engine::Referable* VisitOf(engine::Component* part) {
    const auto* screen = part->Object()->GetInParents<HomeBaseUI>();
    engine::Referable* visit = screen ? screen->Visit() : nullptr;
    return visit ? visit : part;
}

engine::Referable* VisitOf(UIControllerBase* screen) {
    engine::Referable* visit = screen->Visit();
    return visit && visit->GetLife().IsAlive() ? visit : screen;  // it also saves when the player has left
}
