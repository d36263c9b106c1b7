#include "battle/hud/messages/BattleTimerUI.h"

#include <algorithm>
#include <cmath>

#include "app/AppDelegator.h"
#include "battle/hud/BattleAnim.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/WidgetSound.h"

REGISTER_COMPONENT(BattleTimerUI)

void BattleTimerUI::UpdateTime() {
    if (!isStart) return;
    const std::int64_t left = endClockTime - AppDelegator::Instance()->ServerTime();
    SetRemainSec(std::max(0.0f, static_cast<float>(static_cast<double>(left) / engine::TicksPerSecond)));
    isStart = left > 0;
    if (currentUpdateMode == UpdateMode::Normal && RemainSec() <= countdownThresholdSec) {
        currentUpdateMode = UpdateMode::CountDown;
        normalModeRoot->SetActive(false);
        countdownModeRoot->SetActive(true);
    }
    if (currentUpdateMode == UpdateMode::CountDown) ShowCountDown();
    else ShowNormal();
}

void BattleTimerUI::ShowNormal() {
    if (const int seconds = static_cast<int>(std::ceil(RemainSec())); seconds != digitTime) {
        digitTime = seconds;
        digitTimeText->SetText(engine::FormatText("{0:D2}:{1:D2}", std::min(seconds / 60, 99), seconds % 60));
    }
    const std::size_t index = currentWarningIndex;
    if (!warningSprites || index >= std::min(warningThresolds.size(), warningColors.size()) ||
        RemainSec() > warningThresolds[index])
        return;
    ++currentWarningIndex;
    warningSprites->SetImageSprite(static_cast<int>(index));
    warningAnim->StartAnim(true, true);
    digitTimeText->SetColor(warningColors[index]);
    engine::Play(engine::Tint(digitTimeText, engine::White, 1).Repeat(2));
}

void BattleTimerUI::ShowCountDown() {
    const int seconds = static_cast<int>(std::ceil(RemainSec()));
    if (seconds == digitTime) return;
    digitTime = seconds;
    constexpr std::uint32_t tick = 1600990;
    constexpr int heard = 10;  // the last ones
    if (seconds > 0 && seconds <= heard) Quon::UI::PlayWidgetSound(tick, Ostravins::GameSound::PlayerType::Battle);
    countDownTimeText->SetText(std::to_string(seconds));
    countDownTimeText->SetColor({1, 0, 0, 1});
    engine::Play(engine::Tint(countDownTimeText, engine::White, 0.5));
}

void BattleTimerUI::Hide() {
    isStart = false;  // else it would begin to count and tick while the winners rejoice
    if (currentUpdateMode == UpdateMode::CountDown) countdownModeRoot->SetActive(false);
}
