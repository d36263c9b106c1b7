/*
 * Declares the row component that Setup fills, with a second look for the gacha page that is
 * switched on afterwards.
 */
#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class SkillKind : int;
}

/// A skill in one row: name, icon and level.
class SkillItemUI : public Tavro::CustomBehaviour {
public:
    // Image numbers for both nameBg and frame. They match SkillLevel::LookType value for value,
    // since Setup casts one to the other.
    enum class FrameIndex : int { Attack, Magic, Building, Passive };
    void Setup(const TableContainer& container, std::uint32_t id, std::uint32_t lv, Ostravins::SkillKind skillKind,
               bool isUp, const std::shared_ptr<SpriteScriptableObject>& sprites);
    void ChangeGachaPageSkillUI();

private:
    void SetFrame(FrameIndex index);

    PART(engine::Text, skillName);
    PART(ChangeSpriteImage, nameBg);
    PART(engine::Image, icon);
    PART(ChangeSpriteImage, frame);
    // May be absent; Setup then returns before it touches level or upImg.
    PART(ChangeSpriteImage, levelBg, engine::Optional);
    PART(engine::Text, level, "levelBg/");
    PART(engine::Image, upImg);
    PART(engine::Image, gachaPageFrame, engine::Optional);
};
