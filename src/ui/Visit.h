#pragma once
// A screen's object is used again, a player's visit to it isn't. What runs late on behalf of a visit, such as what
// follows an answer, the end of a fade or a lock, is bound to it and ends with it:
//
//   fader->FadeOut(fadeTime, engine::Bind(VisitOf(this), [this] { Leave(); }));

#include "engine/Ref.h"

class UIControllerBase;
namespace engine {
class Component;
}

/// The present visit to the screen that the part belongs to. What belongs to none stands for itself.
engine::Referable* VisitOf(engine::Component* part);
engine::Referable* VisitOf(UIControllerBase* screen);
inline engine::Referable* VisitOf(engine::Referable* other) { return other; }
