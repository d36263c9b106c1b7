#include "app/LoadingUI.h"

#include "battle/hud/BattleAnim.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"

REGISTER_COMPONENT(LoadingUI)

namespace {
constexpr std::uint32_t NowLoadingMessage = Tavro::NameId("Msg_System_10006100");
}

void LoadingUI::Init(const engine::Template* loadingAnimResource) {
    isOpen = false;
    canvasGroup->alpha = 0;
    canvasGroup->blocksPointer = false;  // it is there all the time, if only seen at times
    message->SetText("");
    if (loadingAnim || !loadingAnimResource) return;
    loadingAnim = loadingAnimResource->Make<BattleAnim>(loadingAnimRoot);
    if (loadingAnim) loadingAnim->StopAnim(true);
}

void LoadingUI::Open(float duration) {
    if (isOpen) return;
    if (message->GetText().empty()) message->SetText(GameMessageUtil::GetMessage(NowLoadingMessage));
    FadeTo(1, duration);
    if (loadingAnim) loadingAnim->StartAnim(false, true);
    isOpen = true;
}

void LoadingUI::Close(float duration) {
    if (!isOpen) return;
    FadeTo(0, duration);
    if (loadingAnim) loadingAnim->StopAnim(true);
    isOpen = false;
}

void LoadingUI::FadeTo(float alpha, float duration) {
    engine::Stop(fade);  // two at once would leave it half open
    fade = engine::Play(engine::Fade(canvasGroup, alpha, duration));
}
