#include "battle/scene/BattleCompany.h"

#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/InstanceWindowData.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleContinue.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/ShopRows.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/BattleFlowMessages.h"
#include "realtime/SocialMessages.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

using namespace Ostravins;

// --- they come and go

void BattleCompany::OnResponsePlayerJoin(const PlayerJoinBattleElementSocketType& message) {
    const auto actorNr = static_cast<std::uint32_t>(message.ActorNr);
    if (BattleDataContainer::IsWorldMode())
        bsm->PlayerManager()->WorldFindRoomMember(actorNr, static_cast<std::uint32_t>(message.ViewerId), nullptr);
    else bsm->BattleUI()->UpdatePlayerJoin(actorNr, true);
    joinedPlayerId.insert(actorNr);
}

void BattleCompany::OnKickPlayer(const KickPlayerSocketType& message) {
    const std::uint32_t viewer = message.TargetViewerId;
    // Every client hears every other one's: asked once, the server needs no second call.
    if (BattleDataContainer::battleType == BattleType::Raid || !kickedViewers.insert(viewer).second) return;
    const auto failed = engine::Bind(this, [this, viewer] { kickedViewers.erase(viewer); });
    const auto kicked = engine::Bind(this, [this, viewer](const WebApi::Reply& answer) {
        if (answer.IsRefused) kickedViewers.erase(viewer);  // he is still there
        else bsm->ActionHistoryManager()->RegistKickPlayerCommand(bsm->GameFrame(), viewer);
    });
    if (BattleDataContainer::IsWorldMode())
        WebApi::World::Kick(BattleDataContainer::WorldRoomNumber, viewer, kicked, failed);
    else WebApi::Quest::Kick(BattleDataContainer::QuestRoomNumber, viewer, kicked, failed);
}

// --- who leads

void BattleCompany::OnHostChanged() {
    if (!BattleDataContainer::IsWorldMode() && bsm->BattleUI()) bsm->BattleUI()->UpdatePartyMemberMenu();
}

void BattleCompany::OnUpdatePartyCondition(const ActionCommandData& action) {
    if (BattleDataContainer::IsWorldMode()) return bsm->WorldPartyManager()->UpdatePartyCondition(action);
    OnHostChanged();
    bsm->BattleContinue()->OnLeaderChanged();
}

// --- friends

void BattleCompany::FriendRankUp(const ActionCommandData& action) {
    const command::FriendRankUpCommand& command = action.FriendRankUpCommand;
    const ::Player* player = bsm->PlayerManager()->GetActor(command.TargetActorId);
    if (!player) return;
    const auto rank = OstravinsSharedUtil::GetFriendRankData(*bsm->TableContainer(), command.Point);
    const std::uint8_t former =
        OstravinsSharedUtil::GetFriendRankBonus(*bsm->TableContainer(), static_cast<std::uint8_t>(rank.Rank - 1));
    bsm->RegistCommonMessages(
        std::vector{
            MessageText("Msg_Battle_10016000", player->UserName()), MessageText("Msg_Battle_10016100"),
            MessageText("Msg_Battle_10016200"), MessageText("Msg_Battle_10016300", int{former}, int{rank.ExpBonus})},
        true);
    if (const std::uint32_t viewer = bsm->PlayerManager()->ViewerIdOf(command.TargetActorId))
        BattleDataContainer::UserOf(viewer).fPoint = command.Point;
}

void BattleCompany::OnReceiveFriendAction(const ActionCommandData& action) {
    const BattleFriendActionType type = action.FriendActionCommand.ActionType;
    const std::uint32_t sender = action.FriendActionCommand.OwnerActorId;
    if (type == BattleFriendActionType::Accept || type == BattleFriendActionType::Refuse)
        return UpdateFriendState(type, sender);
    if (type != BattleFriendActionType::Request) return;
    const auto* member = bsm->PlayerManager()->GetMember(sender);
    if (!member || IsBlockedPlayer(member->ViewerId)) return;
    const auto accept = engine::Bind(this, [this, viewer = member->ViewerId] { AcceptFriend(viewer, nullptr); });
    const auto refuse = engine::Bind(this, [this, viewer = member->ViewerId] { RefuseFriend(viewer); });
    const std::string name = GameMessageUtil::GetReplaceRichTextString(std::string(member->UserData().uName), "");
    InstanceWindowData window;
    window.SetNormalTwoBtn(MessageText("Msg_Guild_10029400", name), MessageText("Msg_Guild_10029500"), accept,
                           MessageText("Msg_Guild_10029600"), refuse);
    bsm->BattleUI()->RegisterInstanceWindow(window);
}

void BattleCompany::AcceptFriend(std::uint32_t viewerId, engine::Action answered) {
    friendAnswer.Accept(viewerId, engine::Bind(this, [this, viewerId, answered = std::move(answered)] {
                            if (IsFriend(viewerId)) bsm->OnFriendAction(BattleFriendActionType::Accept, viewerId);
                            answered();
                        }));
}

void BattleCompany::RefuseFriend(std::uint32_t viewerId) {
    friendAnswer.Refuse(viewerId, engine::Bind(this, [this, viewerId] {
                            bsm->OnFriendAction(BattleFriendActionType::Refuse, viewerId);
                        }));
}

void BattleCompany::UpdateFriendState(BattleFriendActionType action, std::uint32_t actorId) {
    const FriendDispType state =
        action == BattleFriendActionType::Request ? FriendDispType::Send
        : action == BattleFriendActionType::Accept
            ? FriendDispType::List
            : FriendDispType();
    auto* member = bsm->PlayerManager()->GetMember(actorId);
    if (!member) return;
    member->SetFriendState(static_cast<std::uint32_t>(state));
    if (BattleDataContainer::IsWorldMode())
        bsm->BattleUI()->SetFloatingObjRelationFlag(
            actorId, OstravinsBattleUtil::GetRelationFlag(*bsm->PlayerManager()->MyUserInfo(), *member));
}
