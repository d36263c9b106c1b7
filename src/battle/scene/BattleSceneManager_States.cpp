#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleContinue.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/MapManager.h"
#include "engine/Clock.h"
#include "framework/FadeController.h"
#include "framework/StatusBarController.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/RelayManager.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"
#include "webapi/WebApiError.h"

using Ostravins::BattleType;

namespace {

constexpr std::int32_t startDelayFrameCount = 10;
constexpr double roomPatience = 30;  // seconds

void ApplyFood(BattleSceneManager& bsm, Player& player) {
    Ostravins::WebApi::Container::UserMain user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    if (user.fmID == 0) return;
    std::vector<std::string> messages{MessageText("Msg_Battle_10007000")};
    const TableContainer& tables = *bsm.TableContainer();
    Ostravins::Master::FoodData food;
    if (tables.GetFoodData(static_cast<std::uint16_t>(user.fmID), food)) {
        Ostravins::Master::Message effect;
        for (const std::uint32_t id : food.PassiveDescMsgIDsValue(*tables.FoodDataAccessor()))
            if (tables.GetFoodEffectMessage(id, effect))
                messages.push_back(OstravinsAccessorUtil::GetMessage(effect, *tables.FoodEffectNameAccessor()));
    }
    player.ParamContainer()->SetFood(user.fmID, tables);
    if (BattleDataContainer::IsWorldRecovery) player.ParamContainer()->Recalculation(true);
    else player.ParamContainer()->Calculation(true);
    const auto& parameter = *player.ActorParameter();
    bsm.UpdatePlayerHp(player.ActorId(), parameter.Hp, parameter.MaxHp);
    bsm.RegistCommonMessages(messages, false);
}

}  // namespace

Ostravins::Relay::OstravinsSocket* BattleSceneManager::Socket() {
    return dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
}

std::uint32_t BattleSceneManager::HostActorId() const {
    const auto* socket = Socket();
    return static_cast<std::uint32_t>(socket ? socket->HostActorNr() : MyActorNr());
}

/// What follows depends on where the battle is now and on a few facts only.
void BattleSceneManager::ChangeState() {
    const auto go = [this](void (BattleSceneManager::*state)(Signal)) { stateMachine.Transition({this, state}); };
    auto* statusBar = AppDelegator::Instance()->StatusBarController();
    switch (curState) {
        case State::Init:
            statusBar->DispTranslucent();
            return go(IsWorldMode() && CheckWorldMoviePlay(worldMovieEvStId, worldMoviePath)
                          ? &BattleSceneManager::NewMapMovie
                          : &BattleSceneManager::MapLoad);
        case State::NewMapMovie: return go(&BattleSceneManager::MapLoad);
        case State::MapLoading: return go(&BattleSceneManager::MyPlayerLoad);
        case State::MyPlayerLoading:
            return go(IsWorldMode() || BattleDataContainer::IsIntermediatePlayer
                          ? &BattleSceneManager::OtherPlayerLoad
                          : &BattleSceneManager::WaitReadyBattle);
        case State::OtherPlayerLoading: return go(&BattleSceneManager::WaitReadyBattle);
        case State::ReadyBattleWaiting:
            isShowStartPanel = IsWorldMode() || stagingEnemyIds.empty();
            return go(isShowStartPanel ? &BattleSceneManager::BattleMainLogic : &BattleSceneManager::BossStaging);
        case State::BossStaging: return go(&BattleSceneManager::BattleMainLogic);
        case State::BattleUpdate:
            if (battleResult == BattleResultType::BackHome) return go(&BattleSceneManager::BackToHomeLogic);
            return go(CanExitBattle() ? &BattleSceneManager::ResultLogic : &BattleSceneManager::WaitResultLogic);
        case State::WaitResult: return go(&BattleSceneManager::ResultLogic);
        case State::Result:
            return go(battleResult == BattleResultType::Win ? &BattleSceneManager::ClearEffectLogic
                                                            : &BattleSceneManager::BackToHomeLogic);
        case State::ClearEffect: return go(&BattleSceneManager::ClearWaitKeyLogic);
        case State::ClearWait: return go(&BattleSceneManager::BackToHomeLogic);
        case State::BackToHome: statusBar->Disp(); return stateMachine.Transition(nullptr);
    }
}

engine::Action BattleSceneManager::InThisState(void (BattleSceneManager::*what)()) {
    return engine::Bind(this, [this, what, visit = stateMachine.Visit()] {
        if (stateMachine.Visit() == visit) (this->*what)();
    });
}

void BattleSceneManager::BattleMainLogic(Signal signal) {
    if (signal == Signal::Execute) return BattleUpdate();
    if (signal != Signal::Enter) return;
    // Bound to the screen: a battle may be left for the title as it begins.
    WhenClear(OstravinsBattleUtil::BattleCommonFadeTime, engine::Bind(BattleUI(), [this] {
                  if (curState != State::BattleUpdate) return;
                  CommonUI::Instance()->UnloadTipsResources();
                  ShowStartBattle(isShowStartPanel, engine::Bind(this, &BattleSceneManager::OnStarted));
              }));
    if (!IsWorldMode()) {
        MapManager()->SetActiveHomeArea();
        MapManager()->SetupTreasureBoxObject();
    }
    curState = State::BattleUpdate;
    const ::Player* player = PlayerManager()->GetControlPlayer();
    if (!BattleDataContainer::IsWorldRecovery || !player || !player->IsDead()) BattleContinue()->ToMainBody();
    if (!UserDataContainer::Instance()->IsTutorialBattle())
        AppDelegator::Instance()->ConfigInstance()->SaveUnfinishBattle(BattleDataContainer::battleType);
    Ostravins::WebApi::WebApiError::SetGoTitleAction(engine::Bind(this, &BattleSceneManager::GoTitleByAPIError));
}

void BattleSceneManager::OnStarted() {
    if (curState != State::BattleUpdate) return;
    const UserDataContainer& user = *UserDataContainer::Instance();
    if (user.IsTutorialPlaying()) TutorialManager::Instance()->SetBattleSceneManager(this);
    if (IsWorldMode() && !user.IsTutorialBattle())
        Ostravins::OstravinsSystemUtil::TutorialTips(Ostravins::TipsGuideCategory::World, *TableContainer());
    isCanExitBattleState = true;
}

void BattleSceneManager::WaitResultLogic(Signal signal) {
    if (signal != Signal::Execute) return;
    BattleUpdate();
    if (CanExitBattle()) ChangeState();
}

// --- fades

void BattleSceneManager::WhenCovered(float fadeTime, engine::Action action) {
    CommonUI::Instance()->FadeCtrl()->FadeOut(fadeTime, std::move(action));
}

void BattleSceneManager::WhenClear(float fadeTime, engine::Action action) {
    CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime, std::move(action));
}

// --- the room's ready event

void BattleSceneManager::SendReadyBattle() {
    auto* socket = Socket();
    // Nothing is looked up behind a notice, and one of the town may still be closing.
    isOnline = !DebugIsOfflineMode() && socket && socket->HasPlace();
    if (!DebugIsOfflineMode()) UpdateOnlineStatus(socket);
    if (hasError) return;  // the player reads why
    if (!socket || !socket->HasPlace()) return FinishBattleByRelayError(false, 0);
    const BattleJoinType joinType =
        BattleDataContainer::IsIntermediatePlayer ? BattleJoinType::QuestIntermediate
        : BattleDataContainer::IsWorldRecovery
            ? BattleJoinType::WorldRecovery
            : BattleJoinType::Normal;
    // The room reads only who comes and how; the rest is always the same.
    socket->ReadyBattleScene(
        RoomFrame{321}, 1, 2, 3, 4, AppDelegator::Instance()->ConfigInstance()->ViewerID(), {5, 6, 7}, joinType);
    socket->OnEventReadyBattleScene = engine::Bind(this, [this](const BattleReadyInfo& info) {
        OnResponseReadyBattle(info);
        if (!BattleDataContainer::IsWorldRecovery) GameStart();
    });
    socket->OnEventIntermediate = engine::Bind(this, &BattleSceneManager::OnResponseIntermediate);
    socket->OnEventSyncBattleScene =
        engine::Bind(this, [this](std::int32_t, const engine::List<std::uint8_t>& blob, RoomFrame frame,
                                  const Ostravins::Relay::OstravinsSocket::Actors&) {
            OnResponseBattleSync({blob.begin(), blob.end()}, frame);
        });
    socket->OnHostChanged = engine::Bind(BattleCompany(), &BattleCompany::OnHostChanged);
    socket->OnEventBattleTime = engine::Bind(this, &BattleSceneManager::OnEventBattleTime);
    socket->OnEventStartCampaign = engine::Bind(this, [this](const engine::List<std::int32_t>& ids) {
        OnResponseStartCampaign({ids.begin(), ids.end()});
    });
    // Nobody waits for ever.
    BattleUI()->StartRoutine([](engine::Ref<BattleSceneManager> self) -> engine::Routine {
        for (double waited = 0; waited < roomPatience || AppDelegator::IsNoticeOpen();
             waited += engine::Clock::Get().Delta().InSeconds()) {
            co_await engine::NextFrame();
            if (!self || self->isReadyBattle || self->hasError) co_return;
        }
        self->FinishBattleByRelayError(true, static_cast<std::int32_t>(RelayErrorCode::DisconnectError));
    }(this));
}

void BattleSceneManager::OnResponseReadyBattle(const BattleReadyInfo& readyInfo) {
    SetGameFrame(BattleStep{Count(readyInfo.RoomFrame)});
    isReadyBattle = true;
    battleStartSeed = static_cast<std::uint32_t>(readyInfo.RandSeed);
    // A device knows the server's time to a second only, but all must count the same frames.
    SetGameStartTime(AppDelegator::Instance()->ServerTime() -
                     Count(readyInfo.RoomFrame) * engine::TicksPerSecond / OstravinsSharedUtil::FramePerSecond);
    if (BattleDataContainer::battleType != BattleType::Quest || !BattleDataContainer::IsIntermediatePlayer) return;
    const auto* socket = Socket();
    const auto* room = socket ? socket->LocalRoom() : nullptr;
    const auto* life =
        room ? Ostravins::Relay::Find<std::int32_t>(room->CustomProperties, "RoomPropertyPartyLife") : nullptr;
    if (life) SetPartyLife(*life);
    BattleUI()->SetPartyLife(PartyLife());
}

void BattleSceneManager::WaitReadyBattle(Signal signal) {
    if (signal == Signal::Enter) {
        battleStartDelayFrame = startDelayFrameCount;
        curState = State::ReadyBattleWaiting;
    }
    if (signal != Signal::Execute || !isReadyBattle || --battleStartDelayFrame > 0) return;
    if (BattleDataContainer::IsWorldRecovery) {
        if (!isRecoveredTreasure || !isRecoveredPlayer) return;
        GameStart();
    }
    FinishWaitReadyBattle();
}

void BattleSceneManager::FinishWaitReadyBattle() {
    if (::Player* player = PlayerManager()->GetControlPlayer()) {
        player->SetRand(battleStartSeed);
        player->ParamContainer()->SetQuestStartTime(ClientRoomFrame());
    }
    EnemyManager()->SetRandomSeed(battleStartSeed);
    ChangeState();
}

void BattleSceneManager::GameStart() {
    ::Player* player = PlayerManager()->GetControlPlayer();
    if (MapArea* home = MapManager()->GetHomeArea(); home && player && player->AreaId() == home->AreaId())
        home->PlayBasePointEffect();
    if (player) ApplyFood(*this, *player);

    if (!IsWorldMode()) {
        BattleUI()->SetTimer(QuestEndTime());
        BattleUI()->StartTimer();
        if (BattleDataContainer::IsIntermediatePlayer) SetIsQuestRecruited(true);
    }
    if (UserDataContainer::Instance()->IsTutorialPlaying()) TutorialManager::Instance()->OnReadyBattleStart();
}

std::int64_t BattleSceneManager::QuestEndTime() const {
    return GameStartTime() + static_cast<std::int64_t>(double{QuestTimeLimit()} * double{engine::TicksPerSecond});
}

float BattleSceneManager::QuestRemainTime() const {
    if (!isReadyBattle || IsWorldMode()) return QuestTimeLimit();
    const std::int64_t left = std::max<std::int64_t>(0, QuestEndTime() - AppDelegator::Instance()->ServerTime());
    return static_cast<float>(left) / static_cast<float>(engine::TicksPerSecond);
}
