#include "home/tutorial/world/TutorialSequencerWorldBattle.h"

#include "home/tutorial/TutorialManager.h"

/// There is no battle yet: its step is taken as read, so that the road goes on.
void TutorialSequencerWorldBattle::Start(std::uint32_t firstStep) {
    TutorialSequencerBase::Start(firstStep);
    tutorialManager->OnFinishStep(firstStep);
    SetFinishSequence();
}
