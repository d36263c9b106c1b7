#pragma once

#include <vector>

#include "framework/CustomBehaviour.h"

class BattlePaletteItemUI;
class BattlePaletteSlot;

/// The block of buttons at the lower edge: four skills and the items.
class BattlePaletteUI : public Tavro::CustomBehaviour {
public:
    const std::vector<engine::Ref<BattlePaletteSlot>>& GetSkillSlots() const { return skillSlots; }
    BattlePaletteItemUI* GetItemUI() const { return itemUI; }

private:
    PARTS(BattlePaletteSlot, skillSlots);
    PART(BattlePaletteItemUI, itemUI);
};
