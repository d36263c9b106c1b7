#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "realtime/BattleReadyInfo.h"
#include "realtime/OstravinsSocket.h"
#include "story/tutorial/TutorialManager.h"
#include "webapi/ClientDatabase.h"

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
    player.ParamContainer()->Calculation(true);
    const auto& parameter = *player.ActorParameter();
    bsm.UpdatePlayerHp(player.ActorId(), parameter.Hp, parameter.MaxHp);
    bsm.RegistCommonMessages(messages, false);
}

}  // namespace

void BattleSceneManager::SendReadyBattle() {
    auto* socket = Socket();
    // Nothing is looked up behind a notice, and one of the town may still be closing.
    isOnline = !DebugIsOfflineMode() && socket && socket->HasPlace();
    if (!DebugIsOfflineMode()) UpdateOnlineStatus(socket);
    if (hasError) return;  // the player reads why
    if (!socket || !socket->HasPlace()) return FinishBattleByRelayError(false, 0);
    const BattleJoinType joinType = BattleDataContainer::IsIntermediatePlayer ? BattleJoinType::QuestIntermediate
                                    : BattleDataContainer::IsWorldRecovery    ? BattleJoinType::WorldRecovery
                                                                              : BattleJoinType::Normal;
    // The room reads only who comes and how; the rest is always the same.
    socket->ReadyBattleScene(RoomFrame{321}, 1, 2, 3, 4, AppDelegator::Instance()->ConfigInstance()->ViewerID(),
                             {5, 6, 7}, joinType);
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
        for (double waited = 0; waited < roomPatience; waited += engine::Clock::Get().Delta().InSeconds()) {
            co_await engine::NextFrame();
            if (!self || self->isReadyBattle) co_return;
        }
        if (!AppDelegator::IsNoticeOpen())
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

    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    const auto elapsed = static_cast<float>(now - GameStartTime()) / static_cast<float>(engine::TicksPerSecond);
    SetQuestTimeLimit(QuestTimeLimit() - elapsed);
    if (!IsWorldMode()) {
        questEndTime = now + static_cast<std::int64_t>(static_cast<double>(QuestTimeLimit()) *
                                                       static_cast<double>(engine::TicksPerSecond));
        BattleUI()->SetTimer(questEndTime);
        BattleUI()->StartTimer();
        if (BattleDataContainer::IsIntermediatePlayer) SetIsQuestRecruited(true);
    }
    if (UserDataContainer::Instance()->IsTutorialPlaying()) TutorialManager::Instance()->OnReadyBattleStart();
}

float BattleSceneManager::QuestRemainTime() const {
    if (questEndTime == 0) return QuestTimeLimit();
    const std::int64_t left = std::max<std::int64_t>(0, questEndTime - AppDelegator::Instance()->ServerTime());
    return static_cast<float>(left) / static_cast<float>(engine::TicksPerSecond);
}
