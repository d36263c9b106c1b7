#include "battle/scene/BattleSceneManager.h"

#include <limits>

#include "app/AppDelegator.h"
#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorManagerBase.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleBgmManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleContinue.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleLogic.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "framework/SoundRequest.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::GameSound;
using Ostravins::TableDefines;

namespace {

constexpr std::int32_t stepsPerSecond = 60, framesPerStep = OstravinsSharedUtil::FramePerSecond / stepsPerSecond;
constexpr std::int32_t CheckSyncActorInterval = 300, CheckSendMappingDataInterval = 9000;  // room frames

/// 300 a second, cut to whole ones.
double FramesIn(std::int64_t ticks) {
    return static_cast<double>(ticks) / engine::TicksPerSecond * OstravinsSharedUtil::FramePerSecond;
}

}  // namespace

BattleSceneManager::BattleSceneManager()
    : curQuestData(engine::MakeOwn<Ostravins::WebApi::Container::QuestBody>()),
      systemDefine(engine::MakeOwn<Ostravins::Master::SystemDefinesMaster>()),
      friendCall(engine::MakeOwn<ServerCall>()) {}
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

// --- clocks

RoomFrame BattleSceneManager::CalclientRoomFrame() const {
    using Limits = std::numeric_limits<std::int32_t>;
    const double frames = FramesIn(AppDelegator::Instance()->ServerTime() - GameStartTime());
    return RoomFrame{static_cast<std::int32_t>(std::clamp<double>(frames, Limits::min(), Limits::max()))};
}

std::int64_t BattleSceneManager::GetUtcFrame(std::int64_t targetUtc) {
    return static_cast<std::int64_t>(FramesIn(targetUtc - engine::TicksAtUnixEpoch));
}

void BattleSceneManager::AddDelayMethod(float delaySec, engine::Action func) {
    const auto delay = static_cast<std::int64_t>(delaySec * static_cast<float>(engine::TicksPerSecond));
    DelayMethodList.push_back({AppDelegator::Instance()->ServerTime() + delay, std::move(func)});
}

void BattleSceneManager::UpdateDelayMethods() {
    if (DelayMethodList.empty()) return;
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    // One that is added meanwhile takes part.
    for (std::size_t i = 0; i < DelayMethodList.size(); ++i)
        if (DelayMethodList[i].InvokeTime <= now)
            engine::RunGuarded("a delayed call of the battle", engine::Action(DelayMethodList[i].Func));
    std::erase_if(DelayMethodList, [now](const DelayMethod& method) { return method.InvokeTime <= now; });
}

// --- actors

void BattleSceneManager::SetActorSource(ActorType type, ActorSource* source) {
    actorSources[static_cast<std::size_t>(type)] = source;
}

ActorBase* BattleSceneManager::GetActor(std::uint32_t actorId) const {
    return GetActor(
        OstravinsSharedUtil::GetTypeFromActorId(actorId), OstravinsSharedUtil::ConvertActorIdToWithoutType(actorId));
}

ActorBase* BattleSceneManager::GetActor(ActorType actorType, std::uint32_t actorId) const {
    if (actorType < ActorType::Player || actorType > ActorType::Bullet) return nullptr;
    const ActorSource* source = actorSources[static_cast<std::size_t>(actorType)];
    return source ? source->FindActor(actorId) : nullptr;
}

bool BattleSceneManager::IsElsewhere(std::uint8_t areaId) const {
    const ::Player* player = PlayerManager() ? PlayerManager()->GetControlPlayer() : nullptr;
    return !IsWorldMode() && player && player->NextAreaId() != areaId;
}

// --- master data

#define SHEET_LOOK_UP(Name, Row, Sheet_)                                                                         \
    bool BattleSceneManager::Name(std::uint32_t id, Ostravins::Master::Row& row,                                 \
                                  Sheet<Ostravins::Master::Row>& sheet) {                                        \
        return OstravinsAccessorUtil::TryGetAnyMasterData(id, TableDefines::Sheet_, TableAccessorManager(), row, \
                                                          sheet);                                                \
    }
SHEET_LOOK_UP(TryGetQuestBattleList, QuestBattleList, QuestBattleListCrc32)
SHEET_LOOK_UP(TryGetQuestStageData, QuestStageData, QuestStageDataMasterNameCrc32)
SHEET_LOOK_UP(TryGetWorldBattleList, WorldBattleList, WorldBattleListCrc32)
SHEET_LOOK_UP(TryGetRaidBattleList, RaidBattleList, RaidBattleListCrc32)
SHEET_LOOK_UP(TryGetRaidStageData, RaidStageData, RaidStageDataCrc32)
#undef SHEET_LOOK_UP

bool BattleSceneManager::TryGetQuestClearTargetArray(
    const Ostravins::Master::QuestBattleList& quest, const Sheet<Ostravins::Master::QuestBattleList>& questSheet,
    std::vector<Ostravins::Master::QuestClearTarget>& rows, Sheet<Ostravins::Master::QuestClearTarget>& sheet) {
    const std::vector<std::uint32_t> ids = quest.ClearTargetValue(*questSheet);
    return !ids.empty() && OstravinsAccessorUtil::TryGetAnyMasterDatasStrict(
                               ids, TableDefines::QuestClearTargerCrc32, TableAccessorManager(), rows, sheet);
}

bool BattleSceneManager::TryGetQuestClearTargetArray(const Ostravins::Master::QuestBattleList& quest,
                                                     std::vector<Ostravins::Master::QuestClearTarget>& rows) {
    const auto quests =
        TableAccessorManager()->GetAccessor<Ostravins::Master::QuestBattleList>(TableDefines::QuestBattleListCrc32);
    Sheet<Ostravins::Master::QuestClearTarget> sheet;
    return quests && TryGetQuestClearTargetArray(quest, quests, rows, sheet);
}

ActorBase* BattleSceneManager::ControlPlayer() const {
    return PlayerManager() ? PlayerManager()->GetControlPlayer() : nullptr;
}

// --- sounds and effects

std::uint32_t BattleSceneManager::PlaySe(GameSound::PlayerType soundPlayerType, std::uint32_t reqNo,
                                         std::uint8_t riseAreaId, SoundPlayType sePlayType, float delay,
                                         const ActorBase* doer) {
    constexpr float companion = 0.5f;
    const ActorBase* player = ControlPlayer();
    if (!player || !player->IsAffectToTarget(riseAreaId)) return 0;
    const bool isEnemy = soundPlayerType == GameSound::PlayerType::Enemy;
    auto* sounds = GameSound::FindSoundPlayer(isEnemy ? GameSound::PlayerType::Battle : soundPlayerType);
    if (!sounds) return 0;
    Quon::Snd::SoundExpression expression;
    expression.SetDelayTime(delay);
    if (doer && doer != player && doer->ActorType() == ActorType::Player) expression.VolumeGain = companion;
    switch (sePlayType) {
        case SoundPlayType::Pos: return sounds->Request(reqNo, player->ActorId(), sePlayPos, &expression);
        case SoundPlayType::Transform:
            return sounds->Request(reqNo, player->ActorId(), sePlayTransform, &expression, nullptr);
        default: return sounds->Request(reqNo, player->ActorId(), &expression);
    }
}

std::uint32_t BattleSceneManager::PlaySe(GameSound::PlayerType soundPlayerType, std::uint32_t reqNo,
                                         std::uint8_t riseAreaId, float delay, const ActorBase* doer) {
    return PlaySe(soundPlayerType, reqNo, riseAreaId, SoundPlayType::Not3D, delay, doer);
}

std::uint32_t BattleSceneManager::PlaySe(GameSound::PlayerType soundPlayerType, std::uint32_t reqNo,
                                         std::uint8_t riseAreaId, Vec3 position, float delay) {
    sePlayPos = position;
    return PlaySe(soundPlayerType, reqNo, riseAreaId, SoundPlayType::Pos, delay);
}

std::uint32_t BattleSceneManager::PlaySe(GameSound::PlayerType soundPlayerType, std::uint32_t reqNo,
                                         std::uint8_t riseAreaId, engine::SceneObject* transform, float delay) {
    sePlayTransform = transform;
    return PlaySe(soundPlayerType, reqNo, riseAreaId, SoundPlayType::Transform, delay);
}

std::uint32_t BattleSceneManager::PlayEffect(
    const ActorBase* playActor, Ostravins::GameEffectPlayer* effectPlayer, std::uint32_t playEffectId,
    std::uint32_t thisId, engine::SceneObject* targetTransform, Vec3 position, engine::Quat rotation, Vec3 scale,
    bool isFollowPosition, bool isFollowRotate, bool isFollowPositionOffset, const Quon::FX::FxExpression* expression) {
    const ActorBase* player = ControlPlayer();
    if (!playActor) playActor = player;
    if (!player || !effectPlayer || !playActor->IsAffectToTarget(player->AreaId())) return 0;
    return effectPlayer->Play(playEffectId, thisId, targetTransform, position, rotation, scale, isFollowPosition,
                              isFollowRotate, isFollowPositionOffset, expression);
}

// --- frame steps

template <class F>
void BattleSceneManager::ForManagers(std::initializer_list<ActorType> types, F&& step) {
    for (const ActorType type : types)
        if (ActorSource* manager = actorSources[static_cast<std::size_t>(type)])
            engine::Guard("a manager of the battle", [&] { step(*manager); });
}

namespace {

using enum Ostravins::ActorType;
// The gate's guard stands under NPC. Everybody steps in this order.
constexpr auto steppedTypes = {Player, NPC, Building, SummonMonster, Enemy, Gimmick, Bullet};
constexpr auto movedTypes = {Player, NPC, SummonMonster, Enemy, Gimmick};

}  // namespace

void BattleSceneManager::PreUpdateLogic() {
    if (auto* hits = HitEventManager()) hits->PreUpdateLogic();
    ForManagers(steppedTypes, [](ActorSource& manager) { manager.PreUpdateLogic(); });
}

void BattleSceneManager::UpdateLogic() {
    SetGameTime(GameTime() + framesPerStep);
    SetGameRealTime(static_cast<float>(Count(GameTime())) / OstravinsSharedUtil::FramePerSecond);
    // All devices count the same frames, though each is told the server's time at another moment.
    const std::int64_t set = AppDelegator::Instance()->TimeSet();
    if (const std::int64_t change = set - std::exchange(timeSet, set); change != 0) {
        SetGameStartTime(GameStartTime() + change);
        if (isReadyBattle && !IsWorldMode()) BattleUI()->SetTimer(QuestEndTime());
    }
    SetClientRoomFrame(CalclientRoomFrame());
    SetGameDeltaTime(1.0f / stepsPerSecond);
    stateMachine.UpdateLogic();
    LoadCampaignEnemies();
    UpdateDelayMethods();
}

void BattleSceneManager::FixedUpdateLogic() {
    ForManagers(movedTypes, [](ActorSource& manager) { manager.FixedUpdateLogic(); });
}

void BattleSceneManager::LateUpdateLogic() {
    if (auto* hits = HitEventManager()) hits->LateUpdateLogic();
    ForManagers(steppedTypes, [](ActorSource& manager) { manager.LateUpdateLogic(); });
}

void BattleSceneManager::BattleUpdate() {
    // Commands rise by the count of steps: it goes on, whatever fails.
    engine::Guard("the battle's hits", [this] { HitEventManager()->UpdateLogic(); });
    RaiseCommands();
    ForManagers(steppedTypes, [this](ActorSource& manager) { manager.UpdateLogic(ClientRoomFrame()); });
    ::Player* player = PlayerManager()->GetControlPlayer();
    engine::Guard("the battle's camera", [this] { BattleCameraManager()->UpdateLogic(); });
    engine::Guard("the battle's music", [&] {
        if (player) BattleBgmManager()->UpdateLogic(*player);
    });
    engine::Guard("the battle's map", [&] { MapManager()->UpdateLogic(player); });
    engine::Guard("the battle's interface", [this] { UpdateUI(); });
    SetGameFrame(GameFrame() + 1);
    if (IsWorldMode()) CheckWorldSync();
    BattleContinue()->UpdateLogic();
}

void BattleSceneManager::RaiseCommands() {
    // One that fails must not hold back the others, nor rise again.
    ActionHistoryManager()->UpdateLogic(GameFrame(), [this](const ActionCommandData& action) {
        bool isLast = false;
        engine::Guard("a command of the battle", [&] { isLast = OnRiseAction(action); });
        return isLast;
    });
}

void BattleSceneManager::CheckWorldSync() {
    if (ClientRoomFrame() >= checkSyncActorFrame) {
        checkSyncActorFrame = ClientRoomFrame() + CheckSyncActorInterval;
        if (const ::Player* player = PlayerManager()->GetControlPlayer())
            EnemyManager()->SetSyncEnemies(player->AffectAreaId(), player->Position());
    }
    if (ClientRoomFrame() < checkSendMappinDataFrame) return;
    checkSendMappinDataFrame = ClientRoomFrame() + CheckSendMappingDataInterval;
    SendMappingData();
}
