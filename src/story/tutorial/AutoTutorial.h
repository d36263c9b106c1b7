#pragma once

/// Plays the tutorial by touch as a new player would, for tests and `./play --auto`.
struct AutoTutorial {
    /// One touch, which takes some frames. False when there is nothing to do.
    static bool Act();
    /// One touch on the way from the guild hall into a first quest, or only into its lobby.
    static bool SeekQuest(bool isToFight);
};
