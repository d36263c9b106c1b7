#include "realtime/OstravinsSocket.h"

namespace Ostravins::Relay {

namespace {

const char* NameOf(SocketConstantsOld::MapType type) {
    static constexpr const char* names[] = {"Forest", "Town", "Sea"};
    return names[static_cast<int>(type)];
}

/// False when a value is there, but of another type.
template <class Stored, class Field>
bool Take(const Properties& properties, const char* key, Field& field) {
    const Stored* value = nullptr;
    if (!Read(properties, key, value)) return false;
    if (!value) return true;
    if constexpr (std::same_as<Stored, std::vector<std::uint8_t>>) field.assign(value->begin(), value->end());
    else field = *value;
    return true;
}

}  // namespace

std::int64_t ViewerIdOf(const Player& player) {
    return FindNumber<std::int64_t>(player.CustomProperties, OstravinsSocket::ActorViewerIdKey);
}

void OstravinsSocket::CreateOstravinsRoom(const std::string& roomName, MapType maptype, std::int32_t gridSize) {
    RoomOptions options;
    options.CustomRoomProperties = {
        {SocketConstantsOld::MapProp, NameOf(maptype)},
        {SocketConstantsOld::GridSizeProp, gridSize},
        {RoomGameStatusKey, 0},
        {RoomActorJobsKey, ""},
        {"viewerID", viewerId()}};
    options.CustomRoomPropertiesForLobby.assign(std::begin(RoomPropsInLobby), std::end(RoomPropsInLobby));
    options.Plugins = {"OstravinsPlugin"};
    options.MaxPlayers = RoomMemberMaxNum();
    options.PlayerTtl = 1;
    options.EmptyRoomTtl = 30000;
    JoinOrCreateRoom(roomName, options);
}

std::shared_ptr<Player> OstravinsSocket::CreatePlayer(const std::string& actorName, std::int32_t actorNumber,
                                                      bool isLocal, const Properties& actorProperties) {
    return std::make_shared<SocketPlayer>(actorName, actorNumber, isLocal, actorProperties);
}

std::shared_ptr<Room> OstravinsSocket::CreateRoom(const std::string& roomName, const RoomOptions& opt) {
    return std::make_shared<SocketRoom>(roomName, opt.CustomRoomProperties);
}

void OstravinsSocket::OnOperationResponse(const OperationAnswer& answer) {
    const bool isEntry = answer.Operation == Operation::JoinOrCreateRoom || answer.Operation == Operation::JoinRoom;
    if (isEntry && IsJoined()) {
        if (const auto* number = Find<std::int32_t>(answer.Parameters, Wire::ActorNr)) SetMyActorNr(*number);
        LocalPlayer()->RandomizePosition();
    }
    if (isEntry && answer.ReturnCode != Wire::Ok) SetreconnectCount(0);
    if (answer.Parameters.contains(Wire::Token)) SetlatestAuthToken(AuthToken());
    if (answer.Operation == Operation::SetProperties) {
        const auto callback = OnResponsePropertiesChanged;
        callback();
    }
    // Last, since it asks who we are.
    const auto hook = OnOpResponseAction;
    engine::RunGuarded("relay answer hook", hook, answer);
}

void OstravinsSocket::SendSetRoomOwener(std::int32_t roomOwenerId) {
    SetRoomProperties({{SetRoomOwener, roomOwenerId}});
}

void OstravinsSocket::SendMyStatusAtRoom(std::int32_t actorNr, std::int64_t viewerId, std::int32_t isReady) {
    SetCustomPropertiesOfActor(actorNr, {{ActorViewerIdKey, viewerId}, {RoomReadyStatusKey, isReady}});
}

void OstravinsSocket::SendCreateNewAvator(std::int32_t actorNr, std::int64_t viewerId, bool isCreate) {
    SetCustomPropertiesOfActor(actorNr, {{ActorViewerIdKey, viewerId}, {RoomCreateAvatorKey, isCreate}});
}

void OstravinsSocket::SendMyFoodMenu(std::int32_t actorNr, std::int64_t viewerId, std::uint16_t foodId,
                                     bool alreadyAte) {
    SetCustomPropertiesOfActor(actorNr, {{ActorViewerIdKey, viewerId},
                                         {FoodEffectStatusKey, static_cast<std::int32_t>(foodId)},
                                         {AlreadyAteKey, alreadyAte}});
}

void OstravinsSocket::SetCustomPropertiesOfActor(std::int32_t, const Properties& propertiesToSet) {
    SetPlayerProperties(propertiesToSet);
}

void OstravinsSocket::SendRecruit(const RecruitInfo& info) {
    const std::vector<std::uint8_t> jobs(info.jobs.begin(), info.jobs.end());
    SetRoomProperties({{RecruitConditionKey, static_cast<std::uint8_t>(info.condition)},
                       {RecruitJobTypeKey, jobs},
                       {RecruitLevelCapKey, static_cast<std::uint8_t>(info.level)},
                       {RecruitRoomLockKey, info.isLock},
                       {RecruitPasswardKey, info.pass},
                       {RecruitCommentKey, info.comment}});
}

void OstravinsSocket::GetRecruit(RecruitInfo& info) const {
    const SocketRoom* room = LocalRoom();
    if (!room) return;
    const Properties& properties = room->CustomProperties;
    (void)(Take<std::uint8_t>(properties, RecruitConditionKey, info.condition) &&
           Take<std::vector<std::uint8_t>>(properties, RecruitJobTypeKey, info.jobs) &&
           Take<std::uint8_t>(properties, RecruitLevelCapKey, info.level) &&
           Take<bool>(properties, RecruitRoomLockKey, info.isLock) &&
           Take<std::string>(properties, RecruitPasswardKey, info.pass) &&
           Take<std::string>(properties, RecruitCommentKey, info.comment));
}

void OstravinsSocket::UpdateInterestGroups() {
    SocketPlayer* player = LocalPlayer();
    if (!useInterestGroups || !player) return;
    const std::uint8_t group = player->GetGroup();
    if (group == player->VisibleGroup) return;
    ChangeGroups({}, {group});
    player->VisibleGroup = group;
}

void OstravinsSocket::SetUseInterestGroups(bool useGroups) {
    useInterestGroups = useGroups;
    if (useGroups) return UpdateInterestGroups();
    ChangeGroups({}, {});
    LocalPlayer()->VisibleGroup = 0;
}

std::int32_t OstravinsSocket::HostActorNr() const {
    const SocketRoom* room = LocalRoom();
    return room ? FindNumber<std::int32_t>(room->CustomProperties, SetRoomOwener) : 0;
}

void OstravinsSocket::SetHostActorNr(std::int32_t host) {
    if (SocketRoom* room = LocalRoom()) room->CustomProperties.insert_or_assign(SetRoomOwener, host);
}

}  // namespace Ostravins::Relay
