#include "battle/hud/messages/EnemySkillMessageDraw.h"

#include "battle/scene/BattleSceneManager.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(EnemySkillMessageDraw)

void EnemySkillMessageDraw::Hint(BattleSceneManager& bsm, const std::string& message) {
    constexpr std::uint32_t time = 1500;
    constexpr std::uint8_t hintType = 2;
    bsm.ShowEnemySkillMessage(message, time, 0, hintType);
}

void EnemySkillMessageDraw::Draw(const std::string& message, std::uint32_t dispTime, std::uint8_t priority,
                                 std::uint8_t msgType) {
    if (priority < currentPriority) return;
    currentPriority = priority;
    currentTime = static_cast<float>(dispTime) / 1000;
    msgText->SetText(message);
    rootObject->SetActive(dispTime != 0);
    bg->SetImageSprite(msgType);
    currentState = State::Disp;
}

void EnemySkillMessageDraw::UpdateLogic(float deltaTime) {
    if (currentState != State::Disp) return;
    currentTime -= deltaTime;
    if (currentTime > 0) return;
    currentTime = 0;
    currentPriority = 0;
    rootObject->SetActive(false);
    currentState = State::None;
}
