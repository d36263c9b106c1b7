#include "battle/hud/plates/HpBar.h"

REGISTER_COMPONENT(HpBar)

void HpBar::Init() {}
void HpBar::InitMaxHp(std::int64_t, std::int64_t, const StAilmentController*) {}
void HpBar::UpdateHp(std::int64_t, const StAilmentController*) {}
void HpBar::SetColor(engine::Color) {}
void HpBar::UpdateDamage(int) {}
void HpBar::UpdateLogic(RoomFrame) {}
