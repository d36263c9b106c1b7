#include "battle/hud/BattleUI.h"
#include "engine/List.h"
#include "engine/Unbuilt.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

using engine::Unbuilt;

void BattleUI::SetMyPlayer(Transform, Transform, std::uint32_t, int, std::uint32_t, std::uint32_t, std::uint32_t,
                           const std::string&, std::int64_t, std::int64_t, int) {
    Unbuilt();
}
void BattleUI::SetPlayer(Transform, Transform, std::uint32_t, int, std::uint32_t, std::uint32_t, const std::string&,
                         std::int64_t, std::int64_t, bool, std::uint32_t, engine::Color, int) {
    Unbuilt();
}
void BattleUI::SetWorldNonPartyPlayer(Transform, Transform, std::uint32_t, int, std::uint32_t, std::uint32_t,
                                      const std::string&, std::int64_t, std::int64_t, engine::Color) {
    Unbuilt();
}
void BattleUI::SetEnemy(Enemy&, std::uint32_t, std::uint32_t, std::int64_t, std::int64_t, bool) { Unbuilt(); }
void BattleUI::AddBossMinimapIcon(const ActorBase&) { Unbuilt(); }
void BattleUI::SetBuilding(Transform, Transform, bool, std::uint32_t, std::int64_t, std::int64_t, ActorType,
                           std::uint32_t) {
    Unbuilt();
}
void BattleUI::SetGimmick(Transform, Transform, std::uint32_t, std::int64_t, std::int64_t, float) { Unbuilt(); }
void BattleUI::SetSummonMonster(Transform, Transform, std::uint32_t, std::int64_t, std::int64_t) { Unbuilt(); }
void BattleUI::SetActorHud(ActorType, Transform, Transform, std::uint32_t, std::int64_t, std::int64_t) { Unbuilt(); }
void BattleUI::SetGateOstravinUI(Transform, Transform, const std::string&, const std::string&) { Unbuilt(); }
void BattleUI::SetGateOstravinMessageActive(bool) { Unbuilt(); }
void BattleUI::UpdateHp(ActorType, std::uint32_t, std::int64_t, std::int64_t, const StAilmentController*) { Unbuilt(); }
void BattleUI::UpdatePlayerHp(std::uint32_t, std::int64_t, std::int64_t, const StAilmentController*) { Unbuilt(); }
void BattleUI::ViewDamage(ActorType, std::uint32_t, int, int, engine::Vec3, ActorType, bool) { Unbuilt(); }
void BattleUI::SetFloatingObjRelationFlag(std::uint32_t, std::uint16_t) { Unbuilt(); }
void BattleUI::SetFloatingObjPlayStyle(std::uint32_t, Ostravins::PartyPlayStyle, bool) { Unbuilt(); }
void BattleUI::DeactiveActorUI(ActorType, std::uint32_t) { Unbuilt(); }
void BattleUI::ActiveActorUI(ActorType, std::uint32_t) { Unbuilt(); }
void BattleUI::UpdatePlayerJoin(std::uint32_t, bool) { Unbuilt(); }
void BattleUI::SetPlayerIndexToPlayerUI(std::uint32_t, int) { Unbuilt(); }
int BattleUI::GetPlayerUIIndex(std::uint32_t) const {
    Unbuilt();
    return -1;
}
void BattleUI::SetMyPlayerIndexPlayerTarget(std::uint32_t, int) { Unbuilt(); }
void BattleUI::SetMyPlayerIndexMiniMap(std::uint32_t, int) { Unbuilt(); }
void BattleUI::AddSearchPlayerMinimapIcon(std::uint32_t) { Unbuilt(); }
void BattleUI::RemoveSearchPlayerMinimapIcon(std::uint32_t) { Unbuilt(); }
void BattleUI::RemoveMinimapActor(ActorType, std::uint32_t) { Unbuilt(); }
void BattleUI::ShowMapPointer(std::uint32_t, ActorType) { Unbuilt(); }
void BattleUI::HideMapPointer(std::uint32_t, ActorType) { Unbuilt(); }
void BattleUI::RemoveActorFloatingUI(std::uint32_t) { Unbuilt(); }
void BattleUI::RemoveAllActorFloatingUI() { Unbuilt(); }
void BattleUI::RemoveZakoFloatingUI() { Unbuilt(); }
void BattleUI::RemoveActorUI(ActorType, std::uint32_t) { Unbuilt(); }
void BattleUI::RemovePartyPlayerObject(std::uint32_t) { Unbuilt(); }
void BattleUI::EnableTargetMarker(BattleSceneManager&, std::uint32_t, ActorType, BattleTargetMarker_Type) { Unbuilt(); }
void BattleUI::UpdateTargetMarker(BattleSceneManager&, BattleTargetMarker_Type, std::uint32_t, ActorType) { Unbuilt(); }
void BattleUI::DisableTargetMarker() { Unbuilt(); }
void BattleUI::SetChangeTargetButtonImage(bool) { Unbuilt(); }
void BattleUI::UpdateBossTarget(BattleSceneManager&) { Unbuilt(); }
void BattleUI::StartSkillCutin(std::uint32_t, std::uint32_t, std::uint32_t, std::uint8_t) { Unbuilt(); }
void BattleUI::StartItemCutin(std::uint32_t, std::uint32_t) { Unbuilt(); }
void BattleUI::RegisterActivityWindowMsg(std::uint32_t, const std::string&, std::uint8_t) { Unbuilt(); }
void BattleUI::StartLevelUpSequence(std::uint32_t, const BattleLevelUp_LevelUpParam&, engine::Action onFinished) {
    Unbuilt();
    onFinished();
}
void BattleUI::StartLevelUpPortraitSequence(std::uint32_t, std::uint32_t) { Unbuilt(); }
void BattleUI::AddControllPlayerJobExp(std::uint32_t) { Unbuilt(); }
void BattleUI::SetControllPlayerJobExp(std::uint32_t) { Unbuilt(); }
void BattleUI::OnRecoverPlayer(std::uint32_t, std::int64_t, std::uint32_t, std::span<const std::uint32_t>,
                               std::span<const std::uint32_t>) {
    Unbuilt();
}
