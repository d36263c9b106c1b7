#include "ui/PageIndexer.h"

#include "framework/AppManager.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(PageIndexer)

namespace {
constexpr float fadeDuration = 0.5f;
constexpr float fadeOutDelay = 2;
constexpr int currentPage = 0, otherPage = 1;  // sprites of a dot
}  // namespace

void PageIndexer::Init() {
    if (std::exchange(isInit, true)) return;
    iconInstances = {origIndexIcon};
    canvasGroup = Object()->Get<engine::CanvasGroup>();
    if (!canvasGroup) canvasGroup = Object()->Add<engine::CanvasGroup>();
}

void PageIndexer::Setup(int count) {
    for (const auto& icon : iconInstances) icon->Object()->SetActive(false);
    CreateIcon(count);
    SetActiveIndex(0);
    SetCanvasGroupAlpha(0);
    waitTime = 0;
}

void PageIndexer::CreateIcon(int count) {
    Object()->SetSizeDelta({static_cast<float>(count - 1) * iconSpan, Object()->SizeDelta().y});
    usingIconCount = static_cast<std::size_t>(std::max(count, 0));
    while (iconInstances.size() < usingIconCount)
        iconInstances.push_back(engine::Instantiate(origIndexIcon.Get(), Object()));
    for (std::size_t i = 0; i < usingIconCount; ++i) {
        engine::SceneObject* icon = iconInstances[i]->Object();
        icon->SetActive(true);
        icon->SetParent(Object(), false);
        icon->Place().anchorMin = icon->Place().anchorMax = {0, 0.5f};
        icon->SetAnchoredPosition({static_cast<float>(i) * iconSpan, 0});
        icon->SetLocalScale({1, 1, 1});
        iconInstances[i]->SetImageSprite(otherPage);
    }
}

void PageIndexer::SetActiveIndex(int index) {
    if (activeIndexIcon) activeIndexIcon->SetImageSprite(otherPage);
    const bool isThere = index >= 0 && index < GetUsingIconCount();
    activeIndexIcon = isThere ? iconInstances[static_cast<std::size_t>(index)] : nullptr;
    if (activeIndexIcon) activeIndexIcon->SetImageSprite(currentPage);
}

void PageIndexer::ActivateIndex(int index) {
    SetActiveIndex(index);
    if (!isInit) return;
    if (waitTime > 0) waitTime = fadeOutDelay;
    else fsm.Transition({this, &PageIndexer::StateFadeIn});
}

void PageIndexer::UpdateLogic() {
    if (isInit) fsm.UpdateLogic();
}

void PageIndexer::Fade(float alpha) {
    engine::Stop(tween);
    tween = engine::Play(engine::Fade(canvasGroup, alpha, fadeDuration));
}

void PageIndexer::StateFadeIn(Signal signal) {
    if (signal == Signal::Enter) Fade(1);
    else if (signal == Signal::Execute && !tween.IsPlaying()) fsm.Transition({this, &PageIndexer::StateIdle});
}

void PageIndexer::StateIdle(Signal signal) {
    if (signal == Signal::Enter) waitTime = fadeOutDelay;
    if (signal != Signal::Execute) return;
    waitTime -= Quon::Sys::AppManager::GetLimitedDeltaTime(2);
    if (waitTime <= 0) fsm.Transition({this, &PageIndexer::StateFadeOut});
}

void PageIndexer::StateFadeOut(Signal signal) {
    if (signal == Signal::Enter) Fade(0);
    else if (signal == Signal::Execute && !tween.IsPlaying()) fsm.Transition(nullptr);
}
