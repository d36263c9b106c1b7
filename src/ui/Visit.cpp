#include "ui/Visit.h"

#include "ui/UIControllerBase.h"

void Visited::BeginVisit() {
    if (!visit || !visit->GetLife().IsAlive()) visit = std::make_unique<Stay>();
}
void Visited::EndVisit() {
    if (visit) visit->Expire();
}

engine::Referable* VisitOf(engine::Component* part) {
    const auto* visited = part->Object()->GetInParents<Visited>();
    engine::Referable* visit = visited ? visited->Visit() : nullptr;
    return visit ? visit : part;
}

engine::Referable* VisitOf(UIControllerBase* screen) {
    engine::Referable* visit = screen->Visit();
    return visit && visit->GetLife().IsAlive() ? visit : screen;  // it also saves when the player has left
}
