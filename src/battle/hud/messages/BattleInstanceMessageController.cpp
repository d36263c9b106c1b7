#include "battle/hud/messages/BattleInstanceMessageController.h"

#include "engine/Unbuilt.h"

REGISTER_COMPONENT(BattleInstanceMessageController)

void BattleInstanceMessageController::Init(float, SpriteTable, TableContainer*, SpriteTable) { isInitialized = true; }
void BattleInstanceMessageController::Reset() {}
void BattleInstanceMessageController::RegisterMessage(const std::string&, engine::Action endCallback) {
    engine::Unbuilt();
    endCallback();
}
void BattleInstanceMessageController::RegisterSkill(Ostravins::IconCategory, std::uint32_t, const std::string& message,
                                                    engine::Action endCallback) {
    RegisterMessage(message, std::move(endCallback));
}
void BattleInstanceMessageController::RegisterJob(std::uint32_t, std::int32_t, const std::string& message,
                                                  engine::Action endCallback) {
    RegisterMessage(message, std::move(endCallback));
}
void BattleInstanceMessageController::UpdateLogic() {}
void BattleInstanceMessageController::Stop() {}
void BattleInstanceMessageController::EndSequence() {}
void BattleInstanceMessageController::EndSequenceComplete() {}
bool BattleInstanceMessageController::IsActiveObj() const { return false; }
