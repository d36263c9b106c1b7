#pragma once

#include "gameplay_common/ServerCall.h"

class SceneHome;

/// Opens the player's own profile. The server hands out medals that were earned meanwhile.
class OwnProfile {
public:
    void Open(SceneHome* home);

private:
    ServerCall checkMedal;
};
