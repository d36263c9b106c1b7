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

constexpr float crossFadeTime = 0.5f, mourningVolume = 0.5f;
constexpr std::uint32_t isFaded = 1;  // why a sound stands still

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
    const Track enemys = ChooseEnemyBgm(player.AreaId());
    if (enemys.BgmNo != 0) PlayBgm(enemys);
    else PlayAreaBGM();
}

BattleBgmManager::Track BattleBgmManager::ChooseEnemyBgm(std::uint8_t areaId) const {
    Track best;
    Ostravins::Master::EnemyList row;
    for (const auto& enemy : bsm->EnemyManager()->GetActiveActors())
        if (enemy && !enemy->IsDead() && enemy->IsAffectToTarget(areaId) &&
            bsm->TableContainer()->GetEnemyListData(enemy->MasterId(), row) && row.BgmRank > best.Rank)
            best = {.BgmNo = row.BgmNo, .Rank = row.BgmRank};
    return best;
}

void BattleBgmManager::FadeOut(Track& track) {
    track.IsPlaying = false;
    Music()->MoveVol(track.SoundId, crossFadeTime, 0, engine::Bind(this, [&track, id = track.SoundId] {
                         // By then it may be wanted again.
                         if (track.SoundId == id && !track.IsPlaying) Music()->Pause(id, isFaded);
                     }));
}

void BattleBgmManager::PlayBgm(const Track& wanted) {
    Ostravins::GameSoundPlayer* player = Music();
    if (!player || wanted.BgmNo == 0 || wanted.BgmNo == lastBgmNo) return;
    for (Track& track : tracks)
        if (track.IsPlaying && track.BgmNo != wanted.BgmNo) FadeOut(track);
    auto place = std::ranges::find(tracks, wanted.BgmNo, &Track::BgmNo);
    if (place != tracks.end()) {
        if (!std::exchange(place->IsPlaying, true)) {
            player->Resume(place->SoundId, isFaded);
            player->MoveVol(place->SoundId, crossFadeTime, 1, nullptr);
        }
    } else {
        place = std::ranges::find(tracks, 0u, &Track::BgmNo);
        if (place == tracks.end()) {
            // The map's music is never given up.
            place = std::ranges::min_element(tracks, {}, [](const Track& track) { return track.Rank - 1; });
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
        for (Track& track : tracks)
            if (track.IsPlaying) FadeOut(track);
    lastBgmNo = 0;
}

void BattleBgmManager::StopBgm() {
    for (Track& track : tracks) {
        if (auto* player = Music(); player && track.BgmNo != 0)
            track.IsPlaying ? player->FadeOut(track.SoundId, crossFadeTime) : player->Stop(track.SoundId);
        track = {};
    }
    lastBgmNo = 0;
}

void BattleBgmManager::Exit() {
    StopBgm();
    isExit = true;
}

void BattleBgmManager::SetVolume(float volume) {
    Ostravins::Config* config = AppDelegator::Instance()->ConfigInstance();
    config->SetRootBgmVolume(volume);
    auto* player = Music();
    for (const Track& track : tracks)
        if (player && track.IsPlaying) player->MoveVol(track.SoundId, crossFadeTime, config->BgmVolume(), nullptr);
}
