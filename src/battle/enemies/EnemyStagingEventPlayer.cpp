#include "battle/enemies/EnemyStagingEventPlayer.h"

#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleBossStagingName.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Animation.h"
#include "engine/Strings.h"
#include "gameplay_common/DemoCamera.h"
#include "gameplay_common/GameSound.h"

REGISTER_COMPONENT(EnemyStagingEventPlayer)

void EnemyStagingEventPlayer::Init(BattleSceneManager& hub, Ostravins::GameSoundPlayer* sounds, DemoCamera* camera) {
    bsm = &hub;
    soundPlayer = sounds;
    demoCamera = camera;
}

void EnemyStagingEventPlayer::OnPlaySE(std::int32_t reqId) {
    if (reqId != 0 && soundPlayer)
        soundPlayer->Request(static_cast<std::uint32_t>(reqId), 0, Object(), nullptr, nullptr);
}

void EnemyStagingEventPlayer::OnShakeCamera(std::string_view paramStr) {
    const auto comma = paramStr.find(',');
    float duration = 0, strength = 0;
    if (comma == paramStr.npos || !engine::ParseNumber(paramStr.substr(0, comma), duration) ||
        !engine::ParseNumber(paramStr.substr(comma + 1), strength))
        return;
    if (duration > 0 && strength > 0 && demoCamera) demoCamera->Shake(duration, {0, strength, 0});
}

void EnemyStagingEventPlayer::OnStartName() {
    if (bsm && bsm->BattleUI()) bsm->BattleUI()->BattleBossStagingName()->StartAnim();
}

void EnemyStagingEventPlayer::OnFinishName() {
    if (bsm && bsm->BattleUI()) bsm->BattleUI()->BattleBossStagingName()->Object()->SetActive(false);
}

void EnemyStagingEventPlayer::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnPlaySE") OnPlaySE(event.number);
    else if (event.name == "OnShakeCamera") OnShakeCamera(event.text);
    else if (event.name == "OnStartName") OnStartName();
    else if (event.name == "OnFinishName") OnFinishName();
}

void EnemyStagingEventPlayer::OnDestroy() {
    if (demoCamera) demoCamera->ShakeStop();
}
