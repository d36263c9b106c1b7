#pragma once

#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class DropBonusUI;
class LimitedEffectStatus;
class SpriteScriptableObject;

/// The player's timed effects; in a battle the drop bonus, too.
class LimitedEffectsView : public Tavro::CustomBehaviour {
public:
    void Init(std::shared_ptr<SpriteScriptableObject> icons, bool inBattle);
    /// After the account's effects may have changed.
    void UpdateLimtedEffectStatus();
    void LimitedEffectFinishCallback(LimitedEffectStatus* item);
    void SetLimitedEffectStatusActive(bool isActive) { Object()->SetActive(isActive); }
    /// Each frame of a battle. Only battles use it, and only they know that class.
    template <class BattleSceneManager>
    void UpdateLogic(const BattleSceneManager& bsm) {
        if (!IsBonusDue()) return;
        const auto* players = bsm.PlayerManager();
        const auto* player = players ? players->GetControlPlayer() : nullptr;
        ShowBonus(player ? player->GetSurvivalSecondTime(bsm.GameTime()) : 0);
    }

private:
    /// Every ten seconds.
    bool IsBonusDue();
    void ShowBonus(std::int64_t survivedSeconds);

    PART(engine::LayoutGroup, rows, ".");
    std::vector<engine::Ref<LimitedEffectStatus>> ltdEffStList;
    engine::Ref<DropBonusUI> dropBonusUI;
    std::shared_ptr<SpriteScriptableObject> iconSprite;
    bool isBattle = false;
    float elaspedTime = 0;
};
