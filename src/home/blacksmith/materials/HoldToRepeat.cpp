#include "home/blacksmith/materials/HoldToRepeat.h"

#include <algorithm>

#include "framework/AppManager.h"
#include "gameplay_common/GameSound.h"

void HoldToRepeat::Start(Step action, int most) {
    *this = {};
    step = std::move(action);
    mostAtOnce = most;
    UpdateLogic();  // the shortest tap counts too
}

void HoldToRepeat::UpdateLogic() {
    constexpr std::uint32_t singleSelectSE = 1100120;
    constexpr float FirstElapsedTime = 0.5f, SecondElapsedTime = 1;
    constexpr float FirstAddTime = 0.2f, SecondAddTime = 0.1f, LastedAddTime = 0.01f;
    if (!step) return;
    const float time = Quon::Sys::AppManager::GetLimitedDeltaTime(2);
    onElapsedTime += time;
    onFinishedTime -= time;
    if (onFinishedTime > 0) return;
    auto* player = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Common);
    for (int i = 0; i < std::min(executeCount, mostAtOnce); ++i) {
        if (!step()) return Stop();
        if (player) player->Request(singleSelectSE, sndReqHandleIndex++);
    }
    if (onElapsedTime < FirstElapsedTime) {
        onFinishedTime = FirstAddTime;
    } else if (onElapsedTime < SecondElapsedTime) {
        onFinishedTime = SecondAddTime;
        executeCount = 2;
    } else {
        onFinishedTime = LastedAddTime;
        executeCount = 3;
    }
}
