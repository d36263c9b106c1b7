#pragma once

#include <vector>

#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"

class AwakeAnimUI;
class BlacksmithTextAnimUI;
class ElementAnimUI;
class ParameterAnimUI;
class SceneHome;
class SkillAnimUI;
namespace Ostravins {
struct BaseParameter;
namespace Master {
struct EquipList;
}
}  // namespace Ostravins

/// Tells what a piece of equipment has gained, in lists that slide in row by row, each when the one before has gone.
/// The last one stays.
class BlacksmithGainsUI : public Tavro::CustomBehaviour {
public:
    using BaseParameter = Ostravins::BaseParameter;
    using EquipList = Ostravins::Master::EquipList;

    // --- the lists, in the order in which they are to come
    void Clear();
    /// Between elements and between skills.
    PROPERTY(float, RowGap, 10)
    void SetParameterText(const EquipList& row, const BaseParameter& before, const BaseParameter& after);
    void SetElemParamText(const EquipList& row, const BaseParameter& before, const BaseParameter& after);
    void SetSkillText(SceneHome* home, const EquipList& row, std::uint32_t level);
    void SetAwakeText(const EquipList& row, std::uint32_t syLV);

    /// On to the next list.
    void ShowInfo();
    void UpdateLogic();
    void Finish();

private:
    using Rows = std::vector<engine::Ref<BlacksmithTextAnimUI>>;
    using Signal = Quon::FiniteStateMachine::Signal;
    struct List {
        engine::Ref<engine::SceneObject> root;
        Rows rows;
    };
    template <class Row>
    static Row* Next(const std::vector<engine::Ref<Row>>& all, Rows& used);
    void Add(engine::SceneObject* root, Rows rows, float gap);
    void TextAnimLogic(Signal signal);

    PART(engine::SceneObject, paramTextRoot);
    PARTS(ParameterAnimUI, paramTextUIList, "paramTextRoot/");
    PART(engine::SceneObject, elemTextRoot);
    PARTS(ElementAnimUI, elemTextUIList, "elemTextRoot/");
    PART(engine::SceneObject, skillTextRoot);
    PARTS(SkillAnimUI, skillTextUIList, "skillTextRoot/");
    PART(engine::SceneObject, awakeTextRoot);
    PARTS(AwakeAnimUI, awakeTextUIList, "awakeTextRoot/");
    FIELD(float, outPosition, 860);

    std::vector<List> lists;
    std::size_t nextList = 0, textAnimCount = 0;
    Quon::FiniteStateMachine fsm;
    engine::TweenHandle pause;
};
