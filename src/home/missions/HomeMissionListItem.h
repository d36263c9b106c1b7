/*
 * Declares the list row that shows one mission. SetMissionListUI can be called again to show
 * another mission in the same row, while SetPushCallback sets what a tap does.
 */
#pragma once

#include "ui/LimitedScrollItem.h"

class FlipButton;
class NewMark;
class SceneHome;
class itemSetIcon;
struct MissionData;
namespace engine {
class Template;
}

/// A mission in the list.
class HomeMissionListItem : public LimitedScrollItem {
public:
    void SetMissionListUI(const MissionData& mission, const SceneHome& home, const engine::Template& iconPrefab);
    void SetPushCallback(engine::Action callback);

private:
    PART(FlipButton, button, ".");
    PART(NewMark, newIcon);
    PART(engine::Text, typeText);
    PART(engine::Text, missionText);
    PART(engine::Text, notReceivedText);
    PART(engine::SceneObject, itemSetIconRoot);
    PART(engine::Image, expIcon);
    PART(engine::Text, rewardName);
    PART(engine::Text, rewardCount);
    PART(engine::Image, gaugeSlider);
    PART(engine::Text, statusText);
    PART(engine::Text, statusValue);
    PART(engine::Image, completeIcon);
    PART(engine::Image, receivedIcon);
    PART(engine::Image, blackMask);
    // Lies under blackMask, so the text disappears with the mask when the mission is not locked.
    PART(engine::Text, message, "blackMask/");
    // Empty until the first SetMissionListUI, which makes it under itemSetIconRoot.
    engine::Ref<itemSetIcon> icon;
};
