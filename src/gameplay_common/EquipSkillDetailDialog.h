#pragma once

#include <memory>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"

class FlipButton;
class HomeSkillDetailItem;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class SkillKind : int;
}

/// Lists the skills of a piece of equipment with their descriptions.
class EquipSkillDetailDialog : public Tavro::CustomBehaviour {
public:
    virtual void Open(engine::Action callback);
    virtual void Close(engine::Action callback);
    void Init(TableContainer& tables, const std::shared_ptr<SpriteScriptableObject>& sprites,
              const std::shared_ptr<engine::Template>& iconTemplate, engine::Action closeCallback);
    void HideSkillDetailListItem();
    void Setup(int index, std::uint32_t id, std::uint32_t lv, Ostravins::SkillKind skillKind, bool isUp);
    void Finish();

private:
    PART(engine::Image, dialogRect);
    PART(engine::LayoutGroup, dialogParts, "dialogRect");
    PART(engine::ContentSizeFitter, dialogSize, "dialogRect");
    PART(engine::Text, title, "dialogRect/");
    PARTS(HomeSkillDetailItem, skillDetailListItem, "dialogRect/");
    PART(FlipButton, closeButton, "dialogRect/");
    ScalingWindow window;
    engine::Action closeAction;
    engine::Ref<TableContainer> container;
    std::shared_ptr<SpriteScriptableObject> skillIconSprite;
    std::shared_ptr<engine::Template> SkillListIconObj;
};
