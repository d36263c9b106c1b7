#pragma once

#include <cstdint>
#include <vector>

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
    using Bytes = std::vector<std::uint8_t>;
    // --- the road, in this order
    void CheckPlayer();
    void OnPlayerCheck(const Bytes& bytes);
    void OnWorldCheck(const Bytes& bytes);
    void StartWorld();
    void OnWorldStart(const Bytes& bytes);
    void EnterRoom(std::uint32_t rNum);
    void OnReceivedStartBattle();
    /// The player is told, and taken back to the title.
    void GiveUp();

    TutorialWorldSequencer sequencer;
    engine::Own<BattleRoomEntry> room;
    InputMask::Lock inputLock;  // until the battle begins
    bool readyBattleScene = false;
};
