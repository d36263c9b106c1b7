#pragma once

#include "battle/hud/messages/InstanceWindowData.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class ChangeSpriteImage;
class FlipButton;

/// The small window that BattleInstanceWindowController shows.
class BattleInstanceWindow : public Tavro::CustomBehaviour {
public:
    virtual ~BattleInstanceWindow() = default;
    virtual void SetData(const InstanceWindowData& data);
    void Open();
    void Close();
    void OnBackKey();
    void OnFrame();
    /// Away at once; nobody is told.
    void Hide();
    void SetCloseCallback(engine::Action action) { closeCallback = std::move(action); }
    engine::SceneObject* ObjRoot() const { return objRoot; }

private:
    /// A record is answered once, however often the player presses.
    void Answer(const engine::Action& callback);

    PART(engine::Image, bgRect);
    PART(ChangeSpriteImage, bgImage, "bgRect");
    PART(engine::Text, mainText, "bgRect/");
    PART(engine::SceneObject, objRoot, "bgRect/");

protected:
    PART(FlipButton, buttonReject, "bgRect/");
    PART(FlipButton, buttonAccept, "bgRect/");

private:
    FIELD(float, openCloseDuration, 0.2f);
    FIELD(std::uint32_t, ClickSEID, 1100120);
    engine::Action closeCallback, backKeyCallback;
    engine::Callback<bool()> isSettled;
    engine::TweenHandle scaling;
    OpenWindow open;
    double viewTime = 0;
    bool isAnswered = false;
};

class BattleInstanceAchievementWindow : public BattleInstanceWindow {
public:
    void SetData(const InstanceWindowData& data) override;

private:
    PART(engine::Text, titleText, "bgRect/");
};
