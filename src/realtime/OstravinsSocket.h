#pragma once

#include "engine/List.h"
#include "engine/Math.h"
#include "gameplay_common/RecruitInfo.h"
#include "realtime/ActorSocketType.h"
#include "realtime/BattleReadyInfo.h"
#include "realtime/RelayManager.h"
#include "realtime/SocketRoom.h"
#include "realtime/TimeKeeper.h"

enum class BattleJoinType : int;

struct SocketConstantsOld {
    static constexpr const char* MapProp = "m";
    static constexpr const char* GridSizeProp = "s";
    enum class MapType : int { Forest, Town, Sea };
};

enum class RelayErrorCode : int {
    None = 0,
    FileError = 100,
    MasterNotFoundError = 101,
    PlayerError = 200,
    ActorNrNumberingError = 201,
    ActorNrNotFoundError = 202,
    RecoverPlayerDataNotFoundError = 203,
    RedisDataNotFoundError = 204,
    CalcError = 300,
    OtherError = 400,
    RedisConnectionError = 402,
    ConnectionError = 403,
    BattleAleadyFinishError = 500,
    DisconnectError = 600
};

namespace Ostravins::Relay {

/// As that member tells it himself; 0: unknown.
std::int64_t ViewerIdOf(const Player& player);

/// The game's client of the relay: rooms with the game's properties, and its events. It lives for the whole run and
/// calls its callbacks from UpdateLoop.
class OstravinsSocket : public Quon::Sys::RelayManager::Socket {
public:
    using MapType = SocketConstantsOld::MapType;
    using BattleReadyInfo = BattleSceneManager_BattleReadyInfo;
    using Actors = engine::List<ActorSocketType>;
    using EventPlayerListChangeDelegate = engine::Callback<void(SocketPlayer&)>;

    static constexpr const char *RoomGameStatusKey = "GameStatus", *RoomActorJobsKey = "RoomActorJobIds",
                                *SetRoomOwener = "SetRoomOwener";
    static constexpr const char *RoomReadyStatusKey = "ReadyStatus", *RoomCreateAvatorKey = "CreateAvator";
    static constexpr const char *FoodEffectStatusKey = "FoodEffect", *AlreadyAteKey = "AlreadyAteFood";
    static constexpr const char *RecruitConditionKey = "RecruitCondition", *RecruitJobTypeKey = "RecruitJobType";
    static constexpr const char *RecruitLevelCapKey = "RecruitLevelCap", *RecruitRoomLockKey = "RecruitRoomLock";
    static constexpr const char *RecruitPasswardKey = "RecruitPassward", *RecruitCommentKey = "RecruitComment";
    static constexpr const char* ActorViewerIdKey = "ViewerId";
    static constexpr const char* RoomPropsInLobby[] = {
        SocketConstantsOld::MapProp, SocketConstantsOld::GridSizeProp, RoomGameStatusKey, RoomActorJobsKey};

    OstravinsSocket() : OstravinsSocket("", "", "", "") {}
    OstravinsSocket(const std::string& masterServerAddress, const std::string& appId, const std::string& gameVersion,
                    const std::string& nickName);

    // Connection
    bool CallConnect(const std::string& masterServerAddress, const std::string& roomName, const std::string& appId,
                     const std::string& appVersion, const std::string& nickName, std::int64_t viewerId);
    bool CallReconnectToGameServer();
    void CallDisconnect();
    void ResetError() { SetRelayErrorCode(::RelayErrorCode::None); }
    void UpdateLoop() override;
    std::string GetStateStr() const override;

    TimeKeeper DispatchInterval{10}, SendInterval{100}, MoveInterval{500}, UpdateOthersInterval{500};
    PROPERTY(bool, SendReliable, true)
    PROPERTY(bool, IsLobby, false)
    PROPERTY(float, heartBeatTime, 0)  // seconds since the last one
    PROPERTY(std::string, latestAuthToken)
    PROPERTY(std::int64_t, viewerId, 0)
    PROPERTY(std::string, RoomName)
    PROPERTY(std::uint8_t, RoomMemberMaxNum, 4)  // of a room that this client makes
    PROPERTY(::RelayErrorCode, RelayErrorCode, ::RelayErrorCode::None)

    // Rooms and players
    void CreateOstravinsRoom(const std::string& roomName, MapType maptype, std::int32_t gridSize);
    SocketRoom* LocalRoom() const { return dynamic_cast<SocketRoom*>(CurrentRoom()); }
    SocketPlayer* LocalPlayer() const { return dynamic_cast<SocketPlayer*>(Me()); }
    std::int32_t GridSize() const { return LocalRoom() ? LocalRoom()->GridSize() : SocketRoom::GridSizeDefault; }
    void SendSetRoomOwener(std::int32_t roomOwenerId);
    /// Who leads: the room's properties name him. 0 while nobody does, and outside of a room.
    std::int32_t HostActorNr() const;
    /// The room has said so in other words.
    void SetHostActorNr(std::int32_t host);
    void SendMyStatusAtRoom(std::int32_t actorNr, std::int64_t viewerId, std::int32_t isReady);
    void SendCreateNewAvator(std::int32_t actorNr, std::int64_t viewerId, bool isCreate);
    void SendMyFoodMenu(std::int32_t actorNr, std::int64_t viewerId, std::uint16_t foodId, bool alreadyAte);
    /// Always those of the local player.
    void SetCustomPropertiesOfActor(std::int32_t actorNr, const Properties& propertiesToSet);
    void SendRecruit(const RecruitInfo& info);
    /// What the room lacks stays as it is; what has another type ends the reading.
    void GetRecruit(RecruitInfo& info) const;
    void UpdateInterestGroups();
    void SetUseInterestGroups(bool useGroups);
    bool UseInterestGroups() const { return useInterestGroups; }
    PROPERTY(std::int32_t, MyActorNr, 0)
    PROPERTY(std::int64_t, RoomCreatedServerUtcFrame, 0)

    // Events
    void ReadyBattleScene(RoomFrame clientRoomFrame, std::uint8_t actorState, std::uint8_t actorAnimationNo,
                          std::int16_t actorAnimationFrameNo, std::int32_t arrivalFrame, std::int64_t viewerId,
                          engine::Vec3 targetPosition, BattleJoinType joinType);
    void SyncBattleScene(std::vector<std::uint8_t> sendBytes, bool isRaidOpenDoor);
    void StartBattle(bool isChangeRoomStatus);
    void OnLobbyAction(std::uint8_t type, std::uint32_t actorId, const engine::List<std::int32_t>& param);
    void OnCheckBattleRecovery(std::uint32_t viewerId);

    static CustomValue OstravinsSyncPacketSerializeFunction(const ActorSocketType& record);
    static ActorSocketType OstravinsSyncPacketDeserializeFunction(const CustomValue& value);
    /// The key's value, or none of it when the key is absent. Throws when it has another type.
    template <class T>
    static T GetHashValue(const Parameters& parameters, std::uint8_t key);

    engine::Callback<void(const BattleReadyInfo&)> OnEventReadyBattleScene;
    engine::Callback<void(std::int32_t sender, const engine::List<std::uint8_t>& blob, RoomFrame, const Actors&)>
        OnEventSyncBattleScene;
    engine::Action OnEventStartBattle;
    engine::Callback<void(std::int32_t)> OnHostChanged;
    engine::Callback<void(StatusCode)> OnError;
    engine::Callback<void(float)> OnEventBattleTime;
    engine::Callback<void(const engine::List<std::int32_t>&)> OnEventStartCampaign;
    engine::Callback<void(std::uint8_t)> OnEventIntermediate;
    engine::Callback<void(std::uint8_t action, std::uint32_t owner, const engine::List<std::int32_t>& parameters)>
        OnEventLobbyAction;
    engine::Callback<void(bool)> OnResponseCheckBattleRecovery;
    engine::Action OnEventPropertiesChanged, OnResponsePropertiesChanged;
    EventPlayerListChangeDelegate OnEventJoin, OnEventLeave;

protected:
    void OnStateChanged(ClientState state) override;
    void OnStatusChanged(StatusCode status, bool wasInRoom) override;
    void OnOperationResponse(const OperationAnswer& answer) override;
    void OnEvent(const EventData& event) override;
    std::shared_ptr<Player> CreatePlayer(const std::string& actorName, std::int32_t actorNumber, bool isLocal,
                                         const Properties& actorProperties) override;
    std::shared_ptr<Room> CreateRoom(const std::string& roomName, const RoomOptions& opt) override;

private:
    void Handle(const EventData& event, std::int32_t sender, SocketPlayer* player);
    void HandleReady(const Parameters& parameters, std::int32_t sender);
    void HandleSync(const Parameters& parameters, std::int32_t sender);
    void HandleStart(const Parameters& parameters);
    void HandleLobbyAction(const Parameters& parameters, std::int32_t sender);

    bool useInterestGroups = true;
};

}  // namespace Ostravins::Relay
