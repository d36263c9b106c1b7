#pragma once

#include <cstdint>
#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class FlipButton;
class SkillListItem;
class SpriteScriptableObject;
class TableContainer;

/// One skill in detail.
class SkillDetailDialog : public Tavro::CustomBehaviour {
public:
    void Init();
    void Setup(const TableContainer& tables, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
               std::uint32_t sId, std::uint32_t sLv);
    void SetCloseButtonCallback(engine::Action callback);
    void OnBackKey() { closeCacheCallback(); }

private:
    PART(engine::Image, bg);
    PART(engine::LayoutGroup, rows, "bg");
    PART(ChangeSpriteImage, skillNameBg, "bg/");
    PART(engine::Text, skillName, "skillNameBg/");
    PART(ChangeSpriteImage, skillIconBg, "bg/");
    PART(engine::SceneObject, skillIconBgRect, "skillIconBg");
    PART(ChangeSpriteImage, levelBg, "bg/");
    PART(engine::Text, level, "levelBg/");
    PART(engine::LayoutGroup, coolTimeRoot, "bg/");
    PART(engine::Text, coolTimeValue, "coolTimeRoot/");
    PART(engine::Text, description, "bg/");
    PART(FlipButton, closeButton, "bg/");

    engine::Ref<SkillListItem> skillIcon;
    engine::Action closeCacheCallback;
    bool isInit = false;
};
