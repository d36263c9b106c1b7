/*
 * Fills a purchase dialog and sizes it to its content. The layouts build on one another: the
 * double one runs the single one first and the warning one runs the double one, each then
 * switching on what it adds and calling SetFrame again, so the last frame holds. Since SetSingle
 * switches the top row and the warning off, one dialog can be set up again in another layout.
 */
#include "ui/ShopDialog.h"

#include <algorithm>

#include "engine/Theme.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(ShopDialog)

void ShopDialog::SetButtonCallback(const std::string& okMsg, engine::Action okCallback, const std::string& canselMsg,
                                   engine::Action canselCallback) {
    ok->SetButtonText(okMsg);
    ok->Setup(engine::Bind(this, [okCallback] { okCallback(); }));
    cansel->SetButtonText(canselMsg);
    // The button takes the same way as the back key, so both run the one stored callback.
    cansel->Setup(engine::Bind(this, &ShopDialog::OnBackKey));
    cancelCacheCallback = std::move(canselCallback);
}

namespace {
void ShowIcon(engine::Image* icon, engine::SpritePtr sprite, engine::MaterialPtr mat) {
    icon->SetSprite(std::move(sprite));
    icon->material = std::move(mat);
    // Comes after SetSprite, since the native size is that of the sprite now set.
    icon->SetNativeSize();
}
}  // namespace

// The sizes are applied as given, while y is a lower bound. For the single layout 560 / 2 = 280,
// so 220 stands unless the margin is below 60; then 280 less the margin wins.
void ShopDialog::SetFrame(Vec2 bgSize, Vec2 effectSize, Vec2 position) {
    bg->Object()->SetSizeDelta(bgSize);
    bgEffect->Object()->SetSizeDelta(effectSize);
    // Whatever rows it has, the title stands at its top.
    position.y = std::max(position.y, bgSize.y / 2 - engine::Theme::Margin);
    frameRect->Object()->SetAnchoredPosition(position);
}

void ShopDialog::SetSingle(const std::string& titleMsg, const std::string& wordMsg, const std::string& btTitle,
                           const std::string& btLeft, const std::string& btRight, engine::SpritePtr sprite,
                           engine::MaterialPtr mat) {
    title->SetText(titleMsg);
    word->SetText(wordMsg);
    topRow->Object()->SetActive(false);
    bottomTitle->SetText(btTitle);
    bottomLeftText->SetText(btLeft);
    bottomRightText->SetText(btRight);
    ShowIcon(bottomIcon, std::move(sprite), std::move(mat));
    SetFrame(singleBgSize, singleEffectSize, framePos);
    warning->Object()->SetActive(false);
}

void ShopDialog::SetDouble(const std::string& titleMsg, const std::string& wordMsg, const std::string& btTitle,
                           const std::string& btLeft, const std::string& btRight, engine::SpritePtr btSprite,
                           const std::string& tpTitle, const std::string& tpLeft, const std::string& tpRight,
                           engine::SpritePtr tpSprite, engine::MaterialPtr mat) {
    // The material is copied here because the top icon needs it again below; the bottom sprite is
    // used once and moved.
    SetSingle(titleMsg, wordMsg, btTitle, btLeft, btRight, std::move(btSprite), mat);
    topRow->Object()->SetActive(true);
    topTitle->SetText(tpTitle);
    topLeftText->SetText(tpLeft);
    topRightText->SetText(tpRight);
    ShowIcon(topIcon, std::move(tpSprite), std::move(mat));
    SetFrame(DoubleBgSize, DoubleEffectSize, framePos);
}

void ShopDialog::SetDouble(const std::string& titleMsg, const std::string& wordMsg, const std::string& btTitle,
                           const std::string& btLeft, const std::string& btRight, engine::SpritePtr btSprite,
                           const std::string& tpTitle, const std::string& tpLeft, const std::string& tpRight,
                           engine::SpritePtr tpSprite, engine::MaterialPtr mat, const std::string& warningMsg) {
    SetDouble(titleMsg, wordMsg, btTitle, btLeft, btRight, std::move(btSprite), tpTitle, tpLeft, tpRight,
              std::move(tpSprite), std::move(mat));
    // Must follow the call above, whose SetSingle hides the warning.
    warning->Object()->SetActive(true);
    warning->SetText(warningMsg);
    SetFrame(DoubleWarningBgSize, DoubleWarningEffectSize, frameWarningPos);
}

void ShopDialog::OnBackKey() { cancelCacheCallback(); }
