/*
 * Declares the view of a rune's skill, with icon, level, type, cooldown, weapon and description.
 * SetUp gives it icons and tables once, after which SetSkillRuneData can be called for one rune
 * after another.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class SpriteScriptableObject;
class TableContainer;

/// The skill that a rune gives.
class HomeSkillRuneDetail : public Tavro::CustomBehaviour {
public:
    void SetUp(std::shared_ptr<SpriteScriptableObject> icons, TableContainer* tables);
    void SetSkillRuneData(const Ostravins::WebApi::Container::SkillRune& skillRune);
    /// `type`: 1 for one that is used, 2 for one that always works. `coolTime`: seconds.
    void SetData(std::uint32_t skillLv, int type, std::uint32_t coolTime, bool isMagic, const std::string& name,
                 const std::string& detail, const std::string& equip, const std::string& iconName);
    // The state for a rune that has no master row; the next SetData brings the hidden parts back.
    void SetUnUsedData();

private:
    PART(ChangeSpriteImage, icon);
    PART(engine::SceneObject, levelRoot);
    PART(engine::Text, level, "levelRoot/");
    PART(engine::SceneObject, equipTypeRoot);
    PART(engine::Text, equipText, "equipTypeRoot/");
    PART(engine::Text, ct);
    PART(ChangeSpriteImage, typeIcon);
    PART(engine::Text, typeIconText, "typeIcon/");
    PART(engine::Text, skillName);
    PART(engine::Text, info);
    // Held together with whoever passed it in, so the icons last as long as this view.
    std::shared_ptr<SpriteScriptableObject> skillIcon;
    engine::Ref<TableContainer> container;
};
