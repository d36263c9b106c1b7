/*
 * Declares the friend menu, the invitation screen and their controllers. The menu's controller
 * also handles the header gradation and the back key, while the invitation's adds only its
 * settings.
 */
#pragma once

#include "engine/Canvas.h"
#include "home/town/HomeScreenCtrl.h"

class FlipButton;

/// What the player can do about friends.
class HomeFriendTop : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

private:
    PART(FlipButton, invitation);
    PART(FlipButton, friends);
    PART(FlipButton, search);
    PART(FlipButton, request);
    PART(FlipButton, ng);
    // The path runs from the friends button through its badge, so the text's parent is the badge
    // itself, which is what gets shown and hidden.
    PART(engine::Text, newFriend, "friends/friendBadge/");
    // Laid out like newFriend, but under the request button.
    PART(engine::Text, newRequest, "request/requestBadge/");
};

class HomeFriendTopCtrl : public HomeScreenCtrl<HomeFriendTop> {
public:
    HomeFriendTopCtrl();
    void OnEnterAnimateStart() override;
    void OnExitAnimateFinish() override;
    void OnBackKey() override;
};

/// Invites people who don't play yet.
class HomeFriendCall : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

private:
    PART(FlipButton, vemoButton);
};

class HomeFriendCallCtrl : public HomeScreenCtrl<HomeFriendCall> {
public:
    HomeFriendCallCtrl();
};
