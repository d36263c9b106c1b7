#include "battle/scene/VictoryShow.h"

#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "battle/world/MapManager.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"

namespace {

constexpr double winTimeScale = 0.75;
constexpr float toLastEnemyTime = 0.2f;

}  // namespace

Enemy* VictoryShow::LastEnemy() const { return bsm->EnemyManager()->GetActor(lastEnemyId); }

void VictoryShow::SetLastEnemy(Enemy& enemy) {
    lastEnemyId = enemy.ActorId();
    const Player* player = bsm->PlayerManager()->GetControlPlayer();
    isElsewhere = !player || !player->IsAffectToTarget(enemy.AreaId());
    FollowCamera* camera = bsm->BattleCameraManager()->GetFollowCamera();
    if (isElsewhere || !camera) return;
    camera->MoveToTarget(enemy.Object(), toLastEnemyTime, engine::Bind(this, [this] {
                             Enemy* last = LastEnemy();
                             if (!last) return;
                             engine::Clock::Get().SetScale(winTimeScale);
                             last->DeadEvent();
                             bsm->BattleCameraManager()->SwitchActiveCamera(OstravinsBattleUtil::CameraType::Clear);
                             bsm->BattleCameraManager()->SetTarget(last->Object());
                         }));
}

void VictoryShow::StartFall(bool isChangingArea) {
    if (isChangingArea) {
        stage = Stage::FallOver;
        BattleSceneManager::WhenClear(0.2f, nullptr);
    } else if (isElsewhere) {
        bsm->BattleUI()->RegisterInstanceMessage(
            MessageText("Msg_Battle_10015700"), engine::Bind(this, [this] { stage = Stage::FallOver; }));
    } else {
        if (Enemy* enemy = LastEnemy()) enemy->SetTargetActor(0, Ostravins::ActorType::None, 0);
        stage = Stage::Fall;
    }
}

bool VictoryShow::IsFallOver() {
    // One that has gone has nothing left to show.
    if (const Enemy* enemy = LastEnemy(); stage == Stage::Fall && (!enemy || enemy->IsFinishedClearEvent())) {
        engine::Clock::Get().SetScale(1);
        stage = Stage::FallOver;
    }
    return stage == Stage::FallOver;
}

void VictoryShow::StartJoy() {
    stage = Stage::Joy;
    winAnimPlayer = bsm->PlayerManager()->GetControlPlayer();
    if (!winAnimPlayer) return;
    MapRoot* map = bsm->MapManager()->GetMapRoot();
    engine::SceneObject* place = map ? map->GetStagingMapRoot() : nullptr;
    winAnimPlayer->SetWin(place);
    bsm->BattleCameraManager()->SetClearMode(
        winAnimPlayer->Object(), place, winAnimPlayer->MotionType(), winAnimPlayer->GetPlayerData().Gender);
    bsm->BattleCameraManager()->SetTarget(winAnimPlayer->Object());
}

bool VictoryShow::IsJoyOver() {
    if (stage != Stage::Joy || (winAnimPlayer && !winAnimPlayer->IsFinishedClearAnimation())) return false;
    stage = Stage::JoyOver;
    return true;
}
