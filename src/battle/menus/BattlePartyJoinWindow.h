#pragma once

#include <cstdint>
#include <span>

#include "battle/players/RoomMembers.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleSceneManager;
class FlipButton;
class PartyPlayerInfo;

/// Whether to join a party, whose members it shows.
class BattlePartyJoinWindow : public Tavro::CustomBehaviour {
public:
    using UserInfo = PlayerManager_UserInfo;
    /// With what the window was opened for.
    using ChoiceAction = engine::Callback<void(int index, const UserInfo&)>;

    void Init(BattleSceneManager& bsm, ChoiceAction joinCallback, ChoiceAction cancelCallback);
    void SetMember(std::span<const UserInfo* const> userInfos);
    void Open(int forIndex, const UserInfo& forUser);
    void Close();

private:
    void Choose(const ChoiceAction& callback);

    PART(engine::Image, background, ".");
    PART(engine::Text, titleText);
    PART(engine::Text, mainMsgText);
    PART(engine::SceneObject, partyInfoRoot);
    PART(FlipButton, cancelBtn);
    PART(FlipButton, joinBtn);
    FIELD(std::uint32_t, ClickSEID, 1100120);
    engine::Ref<PartyPlayerInfo> partyPlayerInfo;
    int index = 0;
    UserInfo userInfo;
};

/// A member in a list: opens his profile, and lets the host send him away.
class PlayerInfoButton : public Tavro::CustomBehaviour {
public:
    using UserData = PlayerManager_UserInfo::User;
    using UserJobs = PlayerManager_UserInfo::Jobs;
    using Medals = PlayerManager_UserInfo::MedalList;
    using ProfileAction = engine::Callback<void(const UserData&, const UserJobs&, const Medals&)>;
    using KickAction = engine::Callback<void(const UserData&)>;

    void SetUp(const UserData& user, const UserJobs& userJobs, const Medals& userMedals);
    void SetActiveKickButton(bool isHost);
    PROPERTY(ProfileAction, toProfile)
    PROPERTY(KickAction, toKick)

private:
    PART(FlipButton, button);
    PART(FlipButton, kickButton, engine::Optional);
    UserData userData;
    UserJobs jobs;
    Medals medals;
};
