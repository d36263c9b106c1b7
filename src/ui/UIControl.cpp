#include "ui/UIControl.h"

#include "engine/Fields.h"

REGISTER_COMPONENT(Quon::UI::UIButton)
REGISTER_COMPONENT(Quon::UI::UIPane)
REGISTER_COMPONENT(Quon::UI::UIJoystick)
