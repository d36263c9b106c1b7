#include "battle/world/TreasureBox.h"

#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

REGISTER_COMPONENT(TreasureBox)

void TreasureBox::Init(std::uint8_t, std::uint8_t, TreasureBoxObject*) { engine::Unbuilt(); }
void TreasureBox::Activate(std::vector<TreasureItem>, bool, bool) { engine::Unbuilt(); }
void TreasureBox::SetModelObject(TreasureBoxObject*) { engine::Unbuilt(); }
void TreasureBox::CloseTreasureBox() { engine::Unbuilt(); }
void TreasureBox::OpenTreasureBox() { engine::Unbuilt(); }
void TreasureBox::TouchTreasureBox(BattleSceneManager&) { engine::Unbuilt(); }
void TreasureBox::GetReward(BattleSceneManager&, bool) { engine::Unbuilt(); }
void TreasureBox::OnTriggerExit(engine::Collider&) { engine::Unbuilt(); }
