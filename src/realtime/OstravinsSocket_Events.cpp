#include <fmt/format.h>

#include <stdexcept>

#include "battle/scene/BattleDataContainer.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SocketConstants.h"

namespace Ostravins::Relay {

using Keys = SocketConstants;

namespace {

/// A value of another type ends the handling of its event.
template <class T>
const T* Get(const Parameters& parameters, std::uint8_t key) {
    const T* value = nullptr;
    if (!Read(parameters, key, value))
        throw std::runtime_error(fmt::format("an event's value {} has another type", key));
    return value;
}

template <class T>
engine::List<T> GetList(const Parameters& parameters, std::uint8_t key) {
    const auto* values = Get<std::vector<T>>(parameters, key);
    if (!values) return engine::Absent;
    engine::List<T> list(values->size());
    std::ranges::copy(*values, list.begin());
    return list;
}

OstravinsSocket::Actors GetActors(const Parameters& parameters) {
    const auto* records = Get<std::vector<CustomValue>>(parameters, Keys::EvActors);
    if (!records) return engine::Absent;
    OstravinsSocket::Actors actors(records->size());
    std::ranges::transform(*records, actors.begin(), &OstravinsSocket::OstravinsSyncPacketDeserializeFunction);
    return actors;
}

/// Callbacks may replace themselves while they run.
template <class Signature, class... A>
void Run(const engine::Callback<Signature>& callback, A&&... arguments) {
    const auto kept = callback;
    kept(std::forward<A>(arguments)...);
}

}  // namespace

template <class T>
T OstravinsSocket::GetHashValue(const Parameters& parameters, std::uint8_t key) {
    const T* value = Get<T>(parameters, key);
    return value ? *value : T{};
}

CustomValue OstravinsSocket::OstravinsSyncPacketSerializeFunction(const ActorSocketType& record) {
    return {Keys::ActorSocketType, record.Serialize()};
}

ActorSocketType OstravinsSocket::OstravinsSyncPacketDeserializeFunction(const CustomValue& value) {
    if (value.Type != Keys::ActorSocketType) throw std::runtime_error("an actor's record has another type");
    return ActorSocketType(value.Bytes);
}

void OstravinsSocket::ReadyBattleScene(RoomFrame clientRoomFrame, std::uint8_t actorState,
                                       std::uint8_t actorAnimationNo, std::int16_t actorAnimationFrameNo,
                                       std::int32_t arrivalFrame, std::int64_t viewerId, engine::Vec3 targetPosition,
                                       BattleJoinType joinType) {
    ActorSocketType record;
    record.RoomFrame = clientRoomFrame;
    record.ActorState = actorState;
    record.ActorAnimationNo = actorAnimationNo;
    record.ActorAnimationFrameNo = actorAnimationFrameNo;
    record.ArrivalFrame = arrivalFrame;
    record.TargetPosition = targetPosition;
    record.ViewerId = viewerId;
    record.JoinType = joinType;
    RaiseEvent(Keys::EvReadyBattleScene, {{Keys::EvActor, OstravinsSyncPacketSerializeFunction(record)}});
    Await(Keys::EvReadyBattleScene);
}

void OstravinsSocket::SyncBattleScene(std::vector<std::uint8_t> sendBytes, bool isRaidOpenDoor) {
    Parameters data{{Keys::EvSyncBlob, std::move(sendBytes)}};
    if (isRaidOpenDoor) data[Keys::EvOpenDoor] = 0;
    RaiseEvent(Keys::EvSyncBattleScene, std::move(data));
}

void OstravinsSocket::StartBattle(bool isChangeRoomStatus) {
    if (isChangeRoomStatus) SetRoomProperties({{RoomGameStatusKey, 1}});
    RaiseEvent(Keys::EvStartBattle, {});
    Await(Keys::EvStartBattle);
}

void OstravinsSocket::OnLobbyAction(std::uint8_t type, std::uint32_t actorId, const engine::List<std::int32_t>& param) {
    Value parameters;
    if (!param.IsAbsent()) parameters = std::vector<std::int32_t>(param.begin(), param.end());
    RaiseEvent(Keys::EvLobbyAction, {{Keys::EvLobbyActionOwnerId, static_cast<std::int32_t>(actorId)},
                                     {Keys::EvLobbyActionType, type},
                                     {Keys::EvLobbyActionParam, std::move(parameters)}});
}

void OstravinsSocket::OnCheckBattleRecovery(std::uint32_t) { RaiseEvent(Keys::EvCheckBattleRecovery, {}); }

void OstravinsSocket::OnEvent(const EventData& event) {
    const auto sender = GetHashValue<std::int32_t>(event.Parameters, Wire::ActorNr);
    const auto find = [&]() -> std::shared_ptr<Player> {
        const SocketRoom* room = LocalRoom();
        const auto at = room ? room->Players.find(sender) : decltype(room->Players.end()){};
        return room && at != room->Players.end() ? at->second : nullptr;
    };
    // Who leaves is known before the event, who joins after it.
    std::shared_ptr<Player> player = sender >= 1 ? find() : nullptr;
    ProcessEvent(event);
    if (sender >= 1 && !player) player = find();
    if (sender != 0 && !player)
        return engine::LogWarning(
            fmt::format("{} ev. We didn't find a originating player for actorId: {}", event.Code, sender));
    Handle(event, sender, dynamic_cast<SocketPlayer*>(player.get()));
    if (event.Code != Keys::EvReadyBattleScene && event.Code != Keys::EvSyncBattleScene)
        engine::LogInfo(fmt::format("ONEVENT - {}, {}", sender, event.Code));
}

void OstravinsSocket::Handle(const EventData& event, std::int32_t sender, SocketPlayer* player) {
    switch (event.Code) {
        case Keys::EvReadyBattleScene: return HandleReady(event.Parameters, sender);
        case Keys::EvSyncBattleScene: return HandleSync(event.Parameters, sender);
        case Keys::EvStartBattle: return HandleStart(event.Parameters);
        case Keys::EvLobbyAction: return HandleLobbyAction(event.Parameters, sender);
        case Keys::EvCheckBattleRecovery:
            if (OnResponseCheckBattleRecovery)
                Run(OnResponseCheckBattleRecovery, GetHashValue<bool>(event.Parameters, Keys::EvBattleRecoverable));
            return;
        case Wire::EvPropertiesChanged: return Run(OnEventPropertiesChanged);
        case Wire::EvLeave:
            if (player) Run(OnEventLeave, *player);
            return;
        case Wire::EvJoin:
            if (player) Run(OnEventJoin, *player);
            return;
        default: return;
    }
}

void OstravinsSocket::HandleReady(const Parameters& parameters, std::int32_t sender) {
    SetRoomCreatedServerUtcFrame(GetHashValue<std::int64_t>(parameters, Keys::EvRoomCreatedUtcFrame));
    BattleReadyInfo info;
    info.ServerFrame = RoomCreatedServerUtcFrame();
    info.RoomFrame = RoomFrame{GetHashValue<std::int32_t>(parameters, Keys::EvRoomFrame)};
    info.RandSeed = GetHashValue<std::int32_t>(parameters, Keys::EvSeed);
    info.StartTime = GetHashValue<std::int64_t>(parameters, Keys::EvStartTime);
    SetHostActorNr(GetHashValue<std::int32_t>(parameters, Keys::EvHostActorId));
    Run(OnEventReadyBattleScene, info);
    Run(OnHostChanged, HostActorNr());
    if (OnEventIntermediate) Run(OnEventIntermediate, GetHashValue<std::uint8_t>(parameters, Keys::EvPartyMemberId));
    Run(OnEventSyncBattleScene, sender, GetList<std::uint8_t>(parameters, Keys::EvSyncBlob), info.RoomFrame,
        GetActors(parameters));
    Run(OnEventStartCampaign, GetList<std::int32_t>(parameters, Keys::EvCampaigns));
}

void OstravinsSocket::HandleSync(const Parameters& parameters, std::int32_t sender) {
    const RoomFrame frame{GetHashValue<std::int32_t>(parameters, Keys::EvRoomFrame)};
    Run(OnEventSyncBattleScene, sender, GetList<std::uint8_t>(parameters, Keys::EvSyncBlob), frame,
        GetActors(parameters));
    if (const float* time = Get<float>(parameters, Keys::EvOpenDoor)) Run(OnEventBattleTime, *time);
    const auto* error = Get<std::int32_t>(parameters, Keys::EvErrorCode);
    if (!error) return;
    SetRelayErrorCode(static_cast<::RelayErrorCode>(*error));
    engine::LogError(fmt::format("relay errorCode {}", *error));
    if (const auto* text = Get<std::string>(parameters, Keys::EvErrorMsg)) engine::LogError("relay errorMsg " + *text);
    CallDisconnect();
}

void OstravinsSocket::HandleStart(const Parameters& parameters) {
    if (GetHashValue<std::int32_t>(parameters, Keys::EvActor) > 0) {
        const auto get = [&](std::uint8_t key) { return GetHashValue<std::int32_t>(parameters, key); };
        BattleDataContainer::BattleSyncSettings = {
            get(Keys::EvPlayerSyncNum),       get(Keys::EvEnemySyncNum),         get(Keys::EvBossSyncNum),
            get(Keys::EvBuildingSyncNum),     get(Keys::EvSMonsterSyncNum),      get(Keys::EvOstravinSyncNum),
            get(Keys::EvEnemySyncDistanceIn), get(Keys::EvEnemySyncDistanceOut), get(Keys::EvEnemyDesyncDistance)};
    }
    Run(OnEventStartBattle);
    SetIsLobby(false);
}

void OstravinsSocket::HandleLobbyAction(const Parameters& parameters, std::int32_t sender) {
    if (!OnEventLobbyAction) return;
    const auto action = GetHashValue<std::uint8_t>(parameters, Keys::EvLobbyActionType);
    // A member can name anybody as the one who acts; the relay knows who it was.
    const auto named = GetHashValue<std::int32_t>(parameters, Keys::EvLobbyActionOwnerId);
    const auto owner = static_cast<std::uint32_t>(sender != 0 ? sender : named);
    const auto list = GetList<std::int32_t>(parameters, Keys::EvLobbyActionParam);
    if (action == static_cast<std::uint8_t>(SocketConstants::LobbyAction::HostChange) && !list.empty()) {
        // The room itself names its host; a member must not take it over from another one. What all know already, a
        // hundred players would tell each other a hundred times.
        const std::int32_t host = HostActorNr();
        if (host != list[0] && (sender == 0 || host == 0 || host == sender)) SendSetRoomOwener(list[0]);
    }
    Run(OnEventLobbyAction, action, owner, list);
}

}  // namespace Ostravins::Relay
