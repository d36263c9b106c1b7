#include "realtime/ActorSocketType.h"

#include <stdexcept>

#include "engine/ByteReader.h"

namespace Ostravins {

namespace {

engine::Vec3 ReadVector(engine::ByteReader& reader) {
    engine::Vec3 value;
    value.x = reader.Read<float>();
    value.y = reader.Read<float>();
    value.z = reader.Read<float>();
    return value;
}

void WriteVector(engine::ByteWriter& writer, const engine::Vec3& value) {
    writer.Write(value.x), writer.Write(value.y), writer.Write(value.z);
}

}  // namespace

ActorSocketType::ActorSocketType(std::span<const std::uint8_t> bytes) {
    engine::ByteReader reader(bytes);
    const auto flags = reader.Read<std::uint8_t>();
    RoomFrame = ::RoomFrame{reader.Read<std::int32_t>()};
    if (flags & EnableActorNr) ActorNr = reader.Read<std::int32_t>();
    ActorState = reader.Read<std::uint8_t>();
    ActorAnimationNo = reader.Read<std::uint8_t>();
    ActorAnimationFrameNo = reader.Read<std::int16_t>();
    ViewerId = reader.Read<std::int64_t>();
    ArrivalFrame = reader.Read<std::int32_t>();
    CurrentPosition = ReadVector(reader);
    if (flags & EnableTargetPosition) TargetPosition = ReadVector(reader);
    JoinType = static_cast<BattleJoinType>(reader.Read<std::int32_t>());
    if (reader.Failed()) throw std::runtime_error("an actor's record is too short");
}

std::vector<std::uint8_t> ActorSocketType::Serialize() const {
    const bool hasTarget = TargetPosition != engine::Vec3(0);
    engine::ByteWriter writer;
    writer.Write(
        static_cast<std::uint8_t>((ActorNr != 0 ? EnableActorNr : 0) | (hasTarget ? EnableTargetPosition : 0)));
    writer.Write(Count(RoomFrame));
    if (ActorNr != 0) writer.Write(ActorNr);
    writer.Write(ActorState);
    writer.Write(ActorAnimationNo);
    writer.Write(ActorAnimationFrameNo);
    writer.Write(ViewerId);
    writer.Write(ArrivalFrame);
    WriteVector(writer, CurrentPosition);
    if (hasTarget) WriteVector(writer, TargetPosition);
    writer.Write(static_cast<std::int32_t>(JoinType));
    return std::move(writer.bytes);
}

}  // namespace Ostravins
