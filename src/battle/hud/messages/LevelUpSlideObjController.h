#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/Clock.h"

class LevelUpSlideObject;
namespace engine {
class SceneObject;
}

/// The gains of a level-up, one after another: four rows show at a time, and the topmost makes room.
class LevelUpSlideObjController : public engine::Referable {
public:
    void Init(engine::SceneObject* parent, engine::Action endCallback);
    void Reset();
    void RegisterParam(const std::string& name, std::int32_t value);
    void UpdateLogic();

private:
    struct ParamData {
        std::string Name;
        std::int32_t Value;
        std::uint32_t Index;
    };
    void Step();
    void MoveUpActiveObjects();
    void OnRowEnd(LevelUpSlideObject* row);

    std::vector<engine::Ref<LevelUpSlideObject>> objectStack, activeObjects;
    std::deque<ParamData> messageQueue;
    engine::Time lastStep;
    std::uint32_t dataIndex = 0;
    bool isActive = false;
    engine::Action endCallback;
};
