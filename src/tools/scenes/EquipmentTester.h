#pragma once

#include <vector>

#include "framework/CustomBehaviour.h"

class DebugStage;
class EquipmentController;
class FlutterBone;
class RotBone;
class ShakingBone;
namespace engine {
class PictureArea;
}

/// Runs the nodes that move by themselves below its object, as a character does after its animation.
class EquipmentTester : public Tavro::CustomBehaviour {
public:
    void OnMade() { BuildEquipmentControllerHierarchy(); }
    void BuildEquipmentControllerHierarchy();
    void OnLateFrame();

private:
    std::vector<engine::Ref<EquipmentController>> equipmentControllers;
};

/// A body that runs to and fro, with one of each kind of swaying node on it.
class SceneEquipmentTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnFrame();
    void OnPicture(engine::PictureArea& area);

private:
    PART(DebugStage, stage);
    PART(ShakingBone, shaking, "body/shaking");
    PART(RotBone, turning, "body/turning");
    PART(FlutterBone, fluttering, "body/fluttering");
    PART(EquipmentTester, tester, "body");
};
