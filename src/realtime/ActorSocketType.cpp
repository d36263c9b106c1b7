#include "realtime/ActorSocketType.h"

#include <stdexcept>

#include "realtime/ElementBody.h"

namespace Ostravins {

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
    ElementReader place(reader);
    place(CurrentPosition);
    if (flags & EnableTargetPosition) place(TargetPosition);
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
    ElementWriter place(writer);
    place(CurrentPosition);
    if (hasTarget) place(TargetPosition);
    writer.Write(static_cast<std::int32_t>(JoinType));
    return std::move(writer.bytes);
}

}  // namespace Ostravins
