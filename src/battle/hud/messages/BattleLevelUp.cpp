#include "battle/hud/messages/BattleLevelUp.h"

#include "engine/Unbuilt.h"

REGISTER_COMPONENT(BattleLevelUp)

void BattleLevelUp::Init() {}
void BattleLevelUp::StartSequence(const LevelUpParam&, BattleUI*, engine::Action onFinished) {
    engine::Unbuilt();
    onFinished();
}
void BattleLevelUp::StartMiniSequence() { engine::Unbuilt(); }
void BattleLevelUp::Hide() { Object()->SetActive(false); }
