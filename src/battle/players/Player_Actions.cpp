#include "battle/players/Player.h"

#include "engine/Unbuilt.h"

void Player::CreateAttackData() { engine::Unbuilt(); }
void Player::SetAttackData(std::int32_t) { engine::Unbuilt(); }
void Player::UseSkill(const Ostravins::Master::SkillMasterData&, std::uint32_t, std::uint32_t, ::Ostravins::ActorType,
                      std::uint32_t) {
    engine::Unbuilt();
}
void Player::UseItem(const ActionCommandData&) { engine::Unbuilt(); }
void Player::CancelSkill() { engine::Unbuilt(); }
void Player::ExecuteSkill() { engine::Unbuilt(); }
void Player::ActivateAttackCollision(HitNodeType, std::uint32_t, std::uint32_t, std::uint32_t, std::uint32_t) {
    engine::Unbuilt();
}
void Player::DeactivateAttackCollision(HitNodeType) { engine::Unbuilt(); }
bool Player::GetAttackCollisionTransform(HitNodeType, engine::SceneObject*&) const {
    engine::Unbuilt();
    return false;
}
bool Player::GetAttackCollisionCenter(HitNodeType, Vec3&) const {
    engine::Unbuilt();
    return false;
}
bool Player::GetAttackCollisionRotation(HitNodeType, engine::Quat&) const {
    engine::Unbuilt();
    return false;
}
bool Player::IsAttackCollisionCapsule(HitNodeType) const {
    engine::Unbuilt();
    return false;
}
void Player::EnabledWeapons(bool, bool, bool) { engine::Unbuilt(); }
void Player::StartNormalAttackCoolTime() { engine::Unbuilt(); }
bool Player::IsFinishedCoolTime() const {
    engine::Unbuilt();
    return false;
}
bool Player::IsLockedInputByAttack() const {
    engine::Unbuilt();
    return false;
}
bool Player::AttackLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::UseSkillLogic(Signal) {
    engine::Unbuilt();
    return false;
}
bool Player::UseItemLogic(Signal) {
    engine::Unbuilt();
    return false;
}
