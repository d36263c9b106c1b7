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
    void PlayAreaBGM() { PlayBgm({.BgmNo = baseMapBgmNo}); }
    /// Of what the player has set.
    void SetVolume(float volume);
    /// They fade out. What is paused goes on where it stopped.
    void PauseBgm();
    void StopBgm();
    /// And no other piece begins.
    void Exit();

private:
    struct Track {
        std::uint32_t SoundId = 0;
        std::uint32_t BgmNo = 0;  // 0: free
        std::uint32_t Rank = 0;   // 0 for the map's
        bool IsPlaying = false;
    };
    Track ChooseEnemyBgm(std::uint8_t areaId) const;
    void PlayBgm(const Track& wanted);
    void FadeOut(Track& track);

    engine::Ref<BattleSceneManager> bsm;
    std::array<Track, 4> tracks;
    std::uint32_t lastBgmNo = 0, baseMapBgmNo = 0;
    bool isPlayerDead = false, isExit = false;
};
