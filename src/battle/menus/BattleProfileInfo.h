#pragma once

#include <cstdint>

#include "battle/players/RoomMembers.h"
#include "framework/CustomBehaviour.h"

class BattleSceneManager;
class ProfileUI;
namespace Ostravins {
enum class BattleFriendActionType : int;
}

/// Shows the profiles of the people in a battle, and invites them to the party.
class BattleProfileInfo : public Tavro::CustomBehaviour {
public:
    using UserInfo = PlayerManager_UserInfo;
    using User = UserInfo::User;
    using Medals = UserInfo::MedalList;
    using UserAction = engine::Callback<void(const User&)>;
    /// Told whether the profile was left by inviting the player.
    using CloseAction = engine::Callback<void(bool isPartyInvited)>;

    void Init(BattleSceneManager& hub) { bsm = &hub; }
    /// Nothing for somebody who isn't in the room.
    void Open(std::uint32_t viewerId);
    void SetUserInfo(const UserInfo& userInfo, CloseAction callback);
    void SetUserData(const User& user, const Medals& medals, CloseAction callback, UserAction resultCallback);
    void SetBattleFriendAction(const User& user, const Medals& medals, Ostravins::BattleFriendActionType type,
                               CloseAction callback, UserAction resultCallback);
    /// The member as he is now.
    void UpdateUserInfo();

private:
    ProfileUI& Fill(const User& user, const Medals& medals, CloseAction callback, UserAction resultCallback);
    bool CanInvite(const UserInfo& member) const;
    void PartyInviteCallback();
    void CloseBtnCallback(bool isInvited);
    void OnClosed();

    engine::Ref<BattleSceneManager> bsm;
    std::uint32_t shownActor = 0;  // who can be invited; 0: nobody
    bool isPartyInvited = false;
    CloseAction closeCallback;
    UserAction result;
};
