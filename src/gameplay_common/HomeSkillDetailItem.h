#pragma once

#include <memory>

#include "engine/Assets.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class SkillListItem;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class SkillKind : int;
}

/// A skill with its description; what is better than at the level below stands in green.
class HomeSkillDetailItem : public LimitedScrollItem {
public:
    void Setup(const TableContainer& container, std::uint32_t id, std::uint32_t lv, Ostravins::SkillKind skillKind,
               bool isUp, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
               const std::shared_ptr<engine::Template>& SkillListIconObj);
    void SetDataCallback(engine::Callback<void(HomeSkillDetailItem*)> callback) {
        setDataCallback = std::move(callback);
    }
    void UpdateItem(int index) override;
    PROPERTY(int, Index, 0)

private:
    PART(ChangeSpriteImage, bg);
    PART(ChangeSpriteImage, type, "bg/");
    PART(engine::Text, skillName, "bg/");
    PART(engine::Text, skillDesc, "bg/");
    PART(engine::SceneObject, skillIconRoot, "bg/");
    PART(engine::SceneObject, coolTimeRoot, "bg/");
    PART(engine::Text, coolTimeValue, "coolTimeRoot/");
    engine::Ref<SkillListItem> skillIcon;
    engine::Callback<void(HomeSkillDetailItem*)> setDataCallback;
};
