#include "battle/hud/messages/BattleUIStartPanel.h"

#include "engine/Tween.h"

REGISTER_COMPONENT(BattleUIStartPanel)
REGISTER_COMPONENT(BattleUITextCutin)

void BattleUIStartPanel::Open(float viewTime, float fadeDuration) {
    Object()->SetActive(true);
    const auto show = [this](float alpha) {
        for (const auto& image : images) image->SetColor({1, 1, 1, alpha});
    };
    show(1);
    engine::Play(engine::Tween(this, fadeDuration, engine::Bind(this, [show](float way) { show(1 - way); }))
                     .Delay(viewTime)
                     .OnComplete(engine::Bind(this, [this] { Object()->SetActive(false); })));
}

void BattleUITextCutin::StartCutin(const std::string& text, float screenWidth) {
    engine::SceneObject* words = cutinText->Object();
    cutinText->SetText(text);
    words->SetSize({cutinText->PreferredWidth(), words->Size().y});
    const float outside = (words->Size().x + screenWidth) / 2, y = words->AnchoredPosition().y;
    words->SetAnchoredPosition({outside, y});
    engine::Play(engine::Sequence()
                     .Append(engine::MoveAnchored(words, {0, y}, slideTime))
                     .Join(engine::Fade(bg, 1, slideTime))
                     .Wait(appearTime)
                     .Append(engine::MoveAnchored(words, {-outside, y}, slideTime))
                     .Join(engine::Fade(bg, 0, slideTime)));
}
