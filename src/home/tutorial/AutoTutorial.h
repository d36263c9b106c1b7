#pragma once

/// Plays the tutorial by touch as a new player would, for tests and `./play --auto`.
struct AutoTutorial {
    /// One touch, which takes some frames. False when there is nothing to do.
    static bool Act();
};
