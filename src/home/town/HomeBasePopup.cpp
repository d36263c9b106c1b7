/*
 * Slides a question panel between the middle of the screen and a waiting place beside it. Setup
 * must come before the panel is used, as it binds both buttons and keeps the distance that Close
 * moves to. Nothing here switches the panel off; it is only out of sight.
 */
#include "home/town/HomeBasePopup.h"

#include "engine/Tween.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(HomeBasePopup)
REGISTER_COMPONENT(HomeMessagePopup)

void HomeBasePopup::OnMade() {
    SetOkButtonText("Msg_Public_10000200");
    SetCancelButtonText("Msg_Public_10000300");
}

void HomeBasePopup::Setup(float resolution, engine::Action callback) {
    // Cancel gets no action of its own and just closes the panel.
    SetupButtons(resolution, std::move(callback), nullptr);
}

void HomeBasePopup::SetupButtons(float resolution, engine::Action ok, engine::Action cancel) {
    canvasResolution = resolution;
    const auto closeAnd = [this](engine::Action action) {
        return engine::Bind(this, [this, action = std::move(action)] {
            // Closing comes first, so an action that opens this panel again has the last word on
            // where it goes.
            Close();
            action();
        });
    };
    okButton->Setup(closeAnd(std::move(ok)));
    cancelButton->Setup(closeAnd(std::move(cancel)));
}

void HomeBasePopup::JumpTo(float x) {
    engine::Play(engine::MoveAnchored(Object(), {x, Object()->AnchoredPosition().y}, moveTime));
}

void HomeBasePopup::SetTitleText(std::string_view message) {
    if (title) title->SetText(MessageText(message));
}
void HomeBasePopup::SetOkButtonText(std::string_view message) { okButton->SetButtonText(MessageText(message)); }
void HomeBasePopup::SetCancelButtonText(std::string_view message) { cancelButton->SetButtonText(MessageText(message)); }

void HomeMessagePopup::Setup(std::string_view titleMessage, std::string_view message, float resolution,
                             engine::Action callback) {
    SetTitleText(titleMessage);
    msg->SetText(MessageText(message));
    Setup(resolution, std::move(callback));
}
