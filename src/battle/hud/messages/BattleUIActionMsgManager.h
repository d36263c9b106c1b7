#pragma once

#include <string>
#include <vector>

#include "engine/Ref.h"

namespace engine {
class SceneObject;
}

/// The log of small things that happen to the player, at the side of the screen. Its owner steps it.
class BattleUIActionMsgManager : public engine::Referable {
public:
    void Init(engine::SceneObject* parent);
    void RegisterMessage(const std::vector<std::string>& messages, bool insertBlankAtTop);
    void UpdateLogic();
    void MoveUpActiveObjects(float value);
    void Hide();
    void Clear();
    float MessageObjectWidth() const { return messageObjectWidth; }

private:
    float messageObjectWidth = 0;
};
