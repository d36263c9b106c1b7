#include "ui/CommonUIProfile.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Input.h"
#include "home/town/HomeUIDialog.h"
#include "ui/CommonUI.h"

REGISTER_COMPONENT(CommonUIProfile)

void CommonUIProfile::CreateUiObject() {
    if (modelLight) return;
    if (const auto light = engine::Resources::Load<engine::Template>("UI/ModelLight"))
        modelLight = light->Make(Object());
}

void CommonUIProfile::SetModelLightActive(bool isActive) {
    if (modelLight) modelLight->SetActive(isActive);
}

void CommonUIProfile::Open(engine::Action callback) {
    isOpen = true;
    mask->SetActive(true);
    SetModelLightActive(true);
    CommonUI::Instance()->SetDialogRoot(CommonUI::UIRoot::ProfileFront);
    modelCamera->Object()->SetActive(true);
    // The model stands in an upright column, centred on wide screens.
    const float aspect =
        static_cast<float>(engine::Screen::Width()) / static_cast<float>(std::max(engine::Screen::Height(), 1));
    const float width = std::min(0.5625f / aspect, 1.0f);
    modelCamera->viewport = {(1 - width) / 2, 0, width, 1};
    engine::Play(engine::Scale(profileUIRoot, {1, 1, 1}, OpenCloseDuration).OnComplete(std::move(callback)));
}

void CommonUIProfile::Close(engine::Action callback) {
    if (CommonUI::Instance()->IsDialog()) CommonUI::Instance()->Dialog()->CloseMessageDialog();
    engine::Play(
        engine::Scale(profileUIRoot, {0, 0, 0}, OpenCloseDuration).OnComplete(engine::Bind(this, [this, callback] {
            SetModelLightActive(false);
            CommonUI::Instance()->SetDialogRoot(CommonUI::UIRoot::Front);
            Object()->SetActive(false);
            callback();
            isOpen = false;
            mask->SetActive(false);
        })));
}
