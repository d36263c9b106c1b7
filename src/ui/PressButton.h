#pragma once

#include <string_view>

#include "ui/AnimatedButton.h"

/// Does one thing when it is pressed and another when it is released.
class PressButton : public AnimatedButton {
public:
    PressButton();
    enum class ActionType : int { Normal, Press };

    void Setup(engine::Action press, engine::Action release) {
        pressAction = std::move(press);
        releaseAction = std::move(release);
    }
    void OnPress() { engine::RunGuarded("button", pressAction); }
    void OnRelease() { engine::RunGuarded("button", releaseAction); }
    void ChangeButtonImage(bool on);
    void SetButtonText(std::string_view text);
    void SetClickSE(std::uint32_t id) { pressSe = id; }

    void OnUIEvent(const Quon::UI::UIEvent& ev) override;
    void OnFrame();

private:
    PART(engine::Text, buttonText);
    FIELD(std::uint32_t, pressSe, 0);
    FIELD(bool, isNativeSize, false);
    engine::Action pressAction, releaseAction;
};
