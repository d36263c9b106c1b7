#pragma once

#include <cstdint>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/BattleTime.h"

class ChangeSpriteImage;
class StAilmentController;

/// A gauge of HP: its colour follows the rest, what was lost trails behind, and danger blinks.
class HpBar : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{160, 20};
    static constexpr float DangerRate = 0.1f;
    static constexpr float blinkSpeed = 3;  // half waves a second

    void Init();
    /// Ailments may be none; then a curse goes on as it is.
    void InitMaxHp(std::int64_t hp, std::int64_t maxHp, const StAilmentController* ailments);
    void UpdateHp(std::int64_t hp, const StAilmentController* ailments);
    void SetColor(engine::Color color);
    void UpdateDamage(int damage);
    /// Whoever has it may be cursed or cured at any time.
    void UpdateCurse(const StAilmentController& ailments);
    void UpdateLogic(RoomFrame curRoomFrame);
    float Rate() const { return hpBarRate; }

private:
    float RateOf(std::int64_t hp) const;
    void SetHpBar(float rate);
    void PaintHpBar();
    void SetDamageBar(float rate);
    void DoDamageBar();
    void FinishCurse();
    void SetHPDanger(bool on);

    PART(engine::Image, dangerFrame);
    PART(engine::Image, damageBar);
    PART(ChangeSpriteImage, hpBar);
    PART(engine::Image, curseBarImage);
    PART(engine::Text, hpText);
    /// From the highest band of HP in per cent to the lowest, and how the bar looks in it.
    FIELD(std::vector<int>, maxRates, {100, 50, 20});
    FIELD(std::vector<engine::Color>, barColors, {{0.3f, 0.9f, 0.3f, 1}, {1, 0.8f, 0.2f, 1}, {1, 0.3f, 0.2f, 1}});
    FIELD(float, damageBarDecreaseTimeMin, 0.5f);
    FIELD(float, damageBarDecreaseTimeMax, 1);
    FIELD(engine::Color, dangerColor, 1, 1, 1, 1);

    std::int64_t maxHp = 0;
    float hpBarRate = 0, damageBarRate = 0;
    engine::TweenHandle shrinking;
    engine::Vec2 fullSize{0, 0};
    int nowHpBarImageIndex = -1;
    engine::Color tint = engine::White, damageColor = engine::White;  // the one of the whole gauge
    RoomFrame curseEndFrame{};                                        // 0: no curse
    engine::Time blinkStart, dangerBlinkStart;
    bool isDanger = false;
};
