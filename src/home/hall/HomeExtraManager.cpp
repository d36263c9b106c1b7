#include "home/hall/HomeExtraManager.h"

#include "engine/Unbuilt.h"

void HomeExtraManager::Create() { engine::Unbuilt(); }
bool HomeExtraManager::CheckFinishCreating() { return true; }
void HomeExtraManager::Setup(SceneHome*, HomeTopBackground*) {}
void HomeExtraManager::UpdateLogic() {}
void HomeExtraManager::SuspendExtra() {}
void HomeExtraManager::ResumeExtra() {}
void HomeExtraManager::ExecuteDestroy() {}
void HomeExtraManager::UpdateExtraUserFState(const Ostravins::WebApi::Container::UserData&) { engine::Unbuilt(); }
