#pragma once

#include <span>
#include <vector>

#include "engine/List.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
namespace engine {
class Image;
}

class SkillRuneSlotIcon : public Tavro::CustomBehaviour {
public:
    /// 0 empty, 1 with a rune, 2 locked.
    void SetImageIndex(int index);
    void SetUnLockEffectActive(bool isActive);

private:
    PART(ChangeSpriteImage, icon);
    PART(engine::Image, unLockEfImg, "icon/");
};

/// The rune slots of a piece of equipment in a row.
class SkillRuneSlotManager : public Tavro::CustomBehaviour {
public:
    /// `releaseRunes`: the level of awakening that opens each slot; `sruneStatus`: 1 for one that holds a rune.
    void Setup(std::uint32_t syLv, std::span<const std::int8_t> releaseRunes,
               const engine::List<std::int32_t>& sruneStatus, bool isAwakeRankUp);

private:
    PART(SkillRuneSlotIcon, baseIcon);
    FIELD(float, space, 60);
    std::vector<engine::Ref<SkillRuneSlotIcon>> slotList;
};
