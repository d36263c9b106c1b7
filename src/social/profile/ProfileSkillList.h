#pragma once

#include <array>

#include "engine/Canvas.h"
#include "gameplay_common/HomeSkillDataList.h"
#include "webapi/SocialRecords.h"

class UIScrollRectEx;

/// What a player can do in his present job, by where it comes from.
class ProfileSkillList : public Tavro::CustomBehaviour {
public:
    using Skill = Ostravins::WebApi::Container::Skill;
    using User = Ostravins::WebApi::Container::UserData;
    using UserSkills = engine::List<Ostravins::WebApi::Container::UserSkill>;
    using Places = std::array<std::vector<Skill>, static_cast<std::size_t>(Ostravins::SkillPlaceType::Max)>;

    /// Of the player's own skills those that serve every job stand apart, also when this one has taught them.
    static Places Gather(const TableContainer& container, Ostravins::SkillKind skillKind, const User& userData,
                         const UserSkills& userSkills, bool isOwn = false);

    void Init(Ostravins::SkillKind skillKind, TableContainer& container,
              const std::shared_ptr<SpriteScriptableObject>& skillIconSprite, const User& userData,
              const UserSkills& userSkills, const SkillListItem* baseSkillIcon, const engine::SceneObject* listObj,
              HomeUIDialog* uiDialog);
    void FixScrollPosition();
    UIScrollRectEx* ScrollRect() const { return scrollRectEx; }

private:
    PART(engine::Text, titleText);
    PART(UIScrollRectEx, scrollRectEx);
    PART(engine::LayoutGroup, content, "scrollRectEx/Viewport/Content");
    PART(engine::ContentSizeFitter, contentSize, "scrollRectEx/Viewport/Content");
    std::array<engine::Ref<HomeSkillDataList>, static_cast<std::size_t>(Ostravins::SkillPlaceType::Max)> skillDataList;
};
