#pragma once

#include <cstdint>

#include "engine/Ref.h"

class BattleSceneManager;

/// Whether the battle goes on after a fall: for a quest's party that has no lives left its leader decides, in a world
/// each player for himself. The hub's main state tells how far that is.
class BattleContinue : public engine::Referable {
public:
    explicit BattleContinue(BattleSceneManager& bsm) : bsm(&bsm) {}
    void ToMainBody();
    void ToMainContinue();
    void UpdateLogic();
    /// Perhaps it is the player of this device now who decides.
    void OnLeaderChanged();

private:
    void BattleMainBodyLogic();
    void BattleMainContinueLogic();
    void GoOnWithoutAnswer();
    void QuestContinueFlow(bool isLeader, bool isReopen);
    void WorldContinueFlow(bool isReopen);
    void SendQuestContinueCommand(bool isContinue);
    bool IsRoomListening() const;

    engine::Ref<BattleSceneManager> bsm;
    std::int64_t stateEnterTime = 0;
    bool isWaitingForLeader = false;  // instead of being asked himself
};
