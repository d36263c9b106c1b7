#pragma once

#include <cstdint>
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
    /// Each frame of a battle; the bonus grows with the time that the player has survived.
    void UpdateLogic(std::int64_t survivedSeconds);

private:
    PART(engine::LayoutGroup, rows, ".");
    std::vector<engine::Ref<LimitedEffectStatus>> ltdEffStList;
    engine::Ref<DropBonusUI> dropBonusUI;
    std::shared_ptr<SpriteScriptableObject> iconSprite;
    bool isBattle = false;
    float elaspedTime = 0;
};
