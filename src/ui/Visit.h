#pragma once
// A screen's object is used again, a player's visit to it isn't; so it is with the profile. What runs late on behalf of
// a visit, such as what follows an answer, the end of a fade or a lock, is bound to it and ends with it:
//
//   fader->FadeOut(fadeTime, engine::Bind(VisitOf(this), [this] { Leave(); }));

#include <memory>

#include "framework/CustomBehaviour.h"

class UIControllerBase;

/// Base of what is visited again and again.
class Visited : public Tavro::CustomBehaviour {
public:
    /// Goes on with one that isn't over.
    void BeginVisit();
    /// Closes what lies open there as well.
    void EndVisit();
    /// The last one, though it may be over; none before the first.
    engine::Referable* Visit() const { return visit.get(); }
    /// What lasts until the player has left for good, over all visits on whose way he only looked at something else.
    virtual engine::Referable* Stay() const { return Visit(); }

private:
    struct Span : engine::Referable {
        using Referable::Expire;
    };
    std::unique_ptr<Span> visit;
};

/// The player's present stay at what the part belongs to: what he has done there is remembered until it is another one.
/// None for what belongs to nothing.
engine::Life StayOf(const engine::Component* part);
/// The present visit to what the part belongs to. What belongs to none stands for itself.
engine::Referable* VisitOf(engine::Component* part);
engine::Referable* VisitOf(UIControllerBase* screen);
inline engine::Referable* VisitOf(engine::Referable* other) { return other; }
