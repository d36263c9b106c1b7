#include "battle/actors/TimeLineData.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

REGISTER_DATA_ASSET(TimeLineGroup)

namespace {

using Json = nlohmann::json;

template <class T>
void Take(const Json& value, T& field) {
    if constexpr (std::is_enum_v<T>) {
        field = static_cast<T>(value.get<std::underlying_type_t<T>>());
    } else if constexpr (std::same_as<T, engine::Vec3>) {
        field = {value.at(0).get<float>(), value.at(1).get<float>(), value.at(2).get<float>()};
    } else if constexpr (std::is_arithmetic_v<T>) {
        value.get_to(field);
    } else {
        field.Visit([&](const char* name, auto& inner) {
            if (const auto found = value.find(name); found != value.end()) Take(*found, inner);
        });
    }
}

TimeLineEventType TypeOf(const std::string& name) {
    static constexpr const char* names[] = {
#define NAME_OF(Name, ...) #Name,
        TIME_LINE_EVENTS(NAME_OF, NAME_OF, NAME_OF, NAME_OF)
#undef NAME_OF
    };
    const auto at = std::ranges::find(names, name);
    if (at == std::end(names)) throw std::runtime_error("a timeline has no event " + name);
    return static_cast<TimeLineEventType>(at - std::begin(names));
}

TimeLineData ReadEvent(const Json& row) {
    TimeLineData data;
    data.RaiseFrame = row.at("RaiseFrame");
    data.Frame = row.value("Frame", 0);
    data.GUID = row.value("GUID", 0u);
    data.LinkGUID = row.value("LinkGUID", 0u);
    data.Order = row.value("Order", 0);
    data.EventType = TypeOf(row.at("EventType"));
    switch (data.EventType) {
#define READ_PAYLOAD(Name, Handler, Payload) \
    case TimeLineEventType::Name: Take(row, *::new (&data.Payload) decltype(data.Payload){}); break;
#define READ_NOTHING(Name, Handler) case TimeLineEventType::Name: break;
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

void TimeLine::Copy(const TimeLine& base) { CopyEvents(TimeLineDatas, base.TimeLineDatas); }
void TimeLineFlowData::Copy(const TimeLineFlowData& base) { CopyEvents(TimeLineDatas, base.TimeLineDatas); }
void TimeLineFlowData::Copy(const TimeLine& base) { CopyEvents(TimeLineDatas, base.TimeLineDatas); }

TimeLineGroup::TimeLineGroup(std::string name, const std::string& description) : Asset(std::move(name)) {
    const Json file = Json::parse(description);
    Version = file.value("Version", 0);
    ActorType = static_cast<Ostravins::ActorType>(file.value("ActorType", 0));
    motionGuid = file.value("MotionGuid", 0u);
    for (const Json& row : file.value("TimeLines", Json::array())) {
        auto flow = std::make_shared<TimeLineFlowData>();
        flow->TimeLineId = row.at("TimeLineId");
        flow->Length = row.value("Length", std::uint16_t{0});
        for (const Json& event : row.at("Events")) flow->TimeLineDatas.push_back(ReadEvent(event));
        TimeLines.push_back(std::move(flow));
    }
}

std::shared_ptr<const TimeLineFlowData> TimeLineGroup::GetTimeLine(std::uint32_t timeLineId) const {
    const auto flow =
        std::ranges::find_if(TimeLines, [timeLineId](const auto& each) { return each->TimeLineId == timeLineId; });
    return flow == TimeLines.end() ? nullptr : *flow;
}

void TimeLineGroup::Copy(const TimeLineGroup& base) {
    if (!base.TimeLines.empty()) TimeLines = base.TimeLines;
}

void TimeLineGroup::Copy(const TimeLine& base) {
    if (base.TimeLineDatas.empty()) return;
    ActorType = Ostravins::ActorType::Player;
    motionGuid = base.MotionType;
    auto flow = std::make_shared<TimeLineFlowData>();
    flow->Copy(base);
    TimeLines = {std::move(flow)};
}
