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

void HomeSystemOption::Close() { optionBody->SaveSettings(); }

void HomeSystemOption::Finish(SceneHome*) {
    Close();
    SetOriginalPosition();
}
