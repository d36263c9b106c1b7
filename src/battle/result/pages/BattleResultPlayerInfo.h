#pragma once

#include "battle/scene/BattleDataContainer.h"
#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class FlipButton;
class FriendMark;
class SceneBattleResult;
class SpriteScriptableObject;
class TableContainer;

/// Somebody who was in the party: with job and power, or with what playing together has brought.
class BattleResultPlayerInfo : public LimitedScrollItem {
public:
    using PartyMemberData = BattleDataContainer::PartyMemberData;
    using UserData = Ostravins::WebApi::Container::UserData;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    void SetFriendMark();
    /// `callback` hears that the member is something else to the player now.
    void SetCallback(engine::Callback<PartyMemberData(int index)> getUser, const SpriteTable& jobIcon,
                     TableContainer& container, engine::Callback<void(const UserData&)> toProfile,
                     engine::Callback<void(const UserData&)> callback);
    void UpdateItem(int index) override;
    void SetMatchingData(std::uint32_t point, const PartyMemberData& user, TableContainer& container,
                         const SpriteTable& jobIcon);

private:
    void Setup();
    void ShowPlayer();
    void ShowFriendMark();
    void ShowFriendPoints();
    void SetColorButton(bool isActive);
    void SendFriendRequest();
    static bool TellRefusal();

    PART(engine::Text, playerName);
    PART(engine::Image, icon);
    PART(engine::Text, level);
    PART(engine::SceneObject, friendRoot);
    PART(engine::SceneObject, contribution);
    PART(engine::Text, jobText, "contribution/");
    PART(engine::Text, jobName, "contribution/");
    PART(engine::Text, powerText, "contribution/");
    PART(engine::Text, power, "contribution/");
    PART(FlipButton, info, "contribution/");
    PART(FlipButton, reqruit, "contribution/");
    PART(engine::SceneObject, matching);
    PART(engine::Text, getPointText, "matching/");
    PART(engine::SceneObject, fPointGroup, "matching/");
    PART(engine::Text, fPointText, "fPointGroup/");
    PART(engine::Text, fPointNum, "fPointGroup/");
    PART(engine::Slider, fPointSlider, "fPointGroup/");
    PART(ChangeSpriteImage, star, "fPointGroup/");
    PART(engine::SceneObject, fPointMax, "fPointGroup/");
    PART(engine::Text, fPointMaxText, "fPointMax/");
    engine::Ref<FriendMark> friendMark;
    ServerCall asking;
    engine::Ref<TableContainer> container;
    SpriteTable jobIcon;
    PartyMemberData user;
    engine::Callback<PartyMemberData(int)> getUser;
    engine::Callback<void(const UserData&)> callback;
};
