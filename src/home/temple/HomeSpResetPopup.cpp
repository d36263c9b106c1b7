#include "home/temple/HomeSpResetPopup.h"

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(HomeSpResetPopup)

void HomeSpResetPopup::Init(const SceneHome& home) {
    using Ostravins::OstravinsSystemUtil;
    title->SetText(MessageText("Msg_Temple_10000200"));
    crystalText->SetText(MessageText("Msg_Temple_10000202"));
    OstravinsSystemUtil::GetIcon(&home, Ostravins::IconCategory::Gem, 0, crystalImg->sprite, crystalImg->material);
    okButton->SetButtonText(MessageText("Msg_Public_10000200"));
    cancelButton->SetButtonText(MessageText("Msg_Public_10000300"));
    cancelButton->Setup(engine::Bind(this, &HomeSpResetPopup::Close));
}

void HomeSpResetPopup::Setup(bool firstCheck, std::uint32_t crystal, std::uint32_t costCrystal,
                             engine::Action openAction) {
    crystalCount->SetText(GameMessageUtil::GetDigitSeparator(crystal));
    spResetText->SetText(MessageText(firstCheck ? "Msg_Temple_10000204" : "Msg_Temple_10000203", costCrystal));
    okButton->Setup(engine::Bind(this, [this, openAction] {
        Close();
        openAction();
    }));
}
