#include "battle/hud/messages/BattleUIActionMsgManager.h"

#include <algorithm>

#include "battle/hud/messages/BattleUIActionMsgObject.h"
#include "battle/scene/OstravinsBattleUtil.h"

namespace {

constexpr float BlankHeight = 40;
constexpr double RowInterval = 0.5, BlankInterval = 1;

}  // namespace

void BattleUIActionMsgManager::Init(engine::SceneObject* parent) {
    for (int i = 0; i < ObjectMax; ++i) {
        auto* entry = OstravinsBattleUtil::InstantiateObj<BattleUIActionMsgObject>(
            "UI/Battle/BattleUIActionMsgObject", parent, false);
        if (!entry) return;
        entry->Object()->SetName("BattleUICommonMessageObj" + std::to_string(i));
        messageObjectWidth = entry->UnitSizeW();
        objectStack.push_back(entry);
    }
}

void BattleUIActionMsgManager::RegisterMessage(std::span<const std::string> messages, bool insertBlankAtTop) {
    if (insertBlankAtTop && (!messageQueue.empty() || !activeObjects.empty())) messageQueue.emplace_back();
    messageQueue.insert(messageQueue.end(), messages.begin(), messages.end());
}

void BattleUIActionMsgManager::UpdateLogic() {
    if (!objectStack.empty() && !messageQueue.empty() && engine::Clock::Get().Now() >= nextTime) TakeNext();
    const auto shown = activeObjects;  // one that ends leaves the list
    for (const auto& entry : shown) entry->UpdateLogic();
}

void BattleUIActionMsgManager::TakeNext() {
    const engine::Time now = engine::Clock::Get().Now();
    const std::string text = std::move(messageQueue.front());
    messageQueue.pop_front();
    if (text.empty()) {
        nextTime = now + engine::Time::Seconds(BlankInterval);
        return MoveUpActiveObjects(BlankHeight);
    }
    const engine::Ref<BattleUIActionMsgObject> entry = objectStack.back();
    objectStack.pop_back();
    const int rows = 1 + static_cast<int>(std::ranges::count(text, '\n'));
    const float height = entry->Init(
        text,
        engine::Bind(this,
                     [this, entry] {
                         std::erase(activeObjects, entry);
                         objectStack.push_back(entry);
                     }),
        rows);
    nextTime = now + engine::Time::Seconds(rows * RowInterval);
    MoveUpActiveObjects(height);
    activeObjects.push_back(entry);
}

void BattleUIActionMsgManager::MoveUpActiveObjects(float value) {
    for (const auto& entry : activeObjects) entry->MoveUp(value);
}

void BattleUIActionMsgManager::Hide() {
    // What a boss's fall has brought comes at the same moment.
    for (const auto& entry : activeObjects)
        if (!entry->IsComing()) entry->Hide();
}
