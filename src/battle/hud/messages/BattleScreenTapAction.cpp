#include "battle/hud/messages/BattleScreenTapAction.h"

#include <algorithm>

#include "engine/Input.h"

REGISTER_COMPONENT(BattleScreenTapAction)

engine::Vec2 BattleScreenTapAction::Place() const {
    const auto& touches = engine::Input::Touches();
    const auto touch = std::ranges::find(touches, finger, &engine::Touch::id);
    return touch == touches.end() ? engine::Input::MousePosition() : touch->position;
}
