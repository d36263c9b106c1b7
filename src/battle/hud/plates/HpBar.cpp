#include "battle/hud/plates/HpBar.h"

#include <cmath>

#include "battle/actors/StAilmentController.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(HpBar)

namespace {

/// Up from 0 to 1 and down again.
float Wave(engine::Time start) {
    const double seconds = (engine::Clock::Get().Now() - start).InSeconds();
    const auto phase = static_cast<float>(std::fmod(seconds * HpBar::blinkSpeed, 2));
    return phase <= 1 ? phase : 2 - phase;
}

/// It shrinks towards its left end.
void HoldLeft(engine::SceneObject& bar) {
    const engine::Vec2 size = bar.Size();
    engine::RectPlace& place = bar.Place();
    place.anchorMin = place.anchorMax = place.pivot = {0, 0.5f};
    place.anchoredPosition = {0, 0};
    bar.SetSize(size);
}

}  // namespace

void HpBar::Init() {
    if (fullSize == engine::Vec2(0)) {
        fullSize = hpBar->Object()->Size();
        HoldLeft(*hpBar->Object());
        if (damageBar) {
            HoldLeft(*damageBar->Object());
            damageColor = damageBar->GetColor();
        }
        if (dangerFrame) dangerFrame->Object()->SetActive(false);
    }
    SetHPDanger(false);
    engine::Stop(shrinking);
    hpBarRate = 0;  // what somebody else had doesn't trail behind
    nowHpBarImageIndex = -1;
    FinishCurse();
}

void HpBar::InitMaxHp(std::int64_t hp, std::int64_t newMaxHp, const StAilmentController* ailments) {
    nowHpBarImageIndex = -1;
    maxHp = newMaxHp;
    UpdateHp(hp, ailments);
}

float HpBar::RateOf(std::int64_t hp) const {
    return maxHp > 0 ? static_cast<float>(hp) / static_cast<float>(maxHp) : 0;
}

void HpBar::UpdateHp(std::int64_t hp, const StAilmentController* ailments) {
    if (damageBar) SetDamageBar(hpBarRate);
    const float rate = RateOf(hp);
    SetHpBar(rate);
    if (damageBar && hpBarRate < damageBarRate) DoDamageBar();
    if (hpText) hpText->SetText(std::to_string(hp));
    if (ailments) UpdateCurse(*ailments);
    if (dangerFrame) SetHPDanger(hp != 0 && rate <= DangerRate);
}

void HpBar::SetHpBar(float rate) {
    hpBarRate = engine::Clamp01(rate);
    hpBar->Object()->SetSize({hpBarRate * fullSize.x, fullSize.y});
    const int percent = static_cast<int>(hpBarRate * 100);
    int index = 0;
    for (std::size_t i = 0; i < maxRates.size(); ++i)
        if (maxRates[i] >= percent) index = static_cast<int>(i);
    if (index == nowHpBarImageIndex) return;
    nowHpBarImageIndex = index;
    hpBar->SetImageSprite(index);
    PaintHpBar();
}

void HpBar::PaintHpBar() {
    const auto band = static_cast<std::size_t>(nowHpBarImageIndex);
    hpBar->Image()->SetColor(band < barColors.size() ? barColors[band] * tint : tint);
}

void HpBar::SetDamageBar(float rate) {
    damageBarRate = engine::Clamp01(rate);
    damageBar->Object()->SetSize({damageBarRate * fullSize.x, fullSize.y});
}

void HpBar::DoDamageBar() {
    const float time =
        damageBarDecreaseTimeMin + (damageBarRate - hpBarRate) * (damageBarDecreaseTimeMax - damageBarDecreaseTimeMin);
    engine::Stop(shrinking);  // it would end at what was left before
    shrinking = engine::Play(engine::Resize(damageBar->Object(), {hpBarRate * fullSize.x, fullSize.y}, time));
}

void HpBar::UpdateDamage(int damage) {
    if (damageBar) SetDamageBar(RateOf(damage));
}

void HpBar::UpdateCurse(const StAilmentController& ailments) {
    const StAilmentData& curse = ailments.Curse();
    const bool isShown = Count(curseEndFrame) >= 1;
    if (isShown && !curse.IsActive) return FinishCurse();
    if (isShown || !curse.IsActive) return;
    curseEndFrame = curse.EndFrame;
    blinkStart = engine::Clock::Get().Now();
    curseBarImage->Object()->SetActive(true);
}

void HpBar::FinishCurse() {
    curseEndFrame = {};
    curseBarImage->Object()->SetActive(false);
}

void HpBar::SetHPDanger(bool on) {
    if (on == isDanger) return;
    isDanger = on;
    dangerFrame->Object()->SetActive(on);
    if (on) dangerBlinkStart = engine::Clock::Get().Now();
    else if (hpText) hpText->SetColor(engine::White);
}

void HpBar::SetColor(engine::Color color) {
    tint = color;
    PaintHpBar();
    if (damageBar) damageBar->SetColor(damageColor * color);
    if (hpText) hpText->SetColor(color);
}

void HpBar::UpdateLogic(RoomFrame curRoomFrame) {
    if (Count(curseEndFrame) >= 1) {
        if (curseEndFrame < curRoomFrame) FinishCurse();
        else curseBarImage->SetColor(engine::Lerp(engine::White, engine::Grey, Wave(blinkStart)));
        curseBarImage->Object()->Place() = hpBar->Object()->Place();  // over what is left, or the gauge would look full
    }
    if (!isDanger) return;
    const float blink = Wave(dangerBlinkStart);
    dangerColor.a = blink;
    dangerFrame->SetColor(dangerColor);
    if (hpText) hpText->SetColor(engine::Lerp(engine::White, engine::Color(1, 0, 0, 1), blink));
}
