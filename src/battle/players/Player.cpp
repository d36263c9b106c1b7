#include "battle/players/Player.h"

#include "battle/players/PlayerAIBase.h"
#include "battle/players/PlayerAutoHealController.h"
#include "battle/players/PlayerTimeLinePlayer.h"
#include "engine/Unbuilt.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/SoundRows.h"

REGISTER_COMPONENT(Player)

Player::Player()
    : cacheVoiceTable(engine::MakeOwn<Ostravins::Master::VoiceTable>()),
      battlePowerCalcParam(engine::MakeOwn<Ostravins::Master::BattlePowerCalcParam>()),
      skillData(engine::MakeOwn<Ostravins::Master::SkillMasterData>()) {}
Player::~Player() = default;

void Player::Init(::Ostravins::ActorType, BattleSceneManager&) { engine::Unbuilt(); }
void Player::SetUp(BattleSceneManager&, std::uint32_t, std::unique_ptr<Ostravins::ActorParamContainer>) {
    engine::Unbuilt();
}
void Player::SetPlayerData(const PlayerAvatarData&) { engine::Unbuilt(); }
void Player::SetupInitPos(Vec3, std::uint8_t) { engine::Unbuilt(); }
void Player::SetAvatarParts(engine::SceneObject*, const AvatarPartsContainer&) { engine::Unbuilt(); }
void Player::SetWeapon(const AvatarPartsContainer&) { engine::Unbuilt(); }
void Player::SetupModel(engine::SceneObject*) { engine::Unbuilt(); }
void Player::SetupCollision(BattleSceneManager&) { engine::Unbuilt(); }
void Player::SetControlPlayer() { engine::Unbuilt(); }
void Player::Clear() { engine::Unbuilt(); }
void Player::Hide() { engine::Unbuilt(); }
void Player::UpdateLogic(RoomFrame) { engine::Unbuilt(); }
void Player::LateUpdateLogic() { engine::Unbuilt(); }
const std::string& Player::UserName() const {
    static const std::string dummyName = DummyName;
    return playerData.UserName.empty() ? dummyName : playerData.UserName;
}
void Player::GetCurJobLevelTableKey(std::uint32_t&, std::uint32_t&) const { engine::Unbuilt(); }
void Player::SetupPreview(BattleSceneManager&, const Ostravins::ActorParameter&) { engine::Unbuilt(); }
void Player::SetAvatarPartsForPreview(engine::SceneObject*, const AvatarPartsContainer&) { engine::Unbuilt(); }
void Player::SetupCollisionForPreview(TimeLinePreviewManager&) { engine::Unbuilt(); }
void Player::UpdatePreview(RoomFrame) { engine::Unbuilt(); }
void Player::ToIdlePreview() { engine::Unbuilt(); }
