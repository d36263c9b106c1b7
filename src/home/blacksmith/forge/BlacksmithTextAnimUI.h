/*
 * Declares the sliding row and its four kinds, for parameters, elements, skills and awakening.
 * Whoever shows them fills a row through its own setter and then handles all of them alike through
 * the base class, which has the sliding and stopping.
 */
#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
// The enums are declared with their underlying type, which lets them be passed by value without
// including their headers.
enum class ElementalType : int;
enum class ParamType : int;
enum class SkillKind : int;
}  // namespace Ostravins

/// A row that waits beside the screen and slides in.
class BlacksmithTextAnimUI : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{440, 44};
    virtual ~BlacksmithTextAnimUI() = default;
    virtual void SetStartPosition(float startPos);
    virtual void Slide(float slidePos, float duration, float delay, engine::Action callback);
    // Ends the movements that Slide began on this row, including one still waiting for its delay.
    void Stop() { engine::StopTweensOf(rectTransform); }

private:
    // The row moves as a whole: both position methods and Stop work on this one object.
    PART(engine::SceneObject, rectTransform, ".");
};

class ParameterAnimUI : public BlacksmithTextAnimUI {
public:
    // The type's number picks the icon image, so ParamType and the images of paramIcon must keep
    // the same order.
    void SetParam(Ostravins::ParamType paramType, int param, int addParam);

private:
    PART(ChangeSpriteImage, paramIcon);
    PART(engine::Text, paramText);
    PART(engine::Text, addParamText);
};

class ElementAnimUI : public BlacksmithTextAnimUI {
public:
    /// Of the attack, or else of the resistance. One that the piece doesn't have hides.
    void SetElemData(Ostravins::ElementalType elementType, bool isStatusType, int param, int addParam);

private:
    PART(ChangeSpriteImage, elementIcon);
    PART(ChangeSpriteImage, paramIcon);
    PART(engine::Text, elementName);
    PART(engine::Text, paramText);
    PART(engine::Text, addParamText);
};

class SkillAnimUI : public BlacksmithTextAnimUI {
public:
    // The same order as SkillLevel::LookType, whose value is what SetSkillData hands to the frame.
    enum class FrameIndex : int { Attack, Magic, Built, Passive };
    // Takes the level reached, and hides the row for kinds other than active and passive.
    void SetSkillData(const TableContainer& container, const std::shared_ptr<SpriteScriptableObject>& iconSprites,
                      std::uint32_t id, std::uint32_t lv, Ostravins::SkillKind skillKind);

private:
    PART(engine::Image, skillIcon);
    PART(ChangeSpriteImage, skillIconFrame);
    PART(engine::Text, skillUpText);
};

class AwakeAnimUI : public BlacksmithTextAnimUI {
public:
    // Chooses between two messages; the levels are passed separately.
    enum class LevelCapType : int { Composite, Powerup };
    void SetLevelCapReleaseMessage(LevelCapType type, std::uint32_t beforeLv, std::uint32_t afterLv);
    // Counts slots from 1, so a caller with an index must add 1.
    void SetRuneSlotReleaseMessage(int num);

private:
    PART(engine::Text, message);
};
