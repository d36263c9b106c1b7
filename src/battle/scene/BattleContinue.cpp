#include "battle/scene/BattleContinue.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Clock.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/BattleRows.h"
#include "masterdata/QuestRows.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/OstravinsSocket.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

using Ostravins::BattleType;
using MainState = BattleSceneManager::MainState;
using namespace Ostravins::WebApi;

namespace {

constexpr std::int64_t mourningTime = 3 * engine::TicksPerSecond;  // before anybody is asked
constexpr const char *waitForLeaderText = "Msg_Battle_10025300", *waitForLeaderTitle = "Msg_Battle_10025200";

std::uint32_t OwnCrystals() {
    Container::Gem gems;
    Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
    return gems.Total();
}

/// Once the battle has gone, nobody is asked to pay for it again.
ErrorAction InBattle(BattleContinue* battle, const ErrorAction& failed) {
    return engine::Bind(battle, [failed](auto... why) { failed(why...); });
}

}  // namespace

void BattleContinue::ToMainBody() { bsm->SetCurMainState(MainState::Main); }

void BattleContinue::ToMainContinue() {
    bsm->SetCurMainState(MainState::Continue);
    stateEnterTime = AppDelegator::Instance()->ServerTime();
}

void BattleContinue::UpdateLogic() {
    const bool isQuest = BattleDataContainer::battleType == BattleType::Quest;
    const auto& players = bsm->PlayerManager()->GetActiveActors();
    if (bsm->CurMainState() == MainState::Main) BattleMainBodyLogic();
    else if (isQuest && std::ranges::none_of(players, [](const auto& one) { return one && one->NeedsContinue(); }))
        GoOnWithoutAnswer();
    else if (bsm->CurMainState() == MainState::Continue) BattleMainContinueLogic();
    else if (isQuest)
        for (const auto& player : players)  // some get up by themselves meanwhile
            if (player && player->CurState() == ::Player::State::Idle) player->StartContinueWait();
}

/// Whoever lay there for good has left.
void BattleContinue::GoOnWithoutAnswer() {
    if (bsm->CurMainState() == MainState::Asked) {
        bsm->BattleUI()->CloseCommonWindow();
        for (const auto& player : bsm->PlayerManager()->GetActiveActors()) {
            if (!player) continue;
            player->Protect();
            if (player->CurState() == ::Player::State::GeneralWait) player->FinishContinueWait();
        }
    }
    ToMainBody();
}

void BattleContinue::BattleMainBodyLogic() {
    if (BattleDataContainer::battleType != BattleType::Quest || bsm->PartyLife() > 0) return;
    // Who has joined late has not heard that a decision is pending. He sees somebody who doesn't get up by himself.
    if (std::ranges::any_of(bsm->PlayerManager()->GetActiveActors(), [](const ::Player* player) {
            return player && player->IsFallenForGood();
        }))
        ToMainContinue();
}

void BattleContinue::BattleMainContinueLogic() {
    const ::Player* me = bsm->PlayerManager()->GetControlPlayer();
    if (!me || AppDelegator::Instance()->ServerTime() < stateEnterTime + mourningTime) return;
    const bool isQuest = BattleDataContainer::battleType == BattleType::Quest;
    if (!BattleDataContainer::IsWorldMode() && (!isQuest || me->CurState() == ::Player::State::AreaChange)) return;
    bsm->SetCurMainState(MainState::Asked);
    if (!isQuest) return WorldContinueFlow(false);
    QuestContinueFlow(bsm->IsHostPlayer(), false);
    for (const auto& player : bsm->PlayerManager()->GetActiveActors()) {
        if (!player) continue;
        player->EndAutoHeal(false);
        player->ProtectUntilContinue();
        if (!player->IsDead()) player->StartContinueWait();
    }
}

void BattleContinue::OnLeaderChanged() {
    if (bsm->IsHostPlayer() && isWaitingForLeader && bsm->CurMainState() == MainState::Asked)
        bsm->BattleUI()->CloseCommonWindow(engine::Bind(this, [this] { QuestContinueFlow(true, false); }));
}

void BattleContinue::QuestContinueFlow(bool isLeader, bool isReopen) {
    isWaitingForLeader = !isLeader;
    if (!isLeader) {
        const auto* host = bsm->PlayerManager()->GetQuestUserDataByActorId(bsm->HostActorId());
        const std::string name =
            GameMessageUtil::GetReplaceRichTextString(host ? host->UserData().uName.Get() : "", "");
        return bsm->BattleUI()->OpenNoButtonWindow(
            MessageText(waitForLeaderText, name), MessageText(waitForLeaderTitle), true);
    }
    const std::uint16_t cost = bsm->SystemDefine().QuestContinueCost;
    if (OwnCrystals() < cost) return SendQuestContinueCommand(false);
    const engine::Action askAgain = engine::Bind(this, [this] { QuestContinueFlow(true, true); });
    const engine::Action pay = engine::Bind(this, [this, askAgain] {
        if (!IsRoomListening()) return askAgain();
        ServerCall::AskAndStore<Quest::QuestRestandResponse>(
            this, [this](auto received, auto failed) { Quest::Restand(received, InBattle(this, failed)); },
            [this, askAgain](const auto* answer) { answer ? SendQuestContinueCommand(true) : askAgain(); });
    });
    bsm->BattleUI()->QuestContinueFlow(
        cost, pay, engine::Bind(this, [this] { SendQuestContinueCommand(false); }), askAgain, isReopen);
}

void BattleContinue::WorldContinueFlow(bool isReopen) {
    Ostravins::Master::WorldBattleList battle;
    if (!BattleSceneManager::TryGetWorldBattleList(bsm->StageId(), battle)) return;
    const engine::Action askAgain = engine::Bind(this, [this] { WorldContinueFlow(true); });
    const engine::Action pay = engine::Bind(this, [this, askAgain] {
        if (!IsRoomListening()) return askAgain();
        ServerCall::AskAndStore<World::WorldReviveResponse>(
            this,
            [this](auto received, auto failed) { World::Revive(bsm->StageId(), received, InBattle(this, failed)); },
            [this, askAgain](const auto* answer) {
                if (!answer) return askAgain();
                if (::Player* me = bsm->PlayerManager()->GetControlPlayer()) me->ExecuteRevive(true);
                ToMainBody();
            });
    });
    bsm->BattleUI()->WorldReviveFlow(
        battle.GemToRevive, pay,
        engine::Bind(this,
                     [this] {
                         if (::Player* me = bsm->PlayerManager()->GetControlPlayer()) me->ReviveAtHome();
                         ToMainBody();
                     }),
        askAgain, isReopen);
}

/// Else nobody would get the life that he pays for.
bool BattleContinue::IsRoomListening() const {
    const auto* socket = bsm->Socket();
    return !socket || socket->IsJoined();
}

void BattleContinue::SendQuestContinueCommand(bool isContinue) {
    bsm->ActionHistoryManager()->RegistContinueCommand(bsm->GameFrame(), isContinue);
}
