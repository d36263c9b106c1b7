#pragma once

#include "engine/Routine.h"
#include "platform_sdk/MorvathUtil.h"

/// Links the player to his account at the messenger. Once begun this is the application's, and leads to the title,
/// since the game has to begin again as whoever he is now.
class AccountLink {
public:
    /// `toTitle`: how the screen that asks leaves for the title, if it is still there.
    static void Start(engine::Action toTitle);
    /// As soon as a screen of the town, or the title, awaits the player. From a battle or a lobby he isn't called away,
    /// since others would stand alone.
    static void WhenFree(engine::Action then);

private:
    static engine::Routine Wait(engine::Action then);
    static void OnSucceedVemoSignIn(const MorvathUtil::SignIn& signIn, const engine::Action& toTitle);
    static void LoadExistingUser(engine::Action toTitle);
    static void MigrateCurrentUser(engine::Action toTitle);
    static void OpenBackTitleDialog(engine::Action toTitle);
};
