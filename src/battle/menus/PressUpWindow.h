#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class SpriteScriptableObject;
class TableContainer;

namespace Ostravins {
enum class SkillKind : int;
/// Where a balloon stands, seen from its button.
enum class PositionType : int { LeftTop, Top, RightTop, Left, Right, LeftBottom, Bottom, RightBottom };
}  // namespace Ostravins

/// What a skill does, in a balloon while a finger rests on it. Its owner opens and closes it.
class PressUpWindowBase : public Tavro::CustomBehaviour {
public:
    virtual ~PressUpWindowBase() = default;
    void OnMade();
    void SetSkillUI(const TableContainer& tables, std::uint32_t id, std::uint32_t level, Ostravins::SkillKind kind,
                    const std::shared_ptr<SpriteScriptableObject>& sprites);
    void Open() { Object()->SetActive(true); }
    void Close() { Object()->SetActive(false); }

protected:
    /// The plates behind names.
    enum class Plate : int { Item = 0, Skill = 2, Passive = 5 };
    struct Words {
        std::string name, desc, equip;
        std::uint32_t level = 0;  // 0 hides it
        std::uint8_t coolTime = 0;
    };

    virtual void HideAllIconRoot();
    void SetEquipType(const std::string& text);
    virtual void SetCoolTimeText(std::uint8_t seconds);
    void Show(const Words& words);

    PART(engine::SceneObject, bgRect);
    PART(engine::Image, background, "bgRect");
    PART(ChangeSpriteImage, itemNameBg, "bgRect/");
    PART(engine::Text, itemName, "bgRect/");
    PART(engine::Text, itemDesc, "bgRect/");
    PART(engine::Text, coolTimeValue, "bgRect/");
    PART(engine::SceneObject, skillIconRoot, "bgRect/");
    PART(ChangeSpriteImage, skillIcon, "skillIconRoot/");
    PART(ChangeSpriteImage, skillIconFrame, "skillIconRoot/");
    PART(engine::SceneObject, passiveIconRoot, "bgRect/");
    PART(ChangeSpriteImage, passiveIcon, "passiveIconRoot/");
    PART(ChangeSpriteImage, levelBg, "bgRect/");
    PART(engine::Text, levelText, "levelBg/");
    PART(engine::Text, equipText, "bgRect/");

private:
    void SetPassive(const TableContainer& tables, std::uint32_t id, Words& words,
                    const std::shared_ptr<SpriteScriptableObject>& sprites);
    void SetActiveSkill(const TableContainer& tables, std::uint32_t id, Words& words,
                        const std::shared_ptr<SpriteScriptableObject>& sprites);
};

/// That of the action board, which tells of battle items as well and points at its button.
class PressUpWindow : public PressUpWindowBase {
public:
    void SetBattleItemUI(const engine::SpritePtr& sprite, const engine::MaterialPtr& material, const std::string& name,
                         const std::string& desc);
    /// It goes on moving with the button.
    void SetPosition(engine::SceneObject* button, Ostravins::PositionType type);

protected:
    void HideAllIconRoot() override;
    void SetCoolTimeText(std::uint8_t seconds) override;

private:
    PART(engine::Text, coolTimeText, "bgRect/");
    PART(engine::SceneObject, battleItemIconRoot, "bgRect/");
    PART(engine::Image, valiableItemIconImage, "battleItemIconRoot/");
    PARTS(engine::Image, arrowList);  // down, up, left and right
};

/// That of the list of learnt skills.
class SkillPressUpWindow : public PressUpWindowBase {
public:
    /// Beside the cell, but within that width.
    void SlipWidthPostion(const engine::SceneObject* cell, float width);

protected:
    void SetCoolTimeText(std::uint8_t seconds) override;

private:
    PART(engine::Image, coolTimeImage, "bgRect/");
    float rise = 0;  // of the balloon over its cell
};
