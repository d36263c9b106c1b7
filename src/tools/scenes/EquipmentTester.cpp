/*
 * Swings a body from side to side so that the nodes below it have something to react to.
 * SceneEquipmentTest moves the body in OnFrame, EquipmentTester updates the nodes in OnLateFrame,
 * and OnPicture draws the result as plain lines.
 */
#include "tools/scenes/EquipmentTester.h"

#include <cmath>

#include "app/AppDelegator.h"
#include "battle/players/FlutterBone.h"
#include "battle/players/RotBone.h"
#include "battle/players/ShakingBone.h"
#include "battle/scene/BattlePicture.h"
#include "engine/Clock.h"
#include "tools/scenes/DebugStage.h"

REGISTER_COMPONENT(EquipmentTester)
REGISTER_SCENE("EquipmentTest", SceneEquipmentTest)

using engine::Vec3;

namespace {
// One swing out to a side and back to the middle: at 0.75 s the sine is 1 and x is 3, at 1.5 s x
// is 0 again, and at 2.25 s it is -3.
constexpr double secondsOfAWay = 1.5;
constexpr float reach = 3, nodeLength = 1;
}  // namespace

void EquipmentTester::BuildEquipmentControllerHierarchy() {
    const auto found = Object()->AllInChildren<EquipmentController>(true);
    // Replaces the whole list. OnMade takes it once, so nodes that are added later aren't updated
    // until this runs again.
    equipmentControllers.assign(found.begin(), found.end());
}

void EquipmentTester::OnLateFrame() {
    for (const auto& controller : equipmentControllers)
        if (controller && controller->IsEnabled()) controller->UpdateController();
}

void SceneEquipmentTest::OnMade() { AppDelegator::Create(false); }

void SceneEquipmentTest::OnFrame() {
    const double way = engine::Clock::Get().Now().InSeconds() / secondsOfAWay;
    const Vec3 place = tester->Object()->Position();
    tester->Object()->SetPosition({static_cast<float>(std::sin(way * 3.14159)) * reach, place.y, place.z});
}

void SceneEquipmentTest::OnPicture(engine::PictureArea& area) {
    const Vec3 body = tester->Object()->Position();
    BattlePicture::DrawLine(area, {body.x, 0, body.z}, body, engine::Black);
    for (const EquipmentController* node :
         {static_cast<EquipmentController*>(shaking), static_cast<EquipmentController*>(turning),
          static_cast<EquipmentController*>(fluttering)}) {
        const Vec3 at = node->Object()->Position();
        BattlePicture::DrawLine(area, body, at, engine::Grey);
        BattlePicture::DrawLine(area, at, at - node->Object()->Up() * nodeLength, {0.8f, 0.3f, 0.1f, 1});
    }
}
