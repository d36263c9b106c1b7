#include "tests/support/RoomTalk.h"

#include <algorithm>
#include <array>
#include <set>

#include <fmt/ranges.h>

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/RelayServer.h"
#include "realtime/ActorSocketType.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;
using Keys = SocketConstants;
using Relay::Wire;

namespace {

constexpr std::int32_t theRoom = 0;

const char* NameOf(Keys::Kind kind) {
#define NAME(KindName, Type) if (kind == Keys::Kind::KindName) return #KindName;
    SYNC_KINDS_TO_CLIENTS(NAME)
    SYNC_KINDS_FROM_CLIENTS(NAME)
#undef NAME
    return "?";
}

const std::map<std::uint8_t, const char*> events{
    {Keys::EvReadyBattleScene, "ready"},
    {Keys::EvStartBattle, "start"},
    {Keys::EvLobbyAction, "lobby"},
    {Keys::EvCheckBattleRecovery, "recovery"},
    {Wire::EvPropertiesChanged, "properties"},
    {Wire::EvLeave, "leaves"},
    {Wire::EvJoin, "joins"},
};

const std::map<std::uint8_t, const char*> keys{
    {Keys::EvActor, "actor"},
    {Keys::EvActors, "actors"},
    {Keys::EvHostActorId, "host"},
    {Keys::EvPartyMemberId, "place"},
    {Keys::EvCampaigns, "campaigns"},
    {Keys::EvOpenDoor, "door"},
    {Keys::EvLobbyActionOwnerId, "owner"},
    {Keys::EvLobbyActionType, "action"},
    {Keys::EvLobbyActionParam, "with"},
    {Keys::EvBattleRecoverable, "recoverable"},
    {Wire::ActorNr, "member"},
    {Wire::PlayerProperties, "properties"},
    {Wire::ChangedProperties, "changed"},
    {Wire::TargetActor, "of"},
};

/// Moments, places that are looked for, and all that is drawn by lot.
bool Differs(Keys::Kind kind, std::string_view field) {
    using enum Keys::Kind;
    static const std::set<std::string_view> always{"RandCount", "ViewerId",    "ViewerIds",    "Damage",     "RemainHp",
                                                   "Attribute", "HitPosition", "Vec3ParamNum", "IntParamNum"},
        ofEnemies{"SpawnActorLevel", "SpawnHp", "SpawnPosition", "CurrentHp", "Position", "ActorId"},
        ofRewards{"Exp", "Gold", "ItemNum", "ItemCategories", "ItemIds", "ItemNums"};
    const bool isTreasure = kind == MapActivateQuestTreasureBox && field.starts_with("Item");
    return isTreasure || field.ends_with("Frame") || field.ends_with("Time") || field.ends_with("Times") ||
           always.contains(field) || ((kind == SpawnEnemy || kind == WorldSyncEnemy) && ofEnemies.contains(field)) ||
           (kind == ActorGetReward && ofRewards.contains(field));
}

/// Of actors, with their type.
std::string Text(Keys::Kind kind, std::string_view field, const std::string& value) {
    constexpr std::array types{"player", "enemy", "building", "monster", "thing", "bullet", "nobody", "guest"};
    constexpr std::size_t bullet = 5;
    std::uint32_t id = 0;
    if (field.ends_with("MasterId") || !engine::ParseNumber(value, id)) return value;
    const auto type = static_cast<std::size_t>(OstravinsSharedUtil::GetTypeFromActorId(id));
    if (type == 0 || type >= types.size()) return value;
    id = OstravinsSharedUtil::ConvertActorIdToWithoutType(id);
    if (kind == Keys::Kind::WorldRequestSyncActor) return types[type];  // whoever of them is near
    if (type == bullet) return fmt::format("bullet {} of {} {}", id & 0x7F, types.at(id >> 22), id >> 16 & 0x3F);
    return fmt::format("{} {}{}", types[type], id >> 16 ? std::to_string(id >> 16) + "." : "", id & 0xFFFF);
}

std::string Tell(const ElementSocketType& message) {
    std::string line = NameOf(message.Kind);
    for (const auto& [name, value] : message.Fields())
        if (name != "ActorNr" && !Differs(message.Kind, name) && value.find_first_not_of("0[](), ") != value.npos)
            line += fmt::format(" {} {}", name, Text(message.Kind, name, value));
    return line;
}

/// What enemies do changes with all that teaches them, and who finds herbs is drawn by lot. Once it has begun, more of
/// them come at any time.
bool IsTold(const ElementSocketType& message, bool hasBegun) {
    using enum Keys::Kind;
    static const std::set<Keys::Kind> never{ZakoTargetLockSocketType, BossActionDecide, MapActivatePickingPoint},
        onlyFirst{SpawnEnemy, NoticeEvent, WorldSyncEnemy, WorldRequestSyncActor};
    if (never.contains(message.Kind) || (hasBegun && onlyFirst.contains(message.Kind))) return false;
    return std::ranges::none_of(message.Fields(), [&](const auto& field) {
        const std::string who = Text(message.Kind, field.Name, field.Value);
        const bool acts = field.Name.starts_with("Offense") || field.Name == "SpawnOwenerId";
        return who.find("of enemy") != who.npos || (acts && who.starts_with("enemy"));
    });
}

std::string Place(engine::Vec3 place) { return fmt::format("({}, {})", std::lround(place.x), std::lround(place.z)); }

std::string Tell(const ActorSocketType& actor) {
    return fmt::format("{} {} in state {} by way {}", actor.ActorNr, Place(actor.CurrentPosition), actor.ActorState,
                       static_cast<int>(actor.JoinType));
}

std::string Tell(const Relay::Value& value) {
    if (const auto* record = value.As<Relay::CustomValue>()) return ::Tell(ActorSocketType(record->Bytes));
    if (const auto* records = value.As<std::vector<Relay::CustomValue>>()) {
        std::vector<std::string> all;
        for (const auto& record : *records) all.push_back(::Tell(ActorSocketType(record.Bytes)));
        return engine::Join(all, ", ");
    }
    if (const auto* table = value.As<Relay::Properties>()) {
        std::vector<std::string> all;
        for (const auto& [name, one] : *table)
            if (!name.ends_with("ViewerId")) all.push_back(name + " " + Tell(one));
        return fmt::format("({})", fmt::join(all, ", "));
    }
    if (const auto* numbers = value.As<std::vector<std::int32_t>>())
        return fmt::format("[{}]", fmt::join(*numbers, ", "));
    return value.ToText();
}

std::string Tell(std::uint8_t code, const Relay::Parameters& data) {
    const auto event = events.find(code);
    std::string line = event == events.end() ? std::to_string(code) : event->second;
    for (const auto& [key, name] : keys)
        if (const auto value = data.find(key); value != data.end())
            line += fmt::format(" {} {}", name, Tell(value->second));
    return line;
}

}  // namespace

std::string TellWhole(const ElementSocketType& message) {
    std::string line = NameOf(message.Kind);
    for (const auto& [name, value] : message.Fields())
        if (value.find_first_not_of("0[](), ") != value.npos)
            line += fmt::format(" {} {}", name, Text(message.Kind, name, value));
    return line;
}

struct RoomTalk::Notes {
    struct Entry {
        std::int32_t speaker;
        std::string what;
        std::set<std::int32_t> hearers;
    };
    std::vector<Entry> entries;
    std::map<std::int32_t, std::string> places;  // each device tells its player's all the time: the last one counts
    std::map<std::int32_t, std::string> toldPlaces;
    bool hasBegun = false;

    void Say(std::int32_t speaker, std::string what, std::int32_t hearer = theRoom) {
        auto entry = std::ranges::find_if(
            entries, [&](const Entry& said) { return said.speaker == speaker && said.what == what; });
        if (entry == entries.end()) entry = entries.insert(entry, {speaker, std::move(what), {}});
        entry->hearers.insert(hearer);
    }
    void Hear(std::int32_t member, bool isHis, std::uint8_t code, const Relay::Parameters& data) {
        const auto* action = Relay::Find<std::uint8_t>(data, Keys::EvLobbyActionType);
        if (action && *action == static_cast<std::uint8_t>(Keys::LobbyAction::HeartBeat)) return;
        if (code != Keys::EvSyncBattleScene) {
            if (isHis) Say(member, ::Tell(code, data));
            else Say(theRoom, ::Tell(code, data), member);
        }
        const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
        if (blob && isHis) {
            SyncBlob::ReadAsRoom(*blob, [&]<class Message>(const Message& message) {
                if constexpr (std::same_as<Message, ActorCoordinateForMySelfElementSocketType>)
                    places[member] = fmt::format("{} is at {}", member, Place(message.CurrentPosition));
                else if (IsTold(message, hasBegun)) Say(member, ::Tell(message));
            });
        } else if (blob) {
            SyncBlob::ReadAsClient(*blob, [&](const auto& message) {
                if (message.Kind == Keys::Kind::ActorCoordinateForMySelf || !IsTold(message, hasBegun)) return;
                const std::string what = ::Tell(message);
                const bool isHandedOn = std::ranges::any_of(entries, [&](const Entry& said) {
                    return said.speaker != theRoom && said.speaker == message.ActorNr && said.what == what;
                });
                Say(isHandedOn ? message.ActorNr : theRoom, what, member);
            });
        }
    }
};

RoomTalk::RoomTalk(localworld::RelayServer& server) : relay(server), notes(std::make_unique<Notes>()) {
    relay.SetEar([this](auto member, bool isHis, auto code, const auto& data) {
        notes->Hear(member, isHis, code, data);
    });
}

RoomTalk::~RoomTalk() { relay.SetEar(nullptr); }

std::vector<std::string> RoomTalk::Tell() {
    std::vector<std::string> lines;
    for (const auto& [speaker, what, hearers] : std::exchange(notes->entries, {})) {
        std::set<std::int32_t> others = hearers;
        if (others.size() > 1) others.erase(theRoom);
        lines.push_back(fmt::format("{} > {}: {}", speaker, fmt::join(others, " "), what));
    }
    for (const auto& [member, place] : notes->places)
        if (std::exchange(notes->toldPlaces[member], place) != place) lines.push_back(place);
    notes->hasBegun = true;
    return lines;
}
