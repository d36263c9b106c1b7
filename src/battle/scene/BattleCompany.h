#pragma once

#include <cstdint>
#include <set>

#include "social/friend/FriendAnswer.h"

class BattleSceneManager;
struct ActionCommandData;
namespace Ostravins {
enum class BattleFriendActionType : int;
struct KickPlayerSocketType;
struct PlayerJoinBattleElementSocketType;
}

/// What becomes of the others in a battle: they come and go, lead, are sent away, and make friends with the player.
class BattleCompany : public engine::Referable {
public:
    explicit BattleCompany(BattleSceneManager& bsm) : bsm(&bsm) {}
    void OnResponsePlayerJoin(const Ostravins::PlayerJoinBattleElementSocketType& message);
    bool HasJoined(std::uint32_t actorId) const { return joinedPlayerId.contains(actorId); }
    void OnLeave(std::uint32_t actorId) { joinedPlayerId.erase(actorId); }
    void OnKickPlayer(const Ostravins::KickPlayerSocketType& message);
    void OnHostChanged();
    void OnUpdatePartyCondition(const ActionCommandData& action);

    void FriendRankUp(const ActionCommandData& action);
    void OnReceiveFriendAction(const ActionCommandData& action);
    /// The player's yes or no to a request, of which the other one hears. `answered` runs when the lists have changed.
    void AcceptFriend(std::uint32_t viewerId, engine::Action answered);
    void RefuseFriend(std::uint32_t viewerId);
    /// By what one of the two has done.
    void UpdateFriendState(Ostravins::BattleFriendActionType action, std::uint32_t actorId);

private:
    engine::Ref<BattleSceneManager> bsm;
    FriendAnswer friendAnswer;
    std::set<std::uint32_t> joinedPlayerId, kickedViewers;
};
