#include "battle/scene/BattleSceneManager.h"

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorManagerBase.h"
#include "battle/scene/BattleBgmManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleLogic.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/WorldPartyManager.h"
#include "engine/Unbuilt.h"
#include "framework/SoundRequest.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterManager.h"

BattleSceneManager::BattleSceneManager()
    : curQuestData(engine::MakeOwn<Ostravins::WebApi::Container::QuestBody>()),
      systemDefine(engine::MakeOwn<Ostravins::Master::SystemDefinesMaster>()) {}
BattleSceneManager::~BattleSceneManager() = default;

const Ostravins::WebApi::Container::QuestBody& BattleSceneManager::CurQuestData() const { return *curQuestData; }
void BattleSceneManager::SetCurQuestData(const Ostravins::WebApi::Container::QuestBody& value) {
    *curQuestData = value;
}
const Ostravins::Master::SystemDefinesMaster& BattleSceneManager::SystemDefine() const { return *systemDefine; }
Quon::BinarySheet::AccessorManager* BattleSceneManager::TableAccessorManager() {
    return Quon::MasterManager::Instance()->Current();
}
Quon::BinarySheet::GroupAccessorManager* BattleSceneManager::GroupAccessorManager() {
    return Quon::MasterManager::Instance()->CurrentGroup();
}
bool BattleSceneManager::IsWorldMode() { return BattleDataContainer::IsWorldMode(); }

bool BattleSceneManager::IsInitializing() const {
    return curState == State::Init || curState == State::MapLoading || curState == State::MyPlayerLoading ||
           curState == State::OtherPlayerLoading;
}

void BattleSceneManager::SetActorSource(ActorType type, ActorSource* source) {
    actorSources[static_cast<std::size_t>(type)] = source;
}

ActorBase* BattleSceneManager::GetActor(std::uint32_t actorId) const {
    return GetActor(OstravinsSharedUtil::GetTypeFromActorId(actorId),
                    OstravinsSharedUtil::ConvertActorIdToWithoutType(actorId));
}

ActorBase* BattleSceneManager::GetActor(ActorType actorType, std::uint32_t actorId) const {
    if (actorType < ActorType::Player || actorType > ActorType::Bullet) return nullptr;
    const ActorSource* source = actorSources[static_cast<std::size_t>(actorType)];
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

RoomFrame BattleSceneManager::CalclientRoomFrame() const {
    engine::Unbuilt();
    return {};
}
std::int64_t BattleSceneManager::GetUtcFrame(std::int64_t) {
    engine::Unbuilt();
    return 0;
}
void BattleSceneManager::AddDelayMethod(float, engine::Action func) {
    engine::Unbuilt();
    func();
}
bool BattleSceneManager::TryGetQuestBattleList(std::uint32_t, Ostravins::Master::QuestBattleList&) const {
    engine::Unbuilt();
    return false;
}
bool BattleSceneManager::TryGetWorldBattleList(std::uint32_t, Ostravins::Master::WorldBattleList&) const {
    engine::Unbuilt();
    return false;
}
bool BattleSceneManager::TryGetQuestStageData(std::uint32_t, Ostravins::Master::QuestStageData&) const {
    engine::Unbuilt();
    return false;
}
bool BattleSceneManager::TryGetRaidBattleList(std::uint32_t, Ostravins::Master::RaidBattleList&) const {
    engine::Unbuilt();
    return false;
}
bool BattleSceneManager::TryGetRaidStageData(std::uint32_t, Ostravins::Master::RaidStageData&) const {
    engine::Unbuilt();
    return false;
}
bool BattleSceneManager::TryGetQuestClearTargetArray(const Ostravins::Master::QuestBattleList&,
                                                     std::vector<Ostravins::Master::QuestClearTarget>&) const {
    engine::Unbuilt();
    return false;
}
std::uint32_t BattleSceneManager::PlaySe(Ostravins::GameSound::PlayerType, std::uint32_t, std::uint8_t, SoundPlayType,
                                         float) {
    engine::Unbuilt();
    return 0;
}
std::uint32_t BattleSceneManager::PlaySe(Ostravins::GameSound::PlayerType, std::uint32_t, std::uint8_t, Vec3, float) {
    engine::Unbuilt();
    return 0;
}
std::uint32_t BattleSceneManager::PlaySe(Ostravins::GameSound::PlayerType, std::uint32_t, std::uint8_t,
                                         engine::SceneObject*, float) {
    engine::Unbuilt();
    return 0;
}
void BattleSceneManager::PreUpdateLogic() { engine::Unbuilt(); }
void BattleSceneManager::UpdateLogic() { engine::Unbuilt(); }
void BattleSceneManager::FixedUpdateLogic() { engine::Unbuilt(); }
void BattleSceneManager::LateUpdateLogic() { engine::Unbuilt(); }
void BattleSceneManager::BattleUpdate() { engine::Unbuilt(); }
