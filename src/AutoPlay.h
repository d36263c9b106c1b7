#pragma once

#include <set>
#include <string>

#include "engine/Callback.h"

/// Plays the journey by itself, as a person would press, and prints each scene and screen it comes to.
class AutoPlay : public engine::Referable {
public:
    /// `shots`: a folder for a picture of each screen; empty for none.
    explicit AutoPlay(std::string shots);
    /// The program's status: 0 when the journey's end was reached.
    int Run();

private:
    /// What a person would do now; true when the journey is over.
    bool Act();
    bool IsSettled();
    void Tell(const std::string& kind, const std::string& name);

    std::string shots, scene, pending;
    int pictures = 0, calmFrames = 0;
    std::string lastLook;
};
