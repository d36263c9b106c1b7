#pragma once

#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class HomeUIDialog;
class SkillListItem;
class SpriteScriptableObject;
class TableContainer;

namespace Ostravins {
enum class SkillKind : int;
/// Where a player has a skill from.
enum class SkillPlaceType : int { Job, CommonJob, JobAll, Equipment, SkillRune, Max };
}  // namespace Ostravins

/// The skills from one place, side by side under its name. A press shows one in detail.
class HomeSkillDataList : public Tavro::CustomBehaviour {
public:
    using Skill = Ostravins::WebApi::Container::Skill;

    /// The name of its message.
    static const char* PlaceName(Ostravins::SkillPlaceType placeType);

    void Set(TableContainer& container, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
             Ostravins::SkillPlaceType placeType, Ostravins::SkillKind skillKind, const std::vector<Skill>& skills,
             const SkillListItem* baseSkillIcon, HomeUIDialog* uiDialog);

private:
    PART(engine::LayoutGroup, rootRect, ".");
    PART(engine::ContentSizeFitter, rootSize, ".");
    PART(engine::SceneObject, titleRect);
    PART(engine::Text, title, "titleRect/");
    PART(engine::Text, skillCountFixedText, "titleRect/");
    PART(engine::Text, skillCount, "titleRect/");
    PART(engine::LayoutGroup, iconFieldRect);
    PART(engine::ContentSizeFitter, iconFieldSize, "iconFieldRect");
    std::vector<engine::Ref<SkillListItem>> skillIconList;
};
