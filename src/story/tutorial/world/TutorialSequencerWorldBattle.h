#pragma once

#include <cstdint>

#include "story/tutorial/TutorialSequencerBase.h"
#include "story/tutorial/world/TutorialWorldSequencer.h"
#include "ui/InputMask.h"

class BattleRoomEntry;

/// Leads into a battle of the tutorial's world, and through it.
class TutorialSequencerWorldBattle : public TutorialSequencerBase {
public:
    static constexpr std::uint32_t questId = 1;  // the world of all these battles

    void Init(TutorialManager* mng) override;
    void Start(std::uint32_t firstStep) override;
    void UpdateLogic() override;
    void OnFinishBattle() override { sequencer.OnFinishBattle(); }
    void OnReadyBattleStart() override { inputLock.Release(); }
    void OnLogicEvent(std::uint32_t eventType) override { sequencer.OnLogicEvent(eventType); }
    void SetBattleSceneManager(BattleSceneManager* bsm) override;
    void DefeatEnemy(std::uint32_t masterId) override { sequencer.DefeatEnemy(masterId); }
    TutorialWorldSequencer& Sequencer() { return sequencer; }

private:
    // --- the road, in this order
    void CheckPlayer();
    void CheckWorld();
    void StartWorld();
    void EnterRoom(std::uint32_t rNum);
    void OnReceivedStartBattle();

    TutorialWorldSequencer sequencer;
    engine::Own<BattleRoomEntry> room;
    InputMask::Lock inputLock;  // until the battle begins
    bool readyBattleScene = false;
};
