// What rises of the company in a battle: campaigns, missions, friends, parties and what enemies shout.

#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/InstanceWindowData.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/WorldPartyManager.h"
#include "engine/Strings.h"
#include "framework/AssetFileInfo.h"
#include "gameplay_common/BlockedPlayers.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/WorldCampaign.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionCommandData.h"
#include "realtime/SocialMessages.h"
#include "story/daily/DailyMissionManager.h"

using namespace Ostravins::Master;
using Ostravins::BattleFriendActionType;

namespace {

constexpr const char* rankUpTexts[] = {"Msg_Battle_10016000", "Msg_Battle_10016100", "Msg_Battle_10016200",
                                       "Msg_Battle_10016300"};
constexpr const char *friendRequestText = "Msg_Guild_10029400", *acceptText = "Msg_Guild_10029500",
                     *refuseText = "Msg_Guild_10029600";

}  // namespace

// --- campaigns bring more enemies into a world while the battle runs

void BattleSceneManager::OnResponseStartCampaign(std::span<const std::int32_t> campaignIds) {
    for (const std::int32_t id : campaignIds) OnStartWorldCampaign(static_cast<std::uint32_t>(id));
}

void BattleSceneManager::ReceiveCampaignCommand(const ActionCommandData& action) {
    if (static_cast<CampaignState>(action.BattleCampaignCommand.State) == CampaignState::Start)
        OnStartWorldCampaign(action.BattleCampaignCommand.CampaignId);
}

void BattleSceneManager::OnStartWorldCampaign(std::uint32_t campaignId) {
    const ::TableContainer& tables = *TableContainer();
    CampaignMasterData campaign;
    const auto rows = TableAccessorManager()->GetAccessor<WorldEnemyList>(Ostravins::TableDefines::WorldEnemyListCrc32);
    if (!rows || !tables.GetCampaignMasterData(campaignId, campaign)) return;
    std::vector<std::uint64_t> enemyIds;
    for (const std::uint32_t id : Ostravins::GetCampaignEnemies(tables, campaign, BattleDataContainer::QuestId))
        if (WorldEnemyList row; rows->FindUInt32(id, row))
            for (std::uint32_t level = row.MinLevel; level <= row.MaxLevel; ++level)
                AddAppearEnemyIds(row.EnemyId, level, enemyIds);
    if (!enemyIds.empty()) campaignEnemies.push_back(std::move(enemyIds));
}

/// One campaign's after the other's.
void BattleSceneManager::LoadCampaignEnemies() {
    if (campaignEnemies.empty()) return;
    const std::vector<std::uint64_t>& enemyIds = campaignEnemies.front();
    if (!hasPreLoads) {
        hasPreLoads = true;
        AddPreLoadAssetBundles(EnemyManager::GetResourceBundleInfos(enemyIds));
    }
    if (!IsDone()) return;
    EnemyManager()->SetupEnemyResources(preLoadAssetBundles, *TableAccessorManager(), enemyIds, {});
    PostInit();
    campaignEnemies.pop_front();
}

// --- missions and friends

void BattleSceneManager::DailyMissionClear(const ActionCommandData& action) {
    if (DailyMissionManager())
        DailyMissionManager()->ClearMission(action.DailyMissionClearCommand.MissionId, nullptr, false);
}

void BattleSceneManager::FriendRankUp(const ActionCommandData& action) {
    const command::FriendRankUpCommand& command = action.FriendRankUpCommand;
    const ::Player* player = PlayerManager()->GetActor(command.TargetActorId);
    if (!player) return;
    const FriendRank rank = OstravinsSharedUtil::GetFriendRankData(*TableContainer(), command.Point);
    const std::uint8_t former =
        OstravinsSharedUtil::GetFriendRankBonus(*TableContainer(), static_cast<std::uint8_t>(rank.Rank - 1));
    RegistCommonMessages(
        std::vector{MessageText(rankUpTexts[0], player->UserName()), MessageText(rankUpTexts[1]),
                    MessageText(rankUpTexts[2]), MessageText(rankUpTexts[3], int{former}, int{rank.ExpBonus})},
        true);
    if (auto* info = PlayerManager()->GetUserInfo(command.TargetActorId)) info->SetFriendPoint(command.Point);
}

void BattleSceneManager::OnReceiveFriendAction(const ActionCommandData& action) {
    const command::FriendActionCommand& command = action.FriendActionCommand;
    const std::uint32_t sender = command.OwnerActorId;
    const auto* info = IsWorldMode() ? PlayerManager()->GetUserInfo(sender) : nullptr;
    const auto* slot = IsWorldMode() ? nullptr : PlayerManager()->GetQuestUserDataByActorId(sender);
    if (!info && !slot) return;
    if (command.ActionType == BattleFriendActionType::Accept) return UpdateFriendState(areFriends, sender);
    if (command.ActionType == BattleFriendActionType::Refuse) return UpdateFriendState(areStrangers, sender);
    const std::uint32_t requester = info ? info->UserData.uID : slot->UserData.uID;
    if (command.ActionType != BattleFriendActionType::Request || IsBlockedPlayer(requester)) return;
    const auto answer = [&](BattleFriendActionType type) -> engine::Action {
        return engine::Bind(this, [this, type, user = info ? info->UserData : slot->UserData,
                                   medals = info ? info->Medals : slot->Medals] {
            BattleUI()->OpenProfileFriendAction(user, medals, type, nullptr, nullptr);
        });
    };
    const std::string name(info ? info->UserData.uName : slot->UserData.uName);
    InstanceWindowData window;
    window.SetNormalTwoBtn(MessageText(friendRequestText, GameMessageUtil::GetReplaceRichTextString(name, "")),
                           MessageText(acceptText), answer(BattleFriendActionType::Accept), MessageText(refuseText),
                           answer(BattleFriendActionType::Refuse));
    BattleUI()->RegisterInstanceWindow(window);
}

void BattleSceneManager::ReceiveBattleChat(const ActionCommandData& action) {
    BattleChatManager()->ReceiveBattleChat(*this, static_cast<std::uint32_t>(action.CommandOwenerId),
                                           action.BattleChatCommand);
}

// --- parties

void BattleSceneManager::OnUpdatePartyCondition(const ActionCommandData& action) {
    if (IsWorldMode()) return WorldPartyManager()->UpdatePartyCondition(action);
    const std::uint32_t leader = action.UpdatePartyConditionCommand.LeaderActorId;
    if (leader == HostActorId() || !PlayerManager()->GetQuestUserDataByActorId(leader)) return;
    OnHostChanged(static_cast<std::int32_t>(leader));
    // The one who was to decide on it has left.
    if (IsHostPlayer() && isContinueFlow)
        BattleUI()->CloseCommonWindow(engine::Bind(this, [this] { QuestContinueFlow(true, false); }));
}

void BattleSceneManager::WorldPartyOrder(const ActionCommandData& action) {
    if (IsWorldMode()) WorldPartyManager()->ReceivePartyOrder(action);
    else SetIsQuestRecruited(true);
}

void BattleSceneManager::OnResponseIntermediate(std::uint8_t playerIndex) {
    ::Player* player = PlayerManager()->GetControlPlayer();
    if (!player || !BattleDataContainer::IsIntermediatePlayer ||
        BattleDataContainer::battleType != Ostravins::BattleType::Quest)
        return;
    if (auto* slot = PlayerManager()->GetQuestUserDataByActorId(player->ActorId())) slot->Index = playerIndex;
    SetMyPlayerUI(*player, PlayerManager()->GetAllSkillTimeLine(), playerIndex + 1);
}

// --- enemies

void BattleSceneManager::OnRiseEnemySkill(const Enemy& enemy, std::uint32_t messageId, std::uint32_t dispTime,
                                          std::uint8_t priority, std::uint8_t messageType) {
    const ::Player* player = PlayerManager()->GetControlPlayer();
    MsgEnemySkill row;
    if (player && enemy.IsAffectToTarget(player->AreaId()) && TableContainer()->GetEnemySkillMessage(messageId, row))
        ShowEnemySkillMessage(row.jaValue(*TableContainer()->MsgEnemySkillAccessor()), dispTime, priority, messageType);
}
