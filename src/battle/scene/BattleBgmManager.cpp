#include "battle/scene/BattleBgmManager.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"

using Ostravins::GameSound;

namespace {

constexpr float CrossFadeTime = 0.5f, mourningVolume = 0.5f;
constexpr std::uint32_t PauseFlagBgmFade = 1;  // why a sound stands still

Ostravins::GameSoundPlayer* Music() { return GameSound::FindSoundPlayer(GameSound::PlayerType::Bgm); }

}  // namespace

void BattleBgmManager::SetUp(std::uint32_t baseMapId) {
    Ostravins::Master::MapList map;
    std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::MapList>> sheet;
    baseMapBgmNo = OstravinsAccessorUtil::TryGetAnyMasterData(baseMapId, Ostravins::TableDefines::MapListDataCrc32,
                                                              BattleSceneManager::TableAccessorManager(), map, sheet)
                       ? map.BgmNo
                       : 0;
    lastBgmNo = 0;
    isExit = false;
}

void BattleBgmManager::UpdateLogic(const ::Player& player) {
    if (isExit) return;
    if (player.IsDead() != isPlayerDead) {
        isPlayerDead = player.IsDead();
        SetVolume(isPlayerDead ? mourningVolume : 1);
    }
    if (isPlayerDead) return;
    if (!TryPlayEnemyBgm(player.AreaId())) PlayAreaBGM();
}

bool BattleBgmManager::TryPlayEnemyBgm(std::uint8_t areaId) {
    Track best;
    Ostravins::Master::EnemyList row;
    for (const auto& enemy : bsm->EnemyManager()->GetActiveActors())
        if (enemy && !enemy->IsDead() && enemy->IsAffectToTarget(areaId) &&
            bsm->TableContainer()->GetEnemyListData(enemy->MasterId(), row) && row.BgmRank > best.Rank)
            best = {.BgmNo = row.BgmNo, .Rank = row.BgmRank};
    if (best.BgmNo != 0) TryPlayBgm(best);
    return best.BgmNo != 0;
}

void BattleBgmManager::FadeOut(Track& track) {
    track.IsPlaying = false;
    Music()->MoveVol(track.SoundId, CrossFadeTime, 0, engine::Bind(this, [&track, id = track.SoundId] {
                         // By then it may be wanted again.
                         if (track.SoundId == id && !track.IsPlaying) Music()->Pause(id, PauseFlagBgmFade);
                     }));
}

void BattleBgmManager::TryPlayBgm(const Track& wanted) {
    Ostravins::GameSoundPlayer* player = Music();
    if (!player || wanted.BgmNo == 0 || wanted.BgmNo == lastBgmNo) return;
    for (Track& track : trackArray)
        if (track.IsPlaying && track.BgmNo != wanted.BgmNo) FadeOut(track);
    auto place = std::ranges::find(trackArray, wanted.BgmNo, &Track::BgmNo);
    if (place != trackArray.end()) {
        if (!std::exchange(place->IsPlaying, true)) {
            player->Resume(place->SoundId, PauseFlagBgmFade);
            player->MoveVol(place->SoundId, CrossFadeTime, 1, nullptr);
        }
    } else {
        place = std::ranges::find(trackArray, 0u, &Track::BgmNo);
        if (place == trackArray.end()) {
            // The map's music is never given up.
            place = std::ranges::min_element(trackArray, {}, [](const Track& track) { return track.Rank - 1; });
            player->Stop(place->SoundId);
        }
        *place = wanted;
        place->SoundId = player->Request(wanted.BgmNo);
        place->IsPlaying = true;
    }
    lastBgmNo = wanted.BgmNo;
}

void BattleBgmManager::PauseBgm() {
    if (Music())
        for (Track& track : trackArray)
            if (track.IsPlaying) FadeOut(track);
    lastBgmNo = 0;
}

void BattleBgmManager::StopBgm() {
    for (Track& track : trackArray) {
        if (auto* player = Music(); player && track.BgmNo != 0)
            track.IsPlaying ? player->FadeOut(track.SoundId, CrossFadeTime) : player->Stop(track.SoundId);
        track = {};
    }
    lastBgmNo = 0;
}

void BattleBgmManager::Leave() {
    SetVolume(1);
    for (const Track& track : trackArray)
        if (auto* player = Music(); player && track.BgmNo != 0 && !track.IsPlaying) player->Stop(track.SoundId);
}

void BattleBgmManager::Exit() {
    StopBgm();
    isExit = true;
}

void BattleBgmManager::SetVolume(float volume) {
    Ostravins::Config* config = AppDelegator::Instance()->ConfigInstance();
    config->SetRootBgmVolume(volume);
    auto* player = Music();
    // The volume that the player chose is the mixer's; here it would count twice.
    for (const Track& track : trackArray)
        if (player && track.IsPlaying) player->MoveVol(track.SoundId, CrossFadeTime, volume, nullptr);
}
