#include <algorithm>

#include "app/AppDelegator.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "battle/world/MapManager.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/BattleRows.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/SocialMessages.h"
#include "social/ChatMessageData.h"
#include "story/daily/DailyMissionManager.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Friend.h"

using namespace Ostravins;

namespace {

constexpr const char *tooLateText = "Msg_Battle_10012400", *isFullText = "Msg_Battle_10012500",
                     *okText = "Msg_Public_10000100", *recruitTitle = "Msg_Battle_10012300";

void RecoverAccount(const BattleSceneManager& bsm, const RecoverPlayerSocketType& message) {
    auto* account = Database::ClientDatabase::MyAccount();
    WebApi::Container::UserMain user;
    account->GetUserMain(user);
    user.fmID = message.FoodId;
    account->SetUserMain(user);
    if (bsm.DailyMissionManager()) {
        bsm.DailyMissionManager()->SetProgress(message.DailyMissionIds, message.DailyMissionProgress, true);
        bsm.BattleUI()->ResetDailyMission(bsm.DailyMissionManager()->MissionDataList(), false);
    }
    bsm.MapManager()->RecoverTreasureBox({message.TreasureBoxPointIds.begin(), message.TreasureBoxPointIds.end()});
    if (engine::List<WebApi::Container::Item> items = engine::Absent; account->GetItems(items)) {
        const std::size_t count = std::min(message.UsedSpItemIds.size(), message.UsedSpItemAmounts.size());
        for (std::size_t i = 0; i < count; ++i) {
            const auto item = std::ranges::find(items, message.UsedSpItemIds[i], &WebApi::Container::Item::iID);
            if (message.UsedSpItemIds[i] != 0 && item != items.end()) item->num = message.UsedSpItemAmounts[i];
        }
        account->SetItems(items);
    }
    bsm.BattleUI()->OnRecoverPlayer(static_cast<std::uint32_t>(message.ActorNr), message.Hp, message.Exp,
                                    {message.UsedPortableIds.begin(), message.UsedPortableIds.end()},
                                    {message.UsedPortableAmounts.begin(), message.UsedPortableAmounts.end()});
}

}  // namespace

// --- a player comes back

void BattleSceneManager::RecoverPlayer(const RecoverPlayerSocketType& message) {
    const auto actorId = static_cast<std::uint32_t>(message.ActorNr);
    PlayerManager()->LevelUp(actorId, message.DeltaLevel, message.BattlePower, true);
    ::Player* player = PlayerManager()->GetActor(actorId);
    if (player) player->RecoverParam(message);  // last: a level-up heals
    if (message.ActorNr == MyActorNr()) {
        RecoverAccount(*this, message);
        isRecoveredPlayer = true;
    }
    if (message.Hp > 0 || !player) return;
    player->ReceiveDestroyCommand(0);
    OnDeadPlayer(actorId, 0);
}

// --- a player is sent away, and others are looked for

void BattleSceneManager::WorldPartyOrder(const ActionCommandData& action) {
    if (IsWorldMode()) WorldPartyManager()->ReceivePartyOrder(action);
    else SetIsQuestRecruited(true);
}

void BattleSceneManager::JoinToParty(std::uint32_t actorId, std::uint16_t partyId) {
    ActionHistoryManager()->RegistWorldPartyOrderCommand(
        GameFrame(), static_cast<std::uint8_t>(PartyOrderType::Join), actorId, partyId);
}

void BattleSceneManager::SetQuestRecruited() {
    SetIsQuestRecruited(true);
    ActionHistoryManager()->RegistWorldPartyOrderCommand(
        GameFrame(), static_cast<std::uint8_t>(PartyOrderType::Recruit), 0, 0);
}

bool BattleSceneManager::CheckQuestRecruitable() {
    const bool isTooLate = QuestRemainTime() < static_cast<float>(SystemDefine().QuestRecruitableRemainTime);
    if (!isTooLate && PlayerManager()->GetActiveQuestMemberList().size() < PlayerManager::QuestPlayerMaxNum)
        return true;
    BattleUI()->OpenOneButtonWindow(MessageText(isTooLate ? tooLateText : isFullText), MessageText(okText), nullptr,
                                    MessageText(recruitTitle), true);
    return false;
}

void BattleSceneManager::WorldPlayerSearch(PlayerSearchCommandType commandType, std::uint32_t actorId,
                                           bool isSendCommand) {
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (!me) return;
    if (commandType == PlayerSearchCommandType::Finish) {
        me->FinishPlayerSearch();
        BattleUI()->RemoveSearchPlayerMinimapIcon(actorId);
        BattleUI()->SetFloatingObjPlayerSeartchTarget(actorId, false);
    } else {
        me->SetSearchTargetActorId(actorId);
    }
    if (isSendCommand) ActionHistoryManager()->RegistPlayerSearchCommand(GameFrame(), commandType, actorId);
}

// --- friends

void BattleSceneManager::UpdateFriendList(engine::Action onFinish) {
    friendCall->SendAndStore<WebApi::Friend::FriendListResponse>(
        this, [](auto received, auto failed) { WebApi::Friend::List(received, failed); },
        [onFinish](const auto* answer) {
            if (answer) onFinish();
        });
}

void BattleSceneManager::OnFriendAction(BattleFriendActionType type, std::uint32_t viewerId) {
    const PlayerManager_Member* member = PlayerManager()->GetQuestUserDataByViewerId(viewerId);
    if (IsWorldMode()) member = PlayerManager()->GetUserInfoByViewerId(viewerId);
    if (!member) return;
    const std::uint32_t actorId = member->ActorId;
    ActionHistoryManager()->RegistFriendActionCommand(
        GameFrame(), type, static_cast<std::uint32_t>(MyActorNr()), actorId);
    if (actorId != 0 && type != BattleFriendActionType::None) BattleCompany()->UpdateFriendState(type, actorId);
}

// --- what the player says

void BattleSceneManager::SendBattleChat(const std::string& message, std::int32_t messageHandle, std::uint32_t stampId,
                                        ChatTargetType targetType, std::uint32_t ownMessageId) {
    ActionHistoryManager()->RegistBattleChatCommand(GameFrame(), messageHandle, stampId, targetType, ownMessageId);
    const ::Player* me = PlayerManager()->GetControlPlayer();
    const auto* info = PlayerManager()->MyUserInfo();
    const auto entry = std::make_shared<ChatManager_MessageData>();
    entry->SetData(static_cast<std::uint32_t>(MyActorNr()), message, stampId, me ? me->UserName() : "",
                   AppDelegator::Instance()->ServerTime(),
                   OstravinsBattleUtil::GetRelationFlag(false, false, info && info->PartyId() != 0, false), targetType,
                   ownMessageId);
    BattleUI()->AddMessageChatLog(entry);
}

void BattleSceneManager::ReceiveBattleChat(const ActionCommandData& action) {
    BattleChatManager()->ReceiveBattleChat(
        *this, static_cast<std::uint32_t>(action.CommandOwenerId), action.BattleChatCommand);
}

// --- buttons of the target

void BattleSceneManager::CallbackLockonTargetOff() {
    if (::Player* me = PlayerManager()->GetControlPlayer()) me->LockOnTarget(nullptr);
}
void BattleSceneManager::CallbackChangeLockonTarget() {
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (!me || me->IsDead()) return;
    const bool hadTarget = me->LockOnTargetId() != 0;
    me->ChangeLockonTarget();
    if (!hadTarget && me->LockOnTargetId() == 0) EnemySkillMessageDraw::Hint(*this, MessageText("Msg_Battle_10028601"));
}
