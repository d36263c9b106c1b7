#pragma once

#include <functional>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "home/town/HomeScreenCtrl.h"
#include "ui/InputMask.h"
#include "webapi/PlayerRecords.h"

class FlipButton;
class HomeTempleBackground;

/// The priest makes the player take another job. The screen's clip says when what happens; the first tap skips to the
/// end, the next one leaves.
class HomeTempleJobChangeEffect : public HomeBaseUI {
public:
    using Job = Ostravins::WebApi::Container::Job;
    enum class TapActionState : int { Skip, ReturnTempleTop, NoneAction };

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnNext();
    void OnClipEvent(const engine::ClipEvent& event);
    PROPERTY(Job, ChangeJob)
    PROPERTY(Job, NowJob)

private:
    void Start();
    void SetSkipAfterUI();
    void Leave();
    void OnRodEffect();
    void OnMagicFieldEffect(std::uint32_t trigger = 0);
    void OnChangeAvatarEvent();
    void OnJobNameEvent();
    void OnAvatarMotionEvent();
    void StrikePose();
    void PlayLight();
    std::uint32_t VictorySound() const;

    PART(engine::Animator, animator, ".");
    PART(FlipButton, button);
    PART(engine::Image, jobNameFrame);
    PART(engine::Text, jobName, "jobNameFrame/");

    engine::Ref<SceneHome> home;
    engine::Ref<HomeTempleBackground> templeBg;
    TapActionState tapState = TapActionState::NoneAction;
    std::uint32_t rodEffectHandle = 0, magicCircleEffectHandle = 0, lightEffectHandle = 0;
    float waited = 0;
    bool isStart = false;
    InputMask::Lock lock;  // until it begins
};

class HomeTempleJobChangeEffectCtrl : public HomeScreenCtrl<HomeTempleJobChangeEffect> {
public:
    HomeTempleJobChangeEffectCtrl()
        : HomeScreenCtrl(
              {.Place = GroupType::Temple, .MainUI = "HomeTempleJobChangeEffect", .BgState = 2, .HasReturn = false}) {}
    void HandOver(HomeTempleJobChangeEffect& ui) override {
        ui.SetChangeJob(ChangeJob());
        ui.SetNowJob(NowJob());
    }
    void OnBackKey() override { MainUI()->OnNext(); }
    bool IsBackKeyAlwaysFree() override { return true; }
    PROPERTY(Ostravins::WebApi::Container::Job, ChangeJob)
    PROPERTY(Ostravins::WebApi::Container::Job, NowJob)
};
