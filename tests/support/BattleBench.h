#pragma once

#include <string>
#include <vector>

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorManagerBase.h"
#include "battle/scene/BattleSceneManager.h"
#include "tests/support/DrawnTest.h"

/// Writes down how it is stepped.
struct TestActor : ActorBase {
    std::vector<std::string> steps;
    bool isNoting = true;
    void Note(const char* step) {
        if (isNoting) steps.emplace_back(step);
    }
    void PreUpdateLogic() override { Note("pre"); }
    void UpdateLogic(RoomFrame frame) override {
        Note("logic");
        ActorBase::UpdateLogic(frame);
    }
    void LateUpdateLogic() override { Note("late"); }
};

class TestManager : public ActorManagerBase<TestActor> {
public:
    LifeCycleList<TestActor>& List() { return *actorList; }
    Tavro::SceneObjectPool<TestActor>& Pool() { return *pool; }
    engine::SceneObject* Parent() { return parent; }
};

/// A small battle: its hub with the constants, flat ground as on a map, and whoever a test puts there.
class BattleBench : public DrawnTest {
protected:
    static constexpr int GroundLayer = 0;
    BattleBench() { engine::Physics::SetGround(0, GroundLayer); }
    ~BattleBench() override { engine::Physics::RemoveGround(); }

    template <class T = TestActor>
    T* Make(std::uint32_t id, Ostravins::ActorType type = Ostravins::ActorType::Player) {
        T* actor = engine::SceneObject::Make("actor" + std::to_string(id))->Add<T>();
        actor->Init(type, bsm);
        actor->SetActorId(id);
        actor->SetIsActive(true);
        return actor;
    }
    BattleSceneManager bsm;
};
