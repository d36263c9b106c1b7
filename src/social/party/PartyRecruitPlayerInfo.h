#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/RecruitInfo.h"

class AvatarFace;
class ChangeSpriteImage;
class FlipButton;
class FriendMark;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins::WebApi::Container {
struct UserData;
}

/// A place in a party that recruits: who holds it, or which job is wanted for it.
class PartyRecruitPlayerInfo : public Tavro::CustomBehaviour {
public:
    using RecruitJobType = Ostravins::RecruitJobType;
    using UserData = Ostravins::WebApi::Container::UserData;

    void Init(int placeIndex, std::shared_ptr<SpriteScriptableObject> jobIcons, TableContainer* tables,
              bool isSearching);
    void SetUserData(const UserData& user, bool isLeader);
    void SetNotUserData(int freeSlot);
    void ChangeType(RecruitJobType wanted);
    void SetPopIcon(bool isActive) { popIcon->SetActive(isActive); }
    /// Its place in the window, which its button tells.
    void SetIndex(int value) { index = value; }
    void SetButtonAction(engine::Callback<void(int index)> action);
    void SetSlotParent(engine::SceneObject* rect);
    /// Free places show that somebody is looked for.
    void SetAnimActive(bool isActive) { isAnimActive = isActive; }

    RecruitJobType JobType() const { return jobType; }
    /// The member's seat in the room, or the place's own number while it is free.
    int Slot() const { return slot; }
    /// When the member came; free places come after all members.
    std::int64_t tStart() const { return joined; }
    std::uint32_t uID() const { return user; }

public:
    void OnFrame();

private:
    void SetRecruitText(RecruitJobType type);
    void SetJob(const UserData& data);

    PART(engine::SceneObject, info);
    PART(ChangeSpriteImage, friendBg, "info/");
    PART(ChangeSpriteImage, icon, "info/");
    PART(AvatarFace, face, "icon/");
    PART(engine::Text, level, "info/");
    PART(engine::Text, userName, "info/");
    PART(engine::Text, userJob, "info/");
    PART(engine::Image, leaderIcon, "info/");
    PART(engine::SceneObject, friendMarkRoot, "info/");
    PART(engine::Text, noneMember);
    PART(engine::SceneObject, search);
    PART(engine::Image, circle, "search/");
    PART(engine::Image, frame);
    PART(FlipButton, button);
    PART(engine::SceneObject, popIcon);
    PART(engine::Text, popText, "popIcon/");
    engine::Ref<FriendMark> friendMark;

    std::shared_ptr<SpriteScriptableObject> jobSprite;
    engine::Ref<TableContainer> container;
    RecruitJobType jobType = RecruitJobType::All;
    int slot = -1, index = 0;
    std::int64_t joined = 0;
    std::uint32_t user = 0;
    bool isAnimActive = false;
};
