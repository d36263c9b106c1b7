#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "framework/Singleton.h"

/// Who would like to join the clan that the player leads, and the clan that he has asked himself.
class ClanRequests : public Tavro::Singleton<ClanRequests> {
public:
    /// Asks the server, which tells nobody but the leader.
    void Read();
    PROPERTY(std::uint32_t, Waiting, 0)    // for the player's word
    PROPERTY(std::uint32_t, AskedClan, 0)  // since the start of this run; no record tells it
};

/// On the way to them, as long as somebody waits.
class ClanRequestMark : public Tavro::CustomBehaviour {
public:
    void OnFrame();

private:
    PART(engine::Text, mark);
};
