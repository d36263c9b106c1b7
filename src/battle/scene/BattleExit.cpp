#include "battle/scene/BattleExit.h"

#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/BattleFlowMessages.h"

using Finish = Ostravins::ActorBattleFinishSocketType;
using LockType = InputMask::LockType;

void BattleExit::CallbackPushRetire() {
    bsm->ActionHistoryManager()->RegistBattleFinishCommand(bsm->GameFrame(), bsm->GameTime(), Finish::Retire);
    bsm->ChangePlayerMotionBattleFailed();
    inputLock = InputMask::Lock(LockType::ConnectingImage);
}

void BattleExit::CallbackBackToHome() {
    bsm->SendMappingData();
    bsm->ActionHistoryManager()->RegistBattleFinishCommand(bsm->GameFrame(), bsm->GameTime(), Finish::BackHome);
    if (Player* me = bsm->PlayerManager()->GetControlPlayer()) me->IncrInvincibleCount();
    inputLock = InputMask::Lock(bsm->IsWorldMode() ? LockType::NoneImage : LockType::ConnectingImage);
    if (bsm->IsWorldMode()) RegisterBackHomeInstanceMessage();
}

void BattleExit::RegisterBackHomeInstanceMessage() {
    isActiveBackHomeInstanceMsg = true;
    bsm->BattleUI()->HideLevelUp();  // what it has brought is read, too
    bsm->BattleUI()->RegisterFirstInstanceMessage(MessageText("Msg_Battle_10015100"), engine::Bind(this, [this] {
                                                      if (bsm->CurState() == BattleSceneManager::State::BattleUpdate)
                                                          inputLock = InputMask::Lock(LockType::ConnectingImage);
                                                      isActiveBackHomeInstanceMsg = false;
                                                  }));
}

void BattleExit::EndTutorial() {
    constexpr float fadeTime = 1;
    if (auto* music = bsm->SoundPlayerBgm().Get()) music->FadeOut(fadeTime);
    CallbackBackToHome();
}
