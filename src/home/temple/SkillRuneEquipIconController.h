#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/List.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;

/// A small row of the rune slots that a piece of equipment can have: which of them hold a rune.
class SkillRuneEquipIconController : public Tavro::CustomBehaviour {
public:
    /// As SkillRuneSlotManager, whatever the level of awakening.
    void Setup(std::span<const std::int8_t> releaseRunes, const engine::List<std::int32_t>& sruneEquipStatus);
    void HideAllIcon();

private:
    void SetupIcon(std::size_t count);
    void SetEquipmentStatus(std::size_t runeSlotCount, const engine::List<std::int32_t>& sruneEquipStatus);

    PART(ChangeSpriteImage, baseIcon);
    FIELD(float, space, 0);  // before the first one
    std::vector<engine::Ref<ChangeSpriteImage>> iconList;
};
