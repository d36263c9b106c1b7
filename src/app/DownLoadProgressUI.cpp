#include "app/DownLoadProgressUI.h"

#include "battle/hud/BattleAnim.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"

REGISTER_COMPONENT(DownLoadProgressUI)
REGISTER_COMPONENT(LoadProgressView)

void DownLoadProgressUI::Init(const engine::Template* dlAnimObj) {
    if (!dlAnim && dlAnimObj) dlAnim = dlAnimObj->Make<BattleAnim>(dlAnimObjRoot);
    Resume();
    message->SetText(MessageText("Msg_System_10006000"));
    SetSliderProgress(0);
    SetTextProgress(0);
    engine::SceneObject* glint = effect->Object();
    seq = engine::Play(
        engine::Sequence()
            .Wait(2)
            .Then(engine::Bind(glint,
                               [glint] {
                                   glint->SetAnchoredPosition({0, glint->AnchoredPosition().y});
                               }))
            .Append(engine::MoveAnchored(glint, {progressEffectMoveX, glint->AnchoredPosition().y}, 1.5))
            .Repeat(-1));
}

void DownLoadProgressUI::SetTextProgress(float value) {
    const int tenths = static_cast<int>(value * 1000);
    constexpr int sizeOfTenths = 22;
    percentText->SetText(MessageText("Msg_System_10006700", tenths / 10, sizeOfTenths, tenths % 10));
}

void DownLoadProgressUI::ShowNothingToLoad() {
    message->SetText(MessageText("Msg_System_10006100"));
    SetSliderProgress(1);
    SetTextProgress(1);
}

void DownLoadProgressUI::Show() {
    Object()->SetActive(true);
    Resume();
}

void DownLoadProgressUI::Pause() {
    if (dlAnim) dlAnim->StopAnim(false);
}

void DownLoadProgressUI::Resume() {
    if (dlAnim) dlAnim->StartAnim(false, true);
}

void DownLoadProgressUI::SeqenceFinish() { engine::Stop(std::exchange(seq, {})); }

void LoadProgressView::Init() {
    descText->SetText(engine::Translated(
        "通信環境によって完了まで時間がかかります。<color=green>Wifi環境</color>でのダウンロードをお勧めします。"));
    loadingText->SetText(baseTitle);
    dotCount = 0;
    SetProgress(0);
}

void LoadProgressView::SetProgress(float value) {
    progressSlider->SetValue(value);
    percentText->SetText(std::to_string(static_cast<int>(value * 100)) + "%");
}

void LoadProgressView::UpdateLogic() {
    if (!Object()->IsActive()) return;
    elapsedTime += engine::Clock::Get().DeltaSeconds();
    if (elapsedTime < addSpan) return;
    elapsedTime = 0;
    dotCount = dotCount == maxDotCount ? 0 : dotCount + 1;
    loadingText->SetText(baseTitle + std::string(dotCount, dotText));
}
