#pragma once

#include "ui/LimitedScrollItem.h"
#include "webapi/SocialRecords.h"

class ChangeSpriteImage;
class FlipButton;
class FriendMark;
class SceneHome;

/// A room in the list: its quest, its host and how many are there.
class HomeQuestMultiRoomListItem : public LimitedScrollItem {
public:
    using Room = Ostravins::WebApi::Container::QuestRoom;

    void Show(const Room& room, SceneHome* home, bool isByPassword);
    void SetActions(engine::Action onRoom, engine::Action onParty);

private:
    void ShowQuest(const Room& room);
    void ShowHost(const Room& room, SceneHome* home);

    PART(FlipButton, bgButton);
    PART(engine::Text, questName, "bgButton/");
    PART(engine::Text, difficultyText, "bgButton/");
    PARTS(engine::Image, difficulty, "bgButton/");
    PART(engine::Text, averageText, "bgButton/");
    PART(engine::Text, average, "bgButton/");
    PART(engine::Text, areaText, "bgButton/");
    PART(engine::Text, area, "bgButton/");
    PART(engine::Text, targetText, "bgButton/");
    PART(engine::Text, target, "bgButton/");
    PART(engine::Text, timeText, "bgButton/");
    PART(engine::Text, time, "bgButton/");
    PARTS(ChangeSpriteImage, backgrounds, "bgButton/");  // of another colour for events
    PART(ChangeSpriteImage, friendBg, "bgButton/");
    PART(ChangeSpriteImage, jobIcon, "bgButton/");
    PART(engine::Text, level, "bgButton/");
    PART(engine::Text, userName, "bgButton/");
    PART(engine::SceneObject, friendMarkRoot, "bgButton/");
    PART(engine::Text, greeting, "bgButton/");
    PART(engine::Text, member, "bgButton/");
    PART(engine::SceneObject, quick, "bgButton/");
    PART(engine::Text, quickText, "quick/");
    PART(engine::SceneObject, lock, "bgButton/");
    PART(engine::Text, lockCaption, "lock/");
    PART(engine::Text, lockText, "lock/");
    PART(FlipButton, partyButton);
    PART(engine::Image, mask);
    engine::Ref<FriendMark> friendMark;
};
