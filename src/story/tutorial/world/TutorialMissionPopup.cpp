#include "story/tutorial/world/TutorialMissionPopup.h"

#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/TutorialMissionPopup", TutorialMissionPopup)

void TutorialMissionPopup::SetParam(const std::string& title, const std::string& desc, const std::string& btnText,
                                    const std::string& imageId) {
    titleText->SetText(title);
    descText->SetText(desc);
    button->SetButtonText(btnText);
    variableImage->SetImageSprite(imageId);
}

void TutorialMissionPopup::SetButtonCallback(engine::Action callback) {
    btnCallback = std::move(callback);
    button->Setup(engine::Bind(this, &TutorialMissionPopup::ButtonAction));
}

void TutorialMissionPopup::ButtonAction(const std::any&) { btnCallback(); }

void TutorialMissionPopup::StartAnim(std::uint32_t index) {
    if (index >= animeNames.size()) return;
    anim->Stop();
    anim->Play(animeNames[index]);
}
