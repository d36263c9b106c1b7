#pragma once

#include <deque>
#include <span>
#include <string>
#include <vector>

#include "engine/Clock.h"
#include "engine/Ref.h"

class BattleUIActionMsgObject;
namespace engine {
class SceneObject;
}

/// The log of small things that happen to the player, at the side of the screen. Its owner steps it.
class BattleUIActionMsgManager : public engine::Referable {
public:
    static constexpr int ObjectMax = 16;

    void Init(engine::SceneObject* parent);
    /// A blank on top sets them off from what is there.
    void RegisterMessage(std::span<const std::string> messages, bool insertBlankAtTop);
    void UpdateLogic();
    void MoveUpActiveObjects(float value);
    /// For good: hidden entries don't come back.
    void Hide();
    void Clear() { activeObjects.clear(); }
    float MessageObjectWidth() const { return messageObjectWidth; }

private:
    void TakeNext();

    std::vector<engine::Ref<BattleUIActionMsgObject>> objectStack, activeObjects;
    std::deque<std::string> messageQueue;  // empty texts are blanks
    engine::Time nextTime;
    float messageObjectWidth = 0;
};
