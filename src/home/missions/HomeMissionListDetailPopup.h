#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/missions/MissionData.h"
#include "ui/DetailWindow.h"

class FlipButton;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Home {
struct HomeMissionRewardResponse;
}

/// A mission in full: where to do it, or the reward to receive.
class HomeMissionListDetailPopup : public DetailWindow {
public:
    void Init(SceneHome* home, const engine::Template& iconPrefab);
    void Setup(const MissionData& mission);
    void MissionRewardApi();
    /// After a reward was received.
    PROPERTY(engine::Action, UpdateDataCallback)
    /// Clears the news of a list that stays behind the screen that the player goes to.
    PROPERTY(engine::Action, ClearNews)

private:
    void ShowStatus();
    void JoinCallBack();
    void JoinHomeTop();
    void OnReceived(const Ostravins::WebApi::Home::HomeMissionRewardResponse& answer);

    PART(engine::Text, title, "rect/");
    PART(engine::Text, condText, "rect/");
    PART(engine::Text, rewardText, "rect/");
    PART(engine::SceneObject, itemSetIconRoot, "rect/");
    PART(engine::Image, expIcon, "rect/");
    PART(engine::Text, hintText, "rect/");
    PART(engine::Image, completeIcon, "rect/");
    PART(engine::Image, getIcon, "rect/");
    PART(FlipButton, leftButton, "rect/");
    PART(FlipButton, rightButton, "rect/");
    PART(FlipButton, deluxeButton, "rect/");

    engine::Ref<SceneHome> home;
    engine::Ref<itemSetIcon> icon;
    MissionData mission;
    ServerCall reward;
};
