#include "home/hall/HomeFloatingButton.h"

REGISTER_TEMPLATE("UI/Home/HomeFloatingButton", HomeFloatingButton)

void HomeFloatingButton::Init(engine::Action callback) {
    button->Setup(engine::Bind(this, [callback = std::move(callback)] { callback(); }));
}
