#include "home/hall/HomeTopBackground.h"

#include "engine/Unbuilt.h"
#include "home/hall/HomeActorPoint.h"

REGISTER_COMPONENT(HomeExtraMovePath)
REGISTER_COMPONENT(HomeTopBackground)

void HomeTopBackground::LoadObject() { engine::Unbuilt(); }
bool HomeTopBackground::IsLoadComplete() const { return true; }
void HomeTopBackground::Init(SceneHome* home) { HomeBaseBackground::Init(home); }
void HomeTopBackground::Finish(SceneHome* home) { HomeBaseBackground::Finish(home); }

void HomeTopBackground::ZoomQuestMaster(SceneHome* home, float duration, engine::Vec3 screenPosition,
                                        engine::Action prevAction, engine::Action afterAction) {
    ZoomModel(home, questMaster, duration, screenPosition, prevAction, afterAction);
}
void HomeTopBackground::ZoomChef(SceneHome* home, float duration, engine::Vec3 screenPosition,
                                 engine::Action prevAction, engine::Action afterAction) {
    ZoomModel(home, chef, duration, screenPosition, prevAction, afterAction);
}
void HomeTopBackground::ZoomPlayers(SceneHome* home, float duration, engine::Vec3 screenPosition,
                                    engine::Action prevAction, engine::Action afterAction) {
    ZoomModel(home, playersTable, duration, screenPosition, prevAction, afterAction);
}

void HomeTopBackground::StartCameraAnim(bool) { engine::Unbuilt(); }
void HomeTopBackground::KillCameraAnim() {}
bool HomeTopBackground::IsStoppedCameraTween() const { return true; }
void HomeTopBackground::UpdateStartCameraPosition() {}
void HomeTopBackground::WorldCamera() { engine::Unbuilt(); }
