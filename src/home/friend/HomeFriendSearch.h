/*
 * Declares the friend search screen and its controller. The screen does the work: it keeps the
 * scene, the player's own number and the server call between button presses.
 */
#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"

class FlipButton;

/// Finds somebody by the number that he tells his friends.
class HomeFriendSearch : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

private:
    void ClearText();
    void Copy();
    void Search();
    void SearchFailure(const char* word);
    // Shared by the copy notice and the search messages; both arguments are message keys, not
    // finished text.
    void Tell(const char* title, const char* word);

    PART(engine::Text, myText);
    PART(engine::Text, myId);
    PART(FlipButton, copyButton);
    PART(engine::Text, warningText);
    PART(engine::Text, otherText);
    PART(engine::InputField, input);
    PART(FlipButton, searchButton);
    engine::Ref<SceneHome> home;
    std::uint32_t uCode = 0;  // the player's own
    ServerCall search;
};

class HomeFriendSearchCtrl : public HomeScreenCtrl<HomeFriendSearch> {
public:
    HomeFriendSearchCtrl();
};
