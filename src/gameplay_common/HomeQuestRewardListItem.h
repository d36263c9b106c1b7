#pragma once

#include "ui/LimitedScrollItem.h"

class QuestData;
class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}

/// One of the things that the first clear of a quest gives.
class HomeQuestRewardListItem : public LimitedScrollItem {
public:
    void SetList(std::size_t index, const QuestData& quest, const SceneHome* home, const engine::Template& iconPrefab);
    /// `isOnce`: there is one of it, which needs no number.
    void SetNumAndName(bool isOnce, const std::string& name, std::uint32_t count);

private:
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, nameText);
    PART(engine::Text, num);
    FIELD(std::string, format, "x{0}");
    engine::Ref<itemSetIcon> icon;
};
