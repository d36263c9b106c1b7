#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"

class FlipButton;
class SpriteScriptableObject;

/// A job to choose, with its icon for the chosen gender.
class JobToggleButton : public Tavro::CustomBehaviour {
public:
    using Callback = engine::Callback<void(std::uint32_t jobId)>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    void SetJobId(std::uint32_t jobId, const std::string& name, std::string manImage, std::string womanImage,
                  SpriteTable sprite);
    void SetGender(Ostravins::GenderType gender);
    void SetCallback(engine::ToggleGroup* group, Callback callback);
    void ChangeFrameColor(engine::Color color) { frame->SetColor(color); }
    void TurnOnQuietly();

private:
    void OnToggle(bool active);

    PART(engine::Toggle, toggle, ".");
    PART(engine::Image, jobImage);
    PART(engine::Text, jobName);
    PART(engine::Image, frame);
    std::uint32_t id = 0;
    std::string manSpriteName, womanSpriteName;
    SpriteTable jobSprite;
    Callback activeCallback;
    bool canPlaySe = true;
};

/// Where a new player may choose his first job, his gender and his name.
class HomePlayerInit : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    std::uint32_t JobId() const { return nowJobId; }

private:
    void MakeJobs();
    void SetGender(Ostravins::GenderType gender);
    void ChangeJobIcon();
    void CallSetPlayer();

    PART(FlipButton, decideButton);
    PART(engine::Toggle, man);
    PART(engine::Toggle, woman);
    PART(engine::ToggleGroup, jobGroup);
    PART(JobToggleButton, jobToggle, "jobGroup/");
    PART(engine::InputField, nameInput);

    engine::Ref<SceneHome> home;
    std::vector<engine::Ref<JobToggleButton>> jobs;
    std::uint32_t nowJobId = 0;
    Ostravins::GenderType genderId = Ostravins::GenderType::Male;
    ServerCall setCall;
};

class HomePlayerInitCtrl : public HomeScreenCtrl<HomePlayerInit> {
public:
    HomePlayerInitCtrl()
        : HomeScreenCtrl({.Place = GroupType::Common, .MainUI = "HomePlayerInit", .HasReturn = false}) {}
    void OnLoadStart() override;
    /// The job follows when the player's name has been taken.
    void OnExitConnectStart() override;
    bool OnExitConnecting() override { return jobCall.IsWaiting(); }

private:
    bool IsWaiting() override { return initCall.IsWaiting(); }
    void CallSetJob();

    ServerCall initCall, jobCall;
};
