#include "battle/hud/messages/LevelUpSlideObjController.h"

#include <algorithm>

#include "battle/hud/messages/LevelUpSlideObject.h"
#include "battle/scene/OstravinsBattleUtil.h"

namespace {

constexpr int ObjectMax = 5;
constexpr std::uint32_t ViewItemNum = 3;
constexpr double Interval = 0.4;

}  // namespace

void LevelUpSlideObjController::Init(engine::SceneObject* parent, engine::Action onEnd) {
    endCallback = std::move(onEnd);
    for (int i = 0; i < ObjectMax; ++i) {
        auto* row =
            OstravinsBattleUtil::InstantiateObj<LevelUpSlideObject>("UI/Battle/LevelUpSlideObject", parent, false);
        if (!row) return;
        row->Object()->SetName("LevelUpParam" + std::to_string(i));
        objectStack.push_back(row);
    }
}

void LevelUpSlideObjController::Reset() {
    dataIndex = 0;
    isActive = true;
    lastStep = engine::Clock::Get().Now();
    messageQueue.clear();
    for (const auto& row : activeObjects) {
        row->Hide();
        objectStack.push_back(row);
    }
    activeObjects.clear();
}

void LevelUpSlideObjController::RegisterParam(const std::string& name, std::int32_t value) {
    messageQueue.push_back({name, value, dataIndex++});
}

void LevelUpSlideObjController::UpdateLogic() {
    if (!isActive) return;
    if (!objectStack.empty() && (engine::Clock::Get().Now() - lastStep).InSeconds() > Interval) Step();
}

void LevelUpSlideObjController::Step() {
    lastStep = engine::Clock::Get().Now();
    if (messageQueue.empty()) return MoveUpActiveObjects();
    const ParamData data = std::move(messageQueue.front());
    messageQueue.pop_front();
    const engine::Ref<LevelUpSlideObject> row = objectStack.back();
    objectStack.pop_back();
    row->Init(
        data.Name, data.Value, std::min(data.Index, ViewItemNum), engine::Bind(this, [this, row] { OnRowEnd(row); }));
    if (data.Index > ViewItemNum) MoveUpActiveObjects();
    activeObjects.push_back(row);
}

void LevelUpSlideObjController::MoveUpActiveObjects() {
    for (const auto& row : activeObjects) row->MoveUp();
}

void LevelUpSlideObjController::OnRowEnd(LevelUpSlideObject* row) {
    objectStack.push_back(row);
    std::erase_if(activeObjects, [&](const auto& active) { return active.Get() == row; });
    if (!activeObjects.empty()) return;
    isActive = false;
    endCallback();
}
