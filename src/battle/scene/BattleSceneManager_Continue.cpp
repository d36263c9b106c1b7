#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/BattleRows.h"
#include "masterdata/QuestRows.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/SocialMessages.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

using Ostravins::BattleType;
using namespace Ostravins::WebApi;
using Finish = Ostravins::ActorBattleFinishSocketType;

namespace {

constexpr std::int64_t mourningTime = 3 * engine::TicksPerSecond;  // before anybody is asked
constexpr const char *waitForLeaderText = "Msg_Battle_10025300", *waitForLeaderTitle = "Msg_Battle_10025200",
                     *leavingText = "Msg_Battle_10015100";
constexpr std::uint32_t missionClearSound = 1100710;
constexpr float tutorialFadeTime = 1;

/// The account after a payment. False when the server's answer can't be read.
template <class Response>
bool TakePayment(const Bytes& bytes) {
    Response answer;
    if (!Response::Deserialize(answer, bytes)) return false;
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    if (answer.responseduser) account->SetUserMain(answer.user);
    if (answer.responsedgems) account->SetGem(answer.gems);
    return true;
}

std::uint32_t OwnCrystals() {
    Container::Gem gems;
    Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
    return gems.Total();
}

}  // namespace

// --- the battle goes on, or waits for what its players decide

void BattleSceneManager::BattleMainBodyLogic(Signal signal) {
    if (signal == Signal::Enter) curMainState = MainState::Main;
    if (signal != Signal::Execute || BattleDataContainer::battleType != BattleType::Quest || PartyLife() > 0) return;
    // Who has joined late has not heard that a decision is pending. He sees somebody who doesn't get up by himself.
    if (std::ranges::any_of(PlayerManager()->GetActiveActors(),
                            [](const ::Player* player) { return player && player->IsFallenForGood(); }))
        ToMainContinue();
}

void BattleSceneManager::BattleMainContinueLogic(Signal signal) {
    if (signal == Signal::Enter) {
        curMainState = MainState::Continue;
        stateEnterTime = AppDelegator::Instance()->ServerTime();
    }
    if (signal != Signal::Execute) {
        isContinueFlow = false;
        return;
    }
    const ::Player* me = PlayerManager()->GetControlPlayer();
    if (isContinueFlow || !me || AppDelegator::Instance()->ServerTime() < stateEnterTime + mourningTime) return;
    if (IsWorldMode()) {
        isContinueFlow = true;
        return WorldContinueFlow(false);
    }
    if (BattleDataContainer::battleType != BattleType::Quest || me->CurState() == ::Player::State::AreaChange) return;
    isContinueFlow = true;
    QuestContinueFlow(IsHostPlayer(), false);
    for (const auto& player : PlayerManager()->GetActiveActors()) {
        if (!player) continue;
        player->EndAutoHeal(false);
        player->ProtectUntilContinue();
        if (!player->IsDead()) player->StartContinueWait();
    }
}

void BattleSceneManager::QuestContinueFlow(bool isLeader, bool isReopen) {
    if (!isLeader) {
        const auto* host = PlayerManager()->GetQuestUserDataByActorId(HostActorId());
        const std::string name(host ? host->UserData.uName : "");
        return BattleUI()->OpenNoButtonWindow(MessageText(waitForLeaderText, name), MessageText(waitForLeaderTitle),
                                              true);
    }
    const std::uint16_t cost = SystemDefine().QuestContinueCost;
    if (OwnCrystals() < cost) return SendQuestContinueCommand(false);
    const engine::Action askAgain = engine::Bind(this, [this] { QuestContinueFlow(true, true); });
    const engine::Action pay = engine::Bind(this, [this, askAgain] {
        Quest::Restand(engine::Bind(this,
                                    [this, askAgain](const Bytes& bytes) {
                                        if (TakePayment<Quest::QuestRestandResponse>(bytes))
                                            SendQuestContinueCommand(true);
                                        else askAgain();
                                    }),
                       nullptr);
    });
    BattleUI()->QuestContinueFlow(cost, pay, engine::Bind(this, [this] { SendQuestContinueCommand(false); }), askAgain,
                                  isReopen);
}

void BattleSceneManager::WorldContinueFlow(bool isReopen) {
    Ostravins::Master::WorldBattleList battle;
    Sheet<Ostravins::Master::WorldBattleList> sheet;
    if (!TryGetWorldBattleList(stageId, battle, sheet)) return;
    const engine::Action askAgain = engine::Bind(this, [this] { WorldContinueFlow(true); });
    const engine::Action pay = engine::Bind(this, [this, askAgain] {
        World::Revive(stageId,
                      engine::Bind(this,
                                   [this, askAgain](const Bytes& bytes) {
                                       if (!TakePayment<World::WorldReviveResponse>(bytes)) return askAgain();
                                       if (::Player* me = PlayerManager()->GetControlPlayer()) me->ExecuteRevive(true);
                                       ToMainBody();
                                   }),
                      nullptr);
    });
    BattleUI()->WorldReviveFlow(battle.GemToRevive, pay,
                                engine::Bind(this,
                                             [this] {
                                                 if (::Player* me = PlayerManager()->GetControlPlayer())
                                                     me->ReviveAtHome();
                                                 ToMainBody();
                                             }),
                                askAgain, isReopen);
}

void BattleSceneManager::SendQuestContinueCommand(bool isContinue) {
    ActionHistoryManager()->RegistContinueCommand(GameFrame(), isContinue);
}

// --- ways out

void BattleSceneManager::CallbackPushRetire() {
    ActionHistoryManager()->RegistBattleFinishCommand(GameFrame(), GameTime(), Finish::Retire);
    ChangePlayerMotionBattleFailed();
    inputLock = InputMask::Lock(InputMask::LockType::ConnectingImage);
}

void BattleSceneManager::CallbackBackToHome() {
    if (IsWorldMode() && !worldMapPassData.empty() && BattleUI()->GetWorldMapPassData(worldMapPassData))
        ActionHistoryManager()->RegistMappingDataUpdateCommand(GameFrame());
    ActionHistoryManager()->RegistBattleFinishCommand(GameFrame(), GameTime(), Finish::BackHome);
    if (::Player* me = PlayerManager()->GetControlPlayer()) me->IncrInvincibleCount();
    inputLock = InputMask::Lock(IsWorldMode() ? InputMask::LockType::NoneImage : InputMask::LockType::ConnectingImage);
    if (IsWorldMode()) RegisterBackHomeInstanceMessage();
}

void BattleSceneManager::RegisterBackHomeInstanceMessage() {
    isActiveBackHomeInstanceMsg = true;
    BattleUI()->HideLevelUp();  // what it has brought is read first
    BattleUI()->RegisterInstanceMessage(MessageText(leavingText), engine::Bind(this, [this] {
                                            if (curState == State::BattleUpdate)
                                                inputLock = InputMask::Lock(InputMask::LockType::ConnectingImage);
                                            isActiveBackHomeInstanceMsg = false;
                                        }));
}

void BattleSceneManager::EndTutorial() {
    if (auto* music = SoundPlayerBgm().Get()) music->FadeOut(tutorialFadeTime);
    CallbackBackToHome();
}

void BattleSceneManager::GoTitleByAPIError() {
    battleResult = BattleResultType::Error;
    BackToHome(false);
}

// --- what the room and the tutorial tell

void BattleSceneManager::OnEventBattleTime(float time) { BattleUI()->SetRemainSec(time); }

void BattleSceneManager::OnNoticeEvent(const Ostravins::NoticeEventSocketType& message) {
    BattleUI()->DisplayEventMessage(*this, message.EventType, {message.Params.begin(), message.Params.end()});
}

void BattleSceneManager::StartTutorialGuide(std::uint8_t pointId) {
    if (const ::Player* me = PlayerManager()->GetControlPlayer())
        BattleUI()->StartTutorialGuide(me->Object(), MapManager()->GetWorldEnemySpawnPosition(pointId));
}

void BattleSceneManager::ShowMissionClearResult(engine::Action onFinish) {
    if (auto* sounds = SoundPlayerBattle().Get()) sounds->Request(missionClearSound);
    BattleUI()->SetMissionClearResult(std::move(onFinish));
}
