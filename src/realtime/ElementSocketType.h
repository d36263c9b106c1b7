#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ByteReader.h"
#include "gameplay_common/ActorType.h"
#include "realtime/SocketConstants.h"

namespace Ostravins {

/// One battle message. Its kind stands before its body in a sync blob (SyncBlob.h).
class ElementSocketType {
public:
    explicit ElementSocketType(SocketConstants::Kind kind) : Kind(kind) {}
    virtual ~ElementSocketType() = default;

    SocketConstants::Kind Kind;
    std::int32_t ActorNr = 0;          // the member it comes from, or is meant for
    std::int32_t ClientRoomFrame = 0;  // battle steps after the first command of its blob

    // The actor or party it concerns; these do not travel.
    std::uint32_t TimeLineTargetActorId = 0;
    ::Ostravins::ActorType TimeLineTargetActorType{};
    std::uint16_t TimeLineTargetPartyId = 0;
    void SetTimeLineTargetActor(std::uint32_t actorId);
    void SetTimeLineTargetActor() { SetTimeLineTargetActor(TimeLineTargetActorId); }
    void SetTimeLineTargetPartyId(std::uint16_t partyId) { TimeLineTargetPartyId = partyId; }

    /// Writes the body, without the kind.
    virtual void Serialize(engine::ByteWriter& writer) const = 0;
    virtual std::string ToString() const;
    /// What its body says, in order; places to the metre.
    struct Field {
        std::string_view Name;
        std::string Value;
    };
    virtual std::vector<Field> Fields() const = 0;

protected:
    ElementSocketType(const ElementSocketType&) = default;
    ElementSocketType& operator=(const ElementSocketType&) = default;
};

}  // namespace Ostravins

/// What every kind has; its source gives the body once, for both directions (ELEMENT_BODY).
#define ELEMENT(Name)                          \
    Name();                                    \
    /** Ask the reader whether it failed. */   \
    explicit Name(engine::ByteReader& reader); \
    void Serialize(engine::ByteWriter& writer) const override; \
    std::vector<Field> Fields() const override;
