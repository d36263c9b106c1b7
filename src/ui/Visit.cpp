#include "ui/Visit.h"

#include "ui/OpenWindow.h"
#include "ui/UIControllerBase.h"

void Visited::BeginVisit() {
    if (!visit || !visit->GetLife().IsAlive()) visit = std::make_unique<Span>();
}
void Visited::EndVisit() {
    if (visit) visit->Expire();
    OpenWindow::CloseBelow(*Object());
}

engine::Life StayOf(const engine::Component* part) {
    for (const engine::SceneObject* at = part->Object(); at; at = at->Parent())  // a panel belongs to its screen
        if (const auto* visited = at->Get<Visited>(); visited && visited->Stay()) return visited->Stay()->GetLife();
    return {};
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
