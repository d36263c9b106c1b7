#include "localworld/relay/BattleRoom.h"

#include <nlohmann/json.hpp>

#include "battle/actors/OstravinsDamageParameter.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/BuildingRules.h"
#include "localworld/relay/EnemyRules.h"
#include "localworld/relay/LobbyRules.h"
#include "localworld/relay/PlayerRules.h"
#include "localworld/relay/RewardRules.h"
#include "localworld/relay/WorldRules.h"
#include "realtime/ActorSocketType.h"

using namespace Ostravins;
using Keys = SocketConstants;
using Json = nlohmann::json;

namespace localworld {

namespace {

std::shared_ptr<const Json> LoadScript() {
    const auto bytes = engine::ReadFile(engine::ProgramFolder() + "/localworld/data/relay/battle.json");
    return std::make_shared<const Json>(Json::parse(engine::AsText(bytes.value())));
}

std::int64_t NowTicks() {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return engine::TicksAtUnixEpoch + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
}

}  // namespace

BattleRoom::BattleRoom(Sender sender)
    : send(std::move(sender)), script(LoadScript()), seed(static_cast<std::int32_t>(engine::RandomNumber() >> 1)) {
    const auto add = [this]<class Rules>(engine::Own<Rules>& place) {
        place = engine::MakeOwn<Rules>(*this);
        rules.push_back(place.Get());
    };
    add(lobby), add(players), add(enemies), add(buildings), add(rewards), add(world);
}

BattleRoom::~BattleRoom() = default;

std::uint32_t BattleRoom::IdOf(std::int32_t member) {
    return OstravinsSharedUtil::ConvertActorIdToWithType(static_cast<std::uint32_t>(member), ActorType::Player);
}

RoomFrame BattleRoom::Now() const {
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(RealClock::now() - created).count();
    return RoomFrame{static_cast<std::int32_t>(milliseconds * OstravinsSharedUtil::FramePerSecond / 1000)};
}

Fighter* BattleRoom::Find(std::uint32_t id) {
    for (RoomRules* theme : rules)
        if (Fighter* fighter = theme->Find(id)) return fighter;
    return nullptr;
}

void BattleRoom::OnEvent(std::int32_t sender, std::uint8_t code, const Relay::Parameters& data) {
    switch (code) {
        case Keys::EvReadyBattleScene: return Ready(sender, data);
        case Keys::EvSyncBattleScene: return Sync(sender, data);
        default: return lobby->OnEvent(sender, code, data);
    }
}

void BattleRoom::Ready(std::int32_t member, const Relay::Parameters& data) {
    const auto* record = Relay::Find<Relay::CustomValue>(data, Keys::EvActor);
    if (!record) return;
    ActorSocketType actor(record->Bytes);
    Step();  // what came before is part of what stands
    actor.ActorNr = member;
    actors[member] = {Keys::ActorSocketType, actor.Serialize()};
    if (!HasBegun()) {
        startTime = NowTicks();
        for (RoomRules* theme : rules) theme->OnBegin();
    }
    for (RoomRules* theme : rules) theme->OnReady(member);

    std::vector<Relay::CustomValue> all;
    for (const auto& [number, value] : actors) all.push_back(value);
    const std::int64_t createdFrame =
        (startTime - engine::TicksAtUnixEpoch) / engine::TicksPerSecond * OstravinsSharedUtil::FramePerSecond;
    send(member, Keys::EvReadyBattleScene,
         {{Keys::EvRoomFrame, Count(Now())},
          {Keys::EvRoomCreatedUtcFrame, createdFrame},
          {Keys::EvActors, std::move(all)},
          {Keys::EvSeed, seed},
          {Keys::EvStartTime, startTime},
          {Keys::EvHostActorId, Host()},
          {Keys::EvPartyMemberId, static_cast<std::uint8_t>(actors.size())},
          {Keys::EvSyncBlob, std::move(blobs[member])}});
    blobs.erase(member);
    PlayerJoinBattleElementSocketType joined;
    joined.ActorNr = member;
    joined.ViewerId = actor.ViewerId;
    Tell(joined);
}

void BattleRoom::Tell(const ElementSocketType& message, std::int32_t receiver) {
    engine::ByteWriter writer;
    SyncBlob::Add(writer, message);
    const auto add = [&](std::vector<std::uint8_t>& blob) {
        blob.insert(blob.end(), writer.bytes.begin(), writer.bytes.end());
    };
    if (receiver != 0) return add(blobs[receiver]);
    for (const auto& [member, actor] : actors) add(blobs[member]);
}

void BattleRoom::Step() {
    for (RoomRules* theme : rules) theme->OnStep();
    for (auto& [receiver, blob] : std::exchange(blobs, {}))
        send(receiver, Keys::EvSyncBattleScene,
             {{Keys::EvSyncBlob, std::move(blob)}, {Keys::EvRoomFrame, Count(Now())}});
}

void BattleRoom::Sync(std::int32_t member, const Relay::Parameters& data) {
    const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
    if (!blob) return;
    SyncBlob::ReadAsRoom(*blob, [&]<class Message>(Message& message) {
        message.ActorNr = member;  // nobody speaks for another
        if constexpr (std::same_as<Message, ActorHitAttackElementSocketType>) {
            return DecideHit(member, message);
        } else {
            if (const auto taken = handlers.find(message.Kind); taken != handlers.end())
                return taken->second(member, message);
            // What clients can't read would hide all that follows it.
#define IS_READ(KindName, Type) || std::same_as<Message, Type>
            if constexpr (false SYNC_KINDS_TO_CLIENTS(IS_READ)) Tell(message);
#undef IS_READ
        }
    });
}

void BattleRoom::DecideHit(std::int32_t member, const ActorHitAttackElementSocketType& hit) {
    if (isOver) return;
    for (RoomRules* theme : rules) {
        Fighter* fighter = theme->Find(hit.DefenseActorNr);
        if (!fighter) continue;
        const bool isPlayer = OstravinsSharedUtil::GetTypeFromActorId(fighter->id) == ActorType::Player;
        const auto amount = Script()["damage"][isPlayer ? "toPlayers" : "toEnemies"].get<std::int32_t>();
        fighter->hp = hit.IsHeal ? std::min(fighter->hp + amount, fighter->mostHp) : std::max(0, fighter->hp - amount);
        OstravinsDamageParameter_DamageResult result;
        result.Damage = amount;
        result.RemainHp = fighter->hp;
        if (hit.IsHeal) result.IsHeal = OstravinsDamageParameter::HealAttribute;
        Tell(ActorGiveDamageElementSocketType(hit, result));
        if (fighter->hp == 0) theme->OnFall(*fighter, member);
        return;
    }
}

void BattleRoom::End(BattleResultType result, std::uint32_t lastTarget, std::uint32_t lastAttacker) {
    if (std::exchange(isOver, true)) return;
    GameResultElementSocketType message;
    message.Result = result;
    message.FinalTargetId = lastTarget;
    message.FinalAttackerId = lastAttacker;
    Tell(message);
}

void BattleRoom::OnLeave(std::int32_t member) {
    for (RoomRules* theme : rules) theme->OnLeave(member);
    members.erase(member);
    actors.erase(member);
    blobs.erase(member);
}

}  // namespace localworld
