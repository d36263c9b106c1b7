#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"
#include "ui/InputMask.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class FlipButton;
namespace Ostravins::Master {
struct JobList;
}

/// One job with what it can wear, and the way to it.
class HomeTempleJobChangeUI : public HomeBaseUI {
public:
    using Job = Ostravins::WebApi::Container::Job;

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    PROPERTY(Job, ChangeJob)

private:
    using JobRow = Ostravins::Master::JobList;
    void ShowEquipmentTypes(std::uint32_t types);
    bool IsAllowed(const JobRow& row) const;
    void OnPushedJobChangeButton();
    void JobChange();

    PART(engine::Image, jobImage);
    PART(engine::Text, jobDesc);
    PART(engine::Text, equipAffinity);
    PART(engine::LayoutGroup, equipIconRoot);
    PARTS(ChangeSpriteImage, equipIconObjects, "equipIconRoot/");  // one for each type of equipment
    PART(FlipButton, skillButton);
    PART(engine::Text, nowJobText);  // why the button isn't there
    PART(FlipButton, changeButton);
    engine::Ref<SceneHome> home;
    Job nowJob;
    InputMask::Lock lock;  // while it leaves for the change
};

/// Tells the server on its way out what the player has decided.
class HomeTempleJobChangeCtrl : public HomeScreenCtrl<HomeTempleJobChangeUI> {
public:
    HomeTempleJobChangeCtrl();
    void HandOver(HomeTempleJobChangeUI& ui) override;
    void OnExitConnectStart() override;
    bool OnExitConnecting() override { return isWaitApiFinish; }
    PROPERTY(Ostravins::WebApi::Container::Job, ChangeJob)
    PROPERTY(bool, IsChangeJob, false)
    /// The player was told for the first time what a change means; that is remembered.
    PROPERTY(bool, IsEventStory, false)
    PROPERTY(bool, IsEventStoryRead, false)

private:
    /// One step after the other.
    void CallApi();
    void PlayerChangeApi();
    void EventStoryReadApi();

    ServerCall call;
    bool isWaitApiFinish = false;
};
