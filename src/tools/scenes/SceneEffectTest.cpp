/*
 * Plays a short run of effects over and over, paced by a count of frames. StartUp loads the
 * "Battle" effects and sets isLoadComplete last, as OnFrame and OnGui hold back until then.
 * PlayNext starts the effect in reqNo, keeps its handle for OnPicture and moves on to the next
 * number.
 */
#include "tools/scenes/SceneEffectTest.h"

#include "app/AppDelegator.h"
#include "battle/scene/BattlePicture.h"
#include "engine/Gui.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "tools/PreparePreview.h"
#include "tools/scenes/DebugStage.h"

REGISTER_SCENE("EffectTest", SceneEffectTest)

using engine::Gui;
using Ostravins::GameEffectPlayer;

namespace {
constexpr std::uint32_t firstEffect = 10000, behindLastEffect = 10005, framesOfAnEffect = 201;
}

void SceneEffectTest::OnMade() { AppDelegator::Create(false); }
void SceneEffectTest::OnStart() { StartRoutine(StartUp()); }

engine::Routine SceneEffectTest::StartUp() {
    co_await PreparePreview("Dev00");
    efxPlayer = GameEffectPlayer::Instance();
    efxPlayer->LoadFxAsync("Battle");
    while (!efxPlayer->IsReady()) co_await engine::NextFrame();
    isLoadComplete = true;
}

void SceneEffectTest::OnFrame() {
    if (!isLoadComplete) return;
    // The first effect comes in the 201st frame after loading: count is 200 here, PlayNext sets
    // isEfxRunning, and the lines below put both back in the same call.
    if (!isEfxRunning && count == framesOfAnEffect - 1) PlayNext();
    if (++count < framesOfAnEffect) return;
    count = 0;
    isEfxRunning = false;
}

void SceneEffectTest::PlayNext() {
    if (efxPlayer) {
        shownHandle =
            efxPlayer->Play(reqNo, 0, TargetTrans, OffsetPosition, OffsetRotation, OffsetScale, true, true, true);
        shown = reqNo;
        // The bound itself is not played: after 10004 the number becomes 10005 and goes back to
        // 10000.
        if (++reqNo >= behindLastEffect) reqNo = firstEffect;
    }
    if (fxInstance) fxInstance->Play();
    isEfxRunning = true;
}

void SceneEffectTest::OnGui() {
    const Gui::Area area({8, 8, 500, 200});
    if (!isLoadComplete) return Gui::Label("The effects are loaded...");
    Gui::Label("Effect " + std::to_string(reqNo) + " comes next");
    if (shown) Gui::Label("Last one: " + std::to_string(shown));
}

void SceneEffectTest::OnPicture(engine::PictureArea& area) {
    Quon::FX::Fx* effect = nullptr;
    // A handle of 0 stands for nothing played yet. When the player no longer finds the effect, the
    // place is drawn without a number.
    const bool isPlaying = efxPlayer && shownHandle && efxPlayer->TryGetFx(effect, shownHandle);
    BattlePicture::DrawPlace(area, TargetTrans->Position(), 1, isPlaying ? std::to_string(shown) : "");
}
