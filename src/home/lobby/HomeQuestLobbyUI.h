#pragma once

#include <map>

#include "home/lobby/QuestLobbyBase.h"
#include "realtime/SocketConstants.h"
#include "social/party/LobbyRoom.h"

class BattleInstanceMessageController;
class BattleInstanceWindowController;
class ChatManager;
class HomeQuestPartyRecruit;
namespace Ostravins {
enum class FriendSendType : std::uint32_t;
}

/// The room in which up to four players gather for a quest. Who is there comes from the relay, what they are like from
/// the game server, which is asked anew whenever somebody comes, goes or changes clothes.
class HomeQuestLobbyUI : public QuestLobbyBase {
public:
    using LobbyAction = Ostravins::SocketConstants::LobbyAction;
    using FriendSendType = Ostravins::FriendSendType;
    using Parameters = engine::List<std::int32_t>;
    using Members = LobbyRoom::Members;

    HomeQuestLobbyUI();
    ~HomeQuestLobbyUI() override;

    // --- the screen (HomeQuestLobbyUI.cpp)
    /// Without jobs nothing is said yet. `isChange` tells the room as well.
    void SetRecruit(const RecruitInfo& info, bool isChange);
    /// The other window over the lobby, once.
    void CreateRecruit(const engine::Template& recruit);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnBackKey();
    void AllButtonActive(bool isActive) override;
    void OnEnabled();

    // --- who is there (HomeQuestLobbyUI_Members.cpp)
    void UpdatePlayers(bool isForceUpdate);
    int GetViewerIdToActorIndex(std::uint32_t viewerId) const override;
    bool IsActor(int actorId) const { return GetActorIdToViewerId(actorId) != unknown; }
    bool IsInRoom(std::uint32_t viewerId) const;
    /// 1 for who isn't there, here and the other way round.
    std::uint32_t GetActorIdToViewerId(int actorId) const;
    int GetViewerIdToActorId(std::uint32_t uID) const;
    bool GetUserData(std::uint32_t uID, UserData& data) const;
    /// 0 while there is none.
    int GetRoomOwener() const;
    bool IsRoomOwener() const;
    /// Until the room names somebody, who has made it leads.
    bool IsHost() const override;
    bool CheckReady() const;

    // --- what they do to each other (HomeQuestLobbyUI_Actions.cpp)
    void OnReceiveLobbyAction(std::uint8_t type, std::uint32_t actorId, const Parameters& param);
    void ToKick(std::uint32_t actorId) override;
    void FrinedRequestAction(std::uint32_t viewerId) override;

    // --- the ways in and out of the room (HomeQuestLobbyUI_Room.cpp)
    void ReleaseRoom();
    void ReturnUI(bool disconnect) override;

private:
    using Player = LobbyRoom::Player;
    using Players = LobbyRoom::Players;
    struct LobbyActionData {
        std::uint8_t type;
        std::uint32_t actorId;
        Parameters param;
    };

    // --- the screen
    void SetTexts();
    void SetUpButtons();
    void SetButton(bool isRoomHost);
    static void SendChangeRecruit(const RecruitInfo& info);
    void OpenRecruit();
    void CloseRecruit();
    /// Until the first roster is there, and while the player is ready, most of them don't answer.
    void SetButtonsUsable(bool isUsable);
    void SetMyReady(bool isReady);
    void CheckRealityConfirm();
    void OnInstanceMessage(const std::string& message, engine::Action callback);
    using HomeBaseUI::OpenWindow;
    void OpenWindow(const std::string& text, engine::Action closed);

    void OnProfileClosed(const UserData& data) override;
    void OnDressing() override;
    void OnMyselfChanged() override;
    /// The others have another name of him, or reckon without his meal.
    bool IsKnownOtherwise() const;

    // --- who is there
    static constexpr std::uint32_t unknown = 1;
    /// As the relay counts now: after a break it may have given another number.
    static int MyActorId();
    void SetRecruitInfo(const Socket& socket, bool isChange);
    void ForgetPlayers(const Players& gone);
    void OnMembers(const Members* answer, const Players& before);
    void ShowMembers(const Members& answer, const Players& before);
    void FreeSeat(std::size_t seat);
    void SeatMember(std::size_t seat, const Members& answer, const std::vector<PlayerAvatarData>& looks);
    bool IsCheckCreateAvatar(const std::vector<PlayerAvatarData>& looks, std::size_t seat) const;
    /// What the players themselves tell the room.
    void ShowStatus(HomeQuestLobbyPlayerFloating& plate);

    // --- what they do to each other
    void OnLobbyAction(LobbyAction type, const Parameters& param);
    void Leave();
    void RoomLeave(std::uint32_t actorId);
    /// Until the player is back in the lobby.
    void AddActionData(std::uint8_t type, std::uint32_t actorId, const Parameters& param);
    void OnEnableLobbyAction();
    void FollowHost();
    void OnHostChange();
    void OnKickPlayerAction(int actorId);
    void RemoveLost(std::uint32_t viewerId);
    void KickReceive() { LeaveLobby(Exit::Kicked); }
    void TellKick();
    void TellAbsence();

    // --- friends (HomeQuestLobbyUI_Friends.cpp)
    void TellFriends(const Players& before, const std::string& newest);
    void ShowFriends();
    void OnFriendRequestAction(int actorId);
    void OnFriendFriendApproval(std::uint32_t uID);
    void OnFriendRequest(std::uint32_t actorId);
    void OnFriendApproval(std::uint32_t actorId);
    void FriendSend(std::uint32_t viewerId, FriendSendType type);
    bool IsLimitFriendCount() const;

    // --- the ways in and out of the room
    void EnterRoom();
    void ComeBack();
    void SendFoodMenu();
    void PublishStatus();
    void TellOfMyself();
    /// The battle has begun without him.
    bool IsLate() const;
    ReadyType MyStatus() const;
    void ToGame();
    enum class Exit { Left, Lost, Kicked };
    void LeaveLobby(Exit why);
    void EndRoom(Exit why);
    void ReturnOutObj(bool isToQuests);

    PART(FlipButton, toQuestButton);
    PART(FlipButton, toReady);
    PART(FlipButton, toPrepared);
    PART(FlipButton, releaseRoom);
    PART(FlipButton, leaveRoom);
    PART(engine::Text, playerCountTitle);
    PART(engine::Text, playerCount);
    PART(engine::Text, lockTitle);
    PART(engine::Text, lockText);
    PART(engine::Text, conditionTitle);
    PART(engine::Text, condition);
    PART(engine::Text, jobTitle);
    PART(engine::Text, jobComp);
    PART(engine::Text, levelTitle);
    PART(engine::Text, levelRest);
    PART(ChatManager, chatManager);
    PART(BattleInstanceMessageController, instanceMsgCtl);
    PART(BattleInstanceWindowController, instanceWindowCtrl);
    PART(engine::SceneObject, recruitPage);

    engine::Ref<HomeQuestPartyRecruit> PartyRecruit;

    RecruitInfo recruitInfo;

    std::vector<PlayerAvatarData> avatarDatas;     // by seat, of the figures that stand there
    std::vector<LobbyActionData> lobbyActionData;  // what came while the player was in another screen
    std::vector<std::string> unread;               // news that came while a window lay over the lobby

    ServerCall friendCall;
    bool hasLead = false;  // as far as the player has been told
    bool isStart = false;  // the server has told once who is there
    int questions = 0;     // of others to the player: nobody is taken into the battle while he answers
    bool needSendFoodMenu = false, sendedFoodMenu = false;
};
