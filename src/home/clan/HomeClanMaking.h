#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/clan/ClanScreen.h"
#include "ui/ScalingWindow.h"

/// What a new clan says to those whom it would like to have.
class HomeClanRecruit : public Tavro::CustomBehaviour {
public:
    void Init(SceneHome* homeScene);
    void Open() { window.OpenOver(Object(), bg->Object(), engine::Bind(this, &HomeClanRecruit::Close)); }
    void Close();
    /// What was written when the player last said OK.
    const engine::MaybeText& Greeting() const { return taken; }

private:
    void Write();
    void OnRecruitSet();

    PART(engine::Image, bg);
    PART(engine::Text, title, "bg/");
    // Clans can't say yet whom they look for.
    PART(engine::Text, stateText, "bg/");
    PART(FlipButton, stateBtn, "bg/");
    PART(engine::Text, moodText, "bg/");
    PART(FlipButton, moodBtn, "bg/");
    PART(engine::Text, grRankText, "bg/");
    PART(FlipButton, grRankBtn, "bg/");
    PART(engine::Text, greeting, "bg/");
    PART(FlipButton, greetingBtn, "bg/");
    PART(FlipButton, okBtn, "bg/");
    engine::Ref<SceneHome> home;
    ScalingWindow window;
    engine::MaybeText taken;  // absent until he has said OK
};

/// Founds a clan.
class HomeClanMaking : public ClanScreen {
public:
    void Init(SceneHome* homeScene) override;
    void OnStart();

private:
    void ShowLimit();
    bool IsCheckNoneText();
    void OnCreate();

    PART(engine::Image, panel);
    PART(engine::Text, clanNameText);
    PART(engine::InputField, input);
    PART(engine::Text, clanNameWarningText);
    PART(engine::Text, emblemText);  // all have the same one yet
    PART(FlipButton, symbolBtn);
    PART(FlipButton, frameBtn);
    PART(FlipButton, recruitBtn);
    PART(engine::Text, recruitText);
    PART(FlipButton, okBtn);
    PART(HomeClanRecruit, RecruitWindow);
    ServerCall founding;
};

class HomeClanMakingCtrl : public ClanScreenCtrl<HomeScreenCtrl<HomeClanMaking>> {
public:
    HomeClanMakingCtrl();
};
