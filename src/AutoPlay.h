#pragma once

#include <string>

namespace localworld {
class Stay;
}

/// Plays the journey by itself, as a person would press, and prints each scene and screen it comes to.
class AutoPlay {
public:
    /// `shots`: a folder for a picture of each screen; empty for none. `quest`: to fight on the way, 0 for none.
    AutoPlay(localworld::Stay& stay, std::string shots, std::uint32_t quest);
    /// The program's status: 0 when the journey's end was reached.
    int Run();

private:
    /// What a person would do now; true when the journey is over.
    bool Act();
    void CountDialog();
    /// Until the town is free.
    void PlayTutorial();
    /// The same picture for a while, with nothing on its way.
    bool IsSettled();
    void TakePicture();
    void Tell(std::string& last, const std::string& kind, const std::string& name);

    localworld::Stay& stay;
    const std::string shots;
    const std::uint32_t quest;
    const bool fights;
    std::string scene, screen, look, pictured;
    int pictures = 0, strokes = 0, calmFrames = 0, answeredDialogs = 0;
    int framesOnTheWay = 0;  // to the quest that was asked for
    bool hasFought = false, isQuestOpen = true;
};
