#pragma once

#include <cstdint>
#include <string>

#include "gameplay_common/ChatTargetType.h"

/// One message of the chat. The log, its window and whoever sent it share the record.
struct ChatManager_MessageData {
    std::uint32_t ActorId = 0;  // 0: the game itself
    std::string Message;
    std::uint32_t StampId = 0;  // 0: a text
    std::string Name;
    std::int64_t Time = 0;           // a date in ticks
    std::uint32_t OwnMessageId = 0;  // of the player's own texts in a battle
    std::uint32_t Id = 0;            // its number in the log
    std::uint16_t RelationFlag = 0;
    Ostravins::ChatTargetType TargetType{};

    void SetData(std::uint32_t actorId, std::string message, std::uint32_t stampId, std::string name, std::int64_t time,
                 std::uint16_t relationFlag, Ostravins::ChatTargetType targetType, std::uint32_t ownMessageId) {
        ActorId = actorId;
        Message = std::move(message);
        StampId = stampId;
        Name = std::move(name);
        Time = time;
        RelationFlag = relationFlag;
        TargetType = targetType;
        OwnMessageId = ownMessageId;
    }
    void SetId(std::uint32_t id) { Id = id; }
    void UpdateMessage(std::string message) { Message = std::move(message); }
};
