#pragma once

#include "localworld/relay/RoomRules.h"

namespace localworld {

/// What can be broken in the field of a quest. Broken, it stays where it is.
class GimmickRules : public RoomRules {
public:
    using RoomRules::RoomRules;
    void OnBegin() override;
    void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) override;
    Fighter* Find(std::uint32_t id) override;

private:
    std::map<std::uint32_t, Fighter> gimmicks;  // by id with type
};

}  // namespace localworld
