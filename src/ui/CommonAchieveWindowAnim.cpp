/*
 * Fills and plays the banner; the clip reports its end through an event, which sets the flag that
 * IsFinish returns.
 */
#include "ui/CommonAchieveWindowAnim.h"

#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/CommonAchieveWindowAnim", CommonAchieveWindowAnim)

void CommonAchieveWindowAnim::SetHeghtSize(float height) {
    window->Object()->SetSizeDelta({window->Object()->SizeDelta().x, height});
}

void CommonAchieveWindowAnim::SetChangeSpriteImage(SymbolMark mark) { symbol->SetImageSprite(static_cast<int>(mark)); }

void CommonAchieveWindowAnim::StartAnim() {
    if (!myAnimation) return;
    Object()->SetActive(true);
    // Cleared before playing, or IsFinish would still answer for the previous run.
    Reset();
    myAnimation->Play();
}

void CommonAchieveWindowAnim::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnFinish") OnFinish();
}
