/*
 * Makes a slider and its two buttons act as one control: the buttons only move the slider, and the
 * slider alone reports the number. Bind connects them, and SetMost sets the range for each
 * opening.
 */
#include "home/myroom/shared/CountSlider.h"

#include "engine/Canvas.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

void CountSlider::Bind(engine::Slider* slider, FlipButton* minus, FlipButton* plus,
                       engine::Callback<void(std::uint32_t)> changed) {
    minus->SetButtonText("-");
    plus->SetButtonText("+");
    minus->Setup(engine::Bind(slider, [slider] { slider->SetValue(slider->Value() - 1); }));
    plus->Setup(engine::Bind(slider, [slider] { slider->SetValue(slider->Value() + 1); }));
    for (FlipButton* button : {minus, plus}) button->SetClickSE(0);  // each count is heard by itself
    slider->wholeNumbers = true;
    slider->OnValueChanged().Clear();  // windows are bound again by each screen that opens them
    slider->OnValueChanged().Add(engine::Bind(
        slider, [changed = std::move(changed)](float value) { changed(static_cast<std::uint32_t>(value)); }));
}

void CountSlider::SetMost(engine::Slider* slider, FlipButton* minus, FlipButton* plus, std::uint32_t most) {
    const bool isChoice = most > 1;
    // With most at 1, a range of 0 to 1 with the value 1 draws a full bar, where 1 to 1 would have
    // no length. With 5 it runs from 1 to 5, so nobody can choose 0.
    slider->minValue = isChoice ? 1 : 0;
    slider->maxValue = static_cast<float>(most);
    slider->SetValue(1);
    slider->SetEnabled(isChoice);
    CommonUIHeader::SetButtonEnable(minus, isChoice);
    CommonUIHeader::SetButtonEnable(plus, isChoice);
}
