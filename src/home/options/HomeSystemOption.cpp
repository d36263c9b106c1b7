#include "home/options/HomeSystemOption.h"

#include "engine/Assets.h"
#include "gameplay_common/OptionBody.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemOption", HomeSystemOption)

void HomeSystemOption::CreateOptionBody(const engine::Template& body) {
    if (optionBody) return;
    optionBody = body.Make<OptionBody>(contentRoot);
    optionBody->Init(true);
}

void HomeSystemOption::Init(SceneHome*) {
    optionBody->UpdateUI();
    SetSideInStartPosition();
}

/// The choices outlast the run.
void HomeSystemOption::Finish(SceneHome*) {
    optionBody->SaveSettings();
    SetOriginalPosition();
}
