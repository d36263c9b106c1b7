#include "battle/menus/BattleMenuWorld.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("UI/Battle/BattleMenuWorld", BattleMenuWorld)

using engine::Unbuilt;

void BattleMenuWorld::Init(BattleSceneManager& hub, std::uint32_t, const SpriteTable&) {
    BattleWindowBase::Init(hub);
    Unbuilt();
}
void BattleMenuWorld::InitLobby(SceneHome&, std::uint32_t, const DailyMissions&, const SpriteTable&, engine::Action) {
    Object()->SetActive(false);
    Unbuilt();
}
void BattleMenuWorld::SetData(const TableContainer&, const Ostravins::Master::WorldBattleList&, const SpriteTable&) {
    Unbuilt();
}
void BattleMenuWorld::SetupDailyMission(const DailyMissions&) { Unbuilt(); }
void BattleMenuWorld::ResetMission(const DailyMissions&) { Unbuilt(); }
void BattleMenuWorld::UpdateMission(const DailyMissionManager_DailyMissionData&) { Unbuilt(); }
void BattleMenuWorld::CreateMissionList(const DailyMissions&) { Unbuilt(); }
