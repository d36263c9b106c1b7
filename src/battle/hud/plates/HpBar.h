#pragma once

#include <cstdint>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/BattleTime.h"

class ChangeSpriteImage;
class StAilmentController;

/// A gauge of HP: its colour follows the rest, what was lost trails behind, and danger blinks.
class HpBar : public Tavro::CustomBehaviour {
public:
    static constexpr float DangerRate = 0.1f;
    static constexpr float blinkSpeed = 3;  // half waves a second

    void Init();
    /// Ailments may be none; then a curse goes on as it is.
    void InitMaxHp(std::int64_t hp, std::int64_t maxHp, const StAilmentController* ailments);
    void UpdateHp(std::int64_t hp, const StAilmentController* ailments);
    void SetColor(engine::Color color);
    void UpdateDamage(int damage);
    void UpdateLogic(RoomFrame curRoomFrame);
};
