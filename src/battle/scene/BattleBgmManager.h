#pragma once

#include <array>
#include <cstdint>

#include "engine/Ref.h"

class BattleSceneManager;
class Player;

/// Chooses a battle's music: the map's, or that of the strongest enemy near the player. A piece that gives way goes on
/// later where it stopped.
class BattleBgmManager : public engine::Referable {
public:
    explicit BattleBgmManager(BattleSceneManager& bsm) : bsm(&bsm) {}
    void SetUp(std::uint32_t baseMapId);
    void UpdateLogic(const ::Player& player);
    std::uint32_t GetAreaBgmNo() const { return baseMapBgmNo; }
    void PlayAreaBGM() { TryPlayBgm({.BgmNo = GetAreaBgmNo()}); }
    /// Of what the player has set.
    void SetVolume(float volume);
    /// They fade out. What is paused goes on where it stopped.
    void PauseBgm();
    void StopBgm();
    /// And no other piece begins.
    void Exit();
    /// What sounds goes on into the next scene. What waits in silence would hold its voice for good: no fade reaches
    /// it.
    void Leave();

private:
    struct Track {
        std::uint32_t SoundId = 0;
        std::uint32_t BgmNo = 0;  // 0: free
        std::uint32_t Rank = 0;   // 0 for the map's
        bool IsPlaying = false;
    };
    /// False when no enemy there has any.
    bool TryPlayEnemyBgm(std::uint8_t areaId);
    void TryPlayBgm(const Track& wanted);
    void FadeOut(Track& track);

    engine::Ref<BattleSceneManager> bsm;
    std::array<Track, 4> trackArray;
    std::uint32_t lastBgmNo = 0, baseMapBgmNo = 0;
    bool isPlayerDead = false, isExit = false;
};
