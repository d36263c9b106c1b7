#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

void Player::SetSurvivalTimeAtBattleStart(std::uint32_t, LocalTime) { engine::Unbuilt(); }
void Player::SetSurvivalSecondsAtBattleStart(std::int64_t, LocalTime) { engine::Unbuilt(); }
std::int64_t Player::GetSurvivalSecondTime(LocalTime) const {
    engine::Unbuilt();
    return 0;
}
void Player::ResetSurvivalTime() { engine::Unbuilt(); }
void Player::PlayVoice(VoiceType) { engine::Unbuilt(); }
std::uint32_t Player::GetVoiceRequestId(VoiceType, const Ostravins::Master::VoiceTable&) {
    engine::Unbuilt();
    return 0;
}
void Player::PlayFootSteps() { engine::Unbuilt(); }
void Player::LevelUp(BattleStep, std::uint32_t, const Ostravins::Master::SystemDefinesMaster&) { engine::Unbuilt(); }
void Player::HealAtHome(BattleStep) { engine::Unbuilt(); }
void Player::OnResult(BattleResultType) { engine::Unbuilt(); }
void Player::SetWin(engine::SceneObject*) { engine::Unbuilt(); }
void Player::StartClearAnimation() { engine::Unbuilt(); }
bool Player::IsFinishedClearAnimation() const {
    engine::Unbuilt();
    return false;
}
void Player::LeaveFromParty() { engine::Unbuilt(); }
void Player::FinishPlayerSearch() { engine::Unbuilt(); }
void Player::RecoverParam(const Ostravins::RecoverPlayerSocketType&) { engine::Unbuilt(); }
void Player::FixSpawnPosition() { engine::Unbuilt(); }
void Player::RiseBuff(std::span<BuffController_BuffData>) { engine::Unbuilt(); }
void Player::HitStop(int, int) { engine::Unbuilt(); }
