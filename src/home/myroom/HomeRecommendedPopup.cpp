/*
 * Prepares a popup in which the player picks one of several toggles and confirms or cancels.
 * Confirming closes the window and hands the position of the chosen toggle to the caller;
 * cancelling goes the same way as the back key.
 */
#include "home/myroom/HomeRecommendedPopup.h"

#include <algorithm>

#include "gameplay_common/MessageText.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(SubEquipToggle)
REGISTER_COMPONENT(HomeRecommendedPopup)

void SubEquipToggle::SetIcon(int index) {
    if (icon) icon->SetImageSprite(index);
}

void HomeRecommendedPopup::Setup(engine::Callback<void(std::uint32_t)> okAct, engine::Action canselAct) {
    static constexpr const char* names[] = {
        "Msg_Public_10001801", "Msg_Public_10001802", "Msg_Public_10001803", "Msg_Public_10001804",
        "Msg_Public_10001805", "Msg_Public_10001806", "Msg_Public_10001807"};
    cacheCancelAct = std::move(canselAct);
    title->SetText(MessageText("Msg_MyRoom_10000301"));
    attackText->SetText(MessageText("Msg_MyRoom_10000304"));
    defenseText->SetText(MessageText("Msg_MyRoom_10000305"));
    // Stops at the shorter of the two lists: with 9 toggles the last 2 get no text, with 5 the
    // last 2 names go unused.
    for (std::size_t i = 0; i < std::min(toggles.size(), std::size(names)); ++i) {
        toggles[i]->SetGroup(group);
        toggles[i]->SetText(MessageText(names[i]));
        toggles[i]->SetIcon(static_cast<int>(i));
    }
    okButton->SetButtonText(MessageText("Msg_Public_10002100"));
    okButton->Setup(engine::Bind(this, [this, okAct = std::move(okAct)] {
        if (!IsOpen()) return;  // it still closes after the first press
        Close(nullptr);
        // The result counts from 0, so the third toggle gives 2. With none switched on it is 0,
        // the same as for the first.
        const auto chosen = std::ranges::find_if(toggles, [](const auto& toggle) { return toggle->IsOn(); });
        okAct(chosen == toggles.end() ? 0 : static_cast<std::uint32_t>(chosen - toggles.begin()));
    }));
    canselButton->SetButtonText(MessageText("Msg_MyRoom_10000303"));
    canselButton->Setup(engine::Bind(this, &HomeRecommendedPopup::OnBackKey));
}
