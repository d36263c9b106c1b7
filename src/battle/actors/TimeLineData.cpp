/*
 * Reads the JSON description of an actor's actions into a TimeLineGroup, and looks up and copies
 * what was read. The constructor goes through the timelines and gives each event row to ReadEvent,
 * which takes the common columns, finds the type by its name and fills the union member that
 * belongs to it. Take does the filling, led by the Visit methods that the header's field lists
 * generate, so a new field of a kind it knows needs no code here. Optional fields that are missing
 * stay zero, while an unknown event name or enumeration word throws.
 */
#include "battle/actors/TimeLineData.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "battle/world/HitCollisionController.h"
#include "framework/CRC32.h"

REGISTER_DATA_ASSET(TimeLineGroup)

namespace {

using Json = nlohmann::json;

/// The words for an enumeration's values, in their order from 0; without them it is written as a number.
template <class E>
constexpr std::array<const char*, 0> words{};
template <>
constexpr std::array words<HitNodeType>{"RightHand", "LeftHand", "Head", "Body"};
template <>
constexpr std::array words<DirChangeType>{"Self", "ToEnemy", "NearestWayPoint"};
template <>
constexpr std::array words<EnemyHoldEventType>{"Hold", "ActionToHoldActor", "Throw"};
template <>
constexpr std::array words<TimeLinePlayerBase_EffectBindType>{"None", "Self", "TargetNode"};
// The empty word holds the place of 3, which is Self and Player together, so that Enemy comes to
// stand at 4.
template <>
constexpr std::array words<RangeTargetActorType>{"None", "Self", "Player", "", "Enemy"};
template <>
constexpr std::array words<RangeAttackType>{"Self", "Circle", "AutoTarget", "LockonTarget", "SupportPlayer", "Capsule"};
template <>
constexpr std::array words<StatusEffectContainer_ApplyType>{"MainBuff", "SubBuff", "BuildingBuff", "SpecialBuff"};
template <>
constexpr std::array words<timeline::CollisionKind>{"Sphere", "Capsule"};
template <>
constexpr std::array words<timeline::UseDamageEquipParamType>{"Total", "RightHand", "LeftHand"};
template <>
constexpr std::array words<Ostravins::GameSound::PlayerType>{"Bgm", "Common", "Voice", "Battle"};

// The type of the field picks the branch at compile time. The test for std::uint32_t has to come
// before the one for arithmetic types, which would accept it too and refuse names. Records end up
// in the last branch, which calls Take again for each field, so nested records are read in the
// same way.
template <class T>
void Take(const Json& value, T& field) {
    if constexpr (std::is_enum_v<T>) {
        if (value.is_string()) {
            // "LeftHand" for a HitNodeType is found at index 1 and stored as 1. An enumeration
            // without a list has nothing to find, so a word for it throws and a number is
            // required.
            const auto word = std::ranges::find(words<T>, value.get_ref<const std::string&>());
            if (word == words<T>.end()) throw std::runtime_error("a timeline has no value " + value.dump());
            field = static_cast<T>(word - words<T>.begin());
        } else {
            field = static_cast<T>(value.get<std::underlying_type_t<T>>());
        }
    } else if constexpr (std::same_as<T, std::uint32_t>) {  // an id may be written as the name it is made of
        field = value.is_string() ? Tavro::NameId(value.get_ref<const std::string&>()) : value.get<std::uint32_t>();
    } else if constexpr (std::same_as<T, engine::Vec3>) {
        // Written as an array such as [0, 1.5, 0]; at() throws when there are fewer than three
        // elements.
        field = {value.at(0).get<float>(), value.at(1).get<float>(), value.at(2).get<float>()};
    } else if constexpr (std::is_arithmetic_v<T>) {
        value.get_to(field);
    } else {
        // A name that the JSON lacks leaves the field as it was.
        field.Visit([&](const char* name, auto& inner) {
            if (const auto found = value.find(name); found != value.end()) Take(*found, inner);
        });
    }
}

// Made from the same list as TimeLineEventType, so a name's index is its enumerator; TypeOf and
// NameOf both rest on that.
constexpr const char* eventNames[] = {
#define NAME_OF(Name, ...) #Name,
    TIME_LINE_EVENTS(NAME_OF, NAME_OF, NAME_OF, NAME_OF)
#undef NAME_OF
};

TimeLineEventType TypeOf(const std::string& name) {
    const auto at = std::ranges::find(eventNames, name);
    if (at == std::end(eventNames)) throw std::runtime_error("a timeline has no event " + name);
    return static_cast<TimeLineEventType>(at - std::begin(eventNames));
}

TimeLineData ReadEvent(const Json& row) {
    TimeLineData data;
    // RaiseFrame and EventType are required, and at() throws without them; the other common
    // columns fall back to 0.
    data.RaiseFrame = row.at("RaiseFrame");
    data.Frame = row.value("Frame", 0);
    data.GUID = row.value("GUID", 0u);
    data.LinkGUID = row.value("LinkGUID", 0u);
    data.Order = row.value("Order", 0);
    data.EventType = TypeOf(row.at("EventType"));
    switch (data.EventType) {
// By itself under its name, where a field of it is called like one of the event.
#define READ_PAYLOAD(Name, Handler, Payload)                                                                 \
    case TimeLineEventType::Name:                                                                            \
        Take(row.contains(#Payload) ? row[#Payload] : row, *::new (&data.Payload) decltype(data.Payload){}); \
        break;
#define READ_NOTHING(Name, Handler) \
    case TimeLineEventType::Name: break;
        // The placement new makes the payload the active member of the union and zeroes it before
        // Take writes to it. Events without a payload keep the CurveMoveEvent that a new
        // TimeLineData starts with.
        TIME_LINE_EVENTS(READ_PAYLOAD, READ_NOTHING, READ_NOTHING, READ_PAYLOAD)
#undef READ_PAYLOAD
#undef READ_NOTHING
    }
    return data;
}

void CopyEvents(std::vector<TimeLineData>& to, const std::vector<TimeLineData>& from) {
    if (!from.empty()) to = from;
}

}  // namespace

const char* NameOf(TimeLineEventType type) { return eventNames[static_cast<std::size_t>(type)]; }

// Only the events go over: ids, Length, Version and MotionType remain those of the target.
void TimeLine::Copy(const TimeLine& base) { CopyEvents(TimeLineDatas, base.TimeLineDatas); }
void TimeLineFlowData::Copy(const TimeLineFlowData& base) { CopyEvents(TimeLineDatas, base.TimeLineDatas); }
void TimeLineFlowData::Copy(const TimeLine& base) { CopyEvents(TimeLineDatas, base.TimeLineDatas); }

TimeLineGroup::TimeLineGroup(std::string name, const std::string& description) : Asset(std::move(name)) {
    // Malformed text throws out of the constructor, so no half-read group comes about. A file
    // without TimeLines gives an empty group, but each timeline in it needs a TimeLineId and
    // Events.
    const Json file = Json::parse(description);
    Version = file.value("Version", 0);
    ActorType = static_cast<Ostravins::ActorType>(file.value("ActorType", 0));
    motionGuid = file.value("MotionGuid", 0u);
    for (const Json& row : file.value("TimeLines", Json::array())) {
        auto flow = std::make_shared<TimeLineFlowData>();
        flow->TimeLineId = row.at("TimeLineId");
        flow->Length = row.value("Length", std::uint16_t{0});
        // The events stay in the order of the file and are not sorted by RaiseFrame, so the file
        // has to list them as they should fire.
        for (const Json& event : row.at("Events")) flow->TimeLineDatas.push_back(ReadEvent(event));
        TimeLines.push_back(std::move(flow));
    }
}

std::shared_ptr<const TimeLineFlowData> TimeLineGroup::GetTimeLine(std::uint32_t timeLineId) const {
    // The first match wins if an id occurs twice, and an unknown id gives null. The caller shares
    // ownership, so the timeline stays alive even if the group goes.
    const auto flow =
        std::ranges::find_if(TimeLines, [timeLineId](const auto& each) { return each->TimeLineId == timeLineId; });
    return flow == TimeLines.end() ? nullptr : *flow;
}

void TimeLineGroup::Copy(const TimeLineGroup& base) {
    // Copies the pointers, not the flows: both groups then share the same events. Version,
    // ActorType and motionGuid are not taken over.
    if (!base.TimeLines.empty()) TimeLines = base.TimeLines;
}

// Wraps a single timeline as a player's group with one flow. That flow is new, so its id and
// length are 0, and GetTimeLine(0) finds it.
void TimeLineGroup::Copy(const TimeLine& base) {
    if (base.TimeLineDatas.empty()) return;
    ActorType = Ostravins::ActorType::Player;
    motionGuid = base.MotionType;
    auto flow = std::make_shared<TimeLineFlowData>();
    flow->Copy(base);
    TimeLines = {std::move(flow)};
}
