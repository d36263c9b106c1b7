#pragma once

#include <array>
#include <cstdint>

#include "engine/Ref.h"

class BattleSceneManager;
class Player;

/// Chooses a battle's music: the map's, or that of the strongest enemy near the player.
class BattleBgmManager : public engine::Referable {
public:
    enum class Mode : int { Stop, Play, Dead, GameClear, GameOver };
    struct Track {
        std::uint32_t SoundId = 0;
        std::uint32_t BgmNo = 0;  // 0: free
        std::uint32_t Rank = 0;   // 0 for the map's
        std::uint32_t MasterId = 0;
        bool IsPlaying = false;
    };
    static constexpr std::uint32_t PauseFlagBgmFade = 1;
    static constexpr std::size_t MaxTrack = 4;

    explicit BattleBgmManager(BattleSceneManager& bsm);
    void SetUp(std::uint32_t baseMapId);
    /// Without a player it leaves the music as it is.
    void UpdateLogic(::Player* player);
    bool TryPlayEnemyBgm(std::uint32_t areaId);
    void PlayAreaBGM(std::uint32_t areaId);
    std::uint32_t GetAreaBgmNo(std::uint32_t) const { return baseMapBgmNo; }
    bool TryPlayBgm(const Track& inData);
    void SetVolume(float volume);
    void PauseBgm();
    void StopBgm();
    void Exit();
    PROPERTY(float, CrossFadeTime, 0.5f)

private:
    engine::Ref<BattleSceneManager> bsm;
    Mode mode = Mode::Stop;
    std::array<Track, MaxTrack> trackArray;
    std::uint32_t lastBgmNo = 0, baseMapBgmNo = 0;
    bool isExit = false;
};
