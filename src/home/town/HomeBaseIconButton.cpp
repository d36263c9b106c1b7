/*
 * Gives one button two actions, one for a tap and one for a hold, and keeps a hold from running
 * both.
 */
#include "home/town/HomeBaseIconButton.h"

#include "ui/LongPressButton.h"

REGISTER_COMPONENT(HomeBaseIconButton)

void HomeBaseIconButton::SetupEmpty() { button->Object()->SetActive(false); }

void HomeBaseIconButton::SetCallback(engine::Action selectAction, engine::Action longPressAction) {
    button->SetPushAction(engine::Bind(this, [this, selectAction = std::move(selectAction)] {
        if (!button->IsLongPressed()) selectAction();  // the release after a long press clicks as well
    }));
    button->SetLongPressAction(engine::Bind(this, [action = std::move(longPressAction)] { action(); }));
}

// The object that SetupEmpty hides, not the one this component sits on.
engine::SceneObject* HomeBaseIconButton::GetRectTransform() const { return button->Object(); }
