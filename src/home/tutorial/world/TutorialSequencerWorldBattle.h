#pragma once

#include "home/tutorial/TutorialSequencerBase.h"

/// Leads into a battle of the tutorial's world, and through it.
class TutorialSequencerWorldBattle : public TutorialSequencerBase {
public:
    void Start(std::uint32_t firstStep) override;
};
