#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"

namespace Ostravins {
enum class NpcType : int;
enum class NpcTalkScene : int;
}  // namespace Ostravins

/// The balloon in which the people of the guild hall say something, with their voice.
class NpcTalk : public Tavro::CustomBehaviour {
public:
    /// One of the lines that the person has for that occasion; without any the balloon stays away.
    void In(Ostravins::NpcType npc, Ostravins::NpcTalkScene scene);
    void Out();

private:
    PART(engine::Image, frame, ".");
    PART(engine::Text, talkText);
    ScalingWindow balloon;
    std::uint32_t voiceReqNo = 0;
};
