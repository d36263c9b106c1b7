/*
 * Draws the palette screen and reports presses on its slots to the controller. Init gives both
 * panels their texts and actions, and these carry the side and the slot's index to OnClickSlot or
 * OnLongPress. The contents come separately as slot data, where an ID of 0 stands for an empty
 * place. What a press leads to is left to the controller.
 */
#include "home/myroom/palette/HomePaletteEdit.h"

#include "gameplay_common/MessageText.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"
#include "ui/LongPressButton.h"

REGISTER_COMPONENT(HomePaletteSlot)
REGISTER_COMPONENT(HomePaletteItemSlot)
REGISTER_COMPONENT(HomePaletteEditPanel<HomePaletteSlot>)
REGISTER_COMPONENT(HomePaletteEditPanel<HomePaletteItemSlot>)
REGISTER_TEMPLATE("UI/Home/HomePaletteEdit", HomePaletteEdit)

// --- slots

void HomePaletteSlot::Init(engine::Action tap, engine::Action longPress) {
    button->SetPushAction(engine::Bind(this, [this, tap = std::move(tap)] {
        if (!button->IsLongPressed()) tap();  // the release after a long press clicks as well
    }));
    button->SetLongPressAction(engine::Bind(this, [longPress = std::move(longPress)] { longPress(); }));
}

void HomePaletteSlot::SetEmptyText(const std::string& titleMsg, const std::string& descMsg) {
    emptyTitleText->SetText(titleMsg);
    emptyDescText->SetText(descMsg);
}

void HomePaletteSlot::SetView(const SlotData& data) {
    // SetEmptyView is virtual, so for an item's slot this call hides the count texts as well.
    if (data.ID == 0) return SetEmptyView();
    // Image and name are switched on again, because an earlier empty view may have hidden them.
    variableImage->Object()->SetActive(true);
    variableImage->SetSprite(data.IconSprite);
    variableImage->material = data.IconMaterial;
    nameText->Object()->SetActive(true);
    nameText->SetText(data.Name);
    emptyRoot->SetActive(false);
}

void HomePaletteSlot::SetEmptyView() {
    variableImage->Object()->SetActive(false);
    nameText->Object()->SetActive(false);
    emptyRoot->SetActive(true);
}

// This hides the base's SetView and does not override it. Called through a HomePaletteSlot
// reference, the base version would run and leave the counts as they were.
void HomePaletteItemSlot::SetView(const HomePaletteEditCtrl::ItemSlotData& data) {
    constexpr int repositorySize = 22;
    const auto warn = [](const std::string& text) { return MessageText("Msg_Public_10011200", text); };
    HomePaletteSlot::SetView(data);
    // The base has already put up the empty view, so the count texts must not be switched on
    // below.
    if (data.ID == 0) return;
    for (const auto& text : {valueText, repositoryLabel, repositoryValueText}) text->Object()->SetActive(true);
    const std::string carried = std::to_string(data.Num);
    // Only the carried number gets the warning format, and only at zero: 0 of 5 marks the 0, while
    // 3 of 5 stays plain.
    valueText->SetText(MessageText("Msg_MyRoom_10017900", data.Num == 0 ? warn(carried) : carried, data.MaxNum));
    const std::string left = MessageText("Msg_MyRoom_10018100", repositorySize, data.RepositoryNum);
    repositoryLabel->SetText(MessageText("Msg_MyRoom_10018000"));
    // Here the whole text is marked when storage has none left, not just the number.
    repositoryValueText->SetText(data.RepositoryNum == 0 ? warn(left) : left);
}

void HomePaletteItemSlot::SetEmptyView() {
    HomePaletteSlot::SetEmptyView();
    for (const auto& text : {valueText, repositoryLabel, repositoryValueText}) text->Object()->SetActive(false);
}

// --- the screen

void HomePaletteEdit::Init(SceneHome* homeScene) {
    constexpr int emptySize = 18;
    // The status display is changed only if the current group is found as the My Room group;
    // otherwise the step is skipped.
    if (auto* room = homeScene->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) room->SetSimpleStatusUI(false);
    // The parameter is auto because the two panels are different types. The actions read
    // myController at the press, so SetController may follow Init but must come before the first
    // press.
    const auto init = [this](auto& side, TargetType type) {
        side.Init(engine::Bind(this, [this, type](std::size_t index) { myController->OnClickSlot(type, index); }),
                  engine::Bind(this, [this, type](std::size_t index) { myController->OnLongPress(type, index); }));
    };
    init(*skillPanel, TargetType::Skill);
    skillPanel->SetText(MessageText("Msg_MyRoom_10017500"), MessageText("Msg_MyRoom_10017700"),
                        MessageText("Msg_MyRoom_10017600"), MessageText("Msg_MyRoom_10017601", emptySize));
    init(*itemPanel, TargetType::Item);
    itemPanel->SetText(MessageText("Msg_MyRoom_10017800"), MessageText("Msg_MyRoom_10018300"),
                       MessageText("Msg_MyRoom_10018200"), MessageText("Msg_MyRoom_10018201", emptySize));
    SetSideInStartPosition();
}

void HomePaletteEdit::Finish(SceneHome*) { SetOriginalPosition(); }

void HomePaletteEdit::SetCloseButton(bool isActive, engine::Action callback) {
    closeButton->Object()->SetActive(isActive);
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    // Text and action are set even when the button is hidden. The callback is run without a test,
    // so it has to be callable once the button can be pressed.
    closeButton->Setup(engine::Bind(this, [callback = std::move(callback)] { callback(); }));
}
