#include "battle/scene/BattleSceneManager.h"

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorManagerBase.h"
#include "battle/world/MapManager.h"
#include "framework/SoundRequest.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"

BattleSceneManager::BattleSceneManager() : mapManager(engine::SceneObject::Make("MapManager")->Add<::MapManager>()) {}
BattleSceneManager::~BattleSceneManager() = default;

void BattleSceneManager::SetActorSource(ActorType type, ActorSource* source) {
    actorSources[static_cast<std::size_t>(type)] = source;
}

ActorBase* BattleSceneManager::GetActor(std::uint32_t actorId) const {
    return GetActor(OstravinsSharedUtil::GetTypeFromActorId(actorId),
                    OstravinsSharedUtil::ConvertActorIdToWithoutType(actorId));
}

ActorBase* BattleSceneManager::GetActor(ActorType actorType, std::uint32_t actorId) const {
    const auto index = static_cast<std::size_t>(actorType);
    const ActorSource* source = index < actorSources.size() ? actorSources[index].Get() : nullptr;
    return source ? source->FindActor(actorId) : nullptr;
}

std::uint32_t BattleSceneManager::PlaySe(Ostravins::GameSound::PlayerType soundPlayerType, std::uint32_t reqNo,
                                         std::uint8_t riseAreaId, float delay) {
    using Ostravins::GameSound;
    const ActorBase* player = ControlPlayer();
    if (!player || !player->IsAffectToTarget(riseAreaId)) return 0;
    const bool isEnemy = soundPlayerType == GameSound::PlayerType::Enemy;
    auto* sounds = GameSound::FindSoundPlayer(isEnemy ? GameSound::PlayerType::Battle : soundPlayerType);
    if (!sounds) return 0;
    Quon::Snd::SoundExpression expression;
    expression.SetDelayTime(delay);
    return sounds->Request(reqNo, player->ActorId(), &expression);
}

std::uint32_t BattleSceneManager::PlayEffect(const ActorBase* playActor, Ostravins::GameEffectPlayer* effectPlayer,
                                             std::uint32_t playEffectId, std::uint32_t thisId,
                                             engine::SceneObject* targetTransform, engine::Vec3 position,
                                             engine::Quat rotation, engine::Vec3 scale, bool isFollowPosition,
                                             bool isFollowRotate, bool isFollowPositionOffset,
                                             const Quon::FX::FxExpression* expression) {
    const ActorBase* player = ControlPlayer();
    if (!playActor) playActor = player;
    if (!player || !effectPlayer || !playActor->IsAffectToTarget(player->AreaId())) return 0;
    return effectPlayer->Play(playEffectId, thisId, targetTransform, position, rotation, scale, isFollowPosition,
                              isFollowRotate, isFollowPositionOffset, expression);
}
