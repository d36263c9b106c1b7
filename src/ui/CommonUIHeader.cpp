/*
 * Shows, hides and moves the parts of the home screens' top bar. Init only clears it; HomeInit
 * wires the buttons to the stored actions and gives the title its defaults. Screens then set text,
 * actions and visibility, and InObjects and OutObjects slide both sides while a lock is held. The
 * title keeps one active attachment, which the sort button's movement shows and hides.
 */
#include "ui/CommonUIHeader.h"

#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/ChangeUIController.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"

REGISTER_COMPONENT(CommonHeaderTitle)
REGISTER_COMPONENT(CommonUIHeader)

namespace {
/// Nobody presses a button that is on its way.
engine::Action LockUntilThere(CommonUIHeader* header) {
    // The lock is taken when this action is made, at the start of a slide, and released when the
    // action runs. The shared pointer lets copies of the action hold one lock.
    return engine::Bind(
        header, [lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage)] { lock->Release(); });
}
}  // namespace

void CommonHeaderTitle::Init() {
    sortInfo->Init();
    ostravinsRankInfo->Init();
    ClearAttachment();
    SetTitleLabelType(TitleLabelType::Default);
}

void CommonHeaderTitle::ClearAttachment() {
    // Hides both kinds, not just the active one, so it also works from Init, before any has been
    // activated.
    sortInfo->Hide();
    ostravinsRankInfo->Hide();
    activeAttachment = nullptr;
}

void CommonHeaderTitle::SetTitle(TitleType type) {
    // Normal is the last value; a greater one leaves the title as it was. QuestSelectTop (0) shows
    // topTitleObj with picture 0, while Normal (7) shows titleObj.
    if (type > TitleType::Normal) return;
    titleObj->SetActive(type == TitleType::Normal);
    topTitleObj->SetActive(type != TitleType::Normal);
    if (type != TitleType::Normal) SetTopLabelType(type);
}

void CommonHeaderTitle::SetTopLabelType(TitleType type) {
    topTitleLabelImg->Object()->SetActive(type != TitleType::Normal);
    if (type != TitleType::Normal) topTitleLabelImg->SetImageSprite(static_cast<int>(type));
}

void CommonHeaderTitle::SetTitleLabelType(TitleLabelType type) { labelBg->SetImageSprite(static_cast<int>(type)); }

void CommonHeaderTitle::SetText(const std::string& value) {
    // Both displays get the text, so SetTitle may switch between them before or after this call.
    text->SetText(value);
    topTitleText->SetText(value);
}

void CommonHeaderTitle::SetAttachmentActive(bool active) {
    // activeAttachment stays set while hidden, so that a later call with true can show the same
    // one again.
    if (!activeAttachment) return;
    if (active) activeAttachment->Show();
    else activeAttachment->Hide();
}

void CommonUIHeader::Init() { Clear(); }

void CommonUIHeader::HomeInit() {
    title->Init();
    const auto set = [this](FlipButton* button, engine::Action CommonUIHeader::*action, std::uint32_t textId) {
        if (!button) return;
        // The member is read at the press, not here, so an action that is set later needs no new
        // Setup.
        button->Setup(engine::Bind(this, [this, action] { (this->*action)(); }));
        if (textId != 0) button->SetButtonText(GameMessageUtil::GetMessage(textId));
        button->Object()->SetActive(false);
    };
    set(returnButton, &CommonUIHeader::returnAction, Tavro::NameId("Msg_Public_10002500"));
    set(sortButton, &CommonUIHeader::sortAction, 0);
    set(infoButton, &CommonUIHeader::infoAction, Tavro::NameId("Msg_Public_10031500"));
    SetPositionY(PositionType::Default);
}

void CommonUIHeader::Clear() {
    title->ClearAttachment();
    ChangeSceneAllObjActive(false);
    SetOriginalPosition();
}

void CommonUIHeader::SetTitleActive(bool isActive, TitleType type) {
    title->Object()->SetActive(isActive);
    title->SetTitle(type);
}

void CommonUIHeader::SetReturnButtonActive(bool isActive) {
    if (returnButton) returnButton->Object()->SetActive(isActive);
}
void CommonUIHeader::SetSortButtonActive(bool isActive) { sortButton->Object()->SetActive(isActive); }
void CommonUIHeader::SetInfoButtonActive(bool isActive) { infoButton->Object()->SetActive(isActive); }

void CommonUIHeader::SetButtonEnable(FlipButton* btn, bool enable) {
    if (!btn) return;
    btn->SetEnabled(enable);
    const engine::Color tint = enable ? engine::White : engine::Grey;
    if (auto* image = btn->Object()->Get<engine::Image>()) image->SetColor(tint);
    if (auto* text = btn->Object()->GetInChildren<engine::Text>(true)) text->SetColor(tint);
}

void CommonUIHeader::SetSortBtnMsg(SortBtnMsgType type) {
    const bool isKnown = type == SortBtnMsgType::Sort || type == SortBtnMsgType::Refine;
    sortButton->SetButtonText(isKnown ? MessageText("Msg_Public_10014500") : "");
}

void CommonUIHeader::InSortButton(float duration, engine::Ease ease) {
    srtBtnMvCtrl->MovePosition(0, duration, ease);
    title->SetAttachmentActive(true);
}

void CommonUIHeader::OutSortButton(float duration, engine::Ease ease) {
    srtBtnMvCtrl->MovePosition(1, duration, ease);
    title->SetAttachmentActive(false);
}

void CommonUIHeader::ChangeSceneAllObjActive(bool isActive) {
    SetReturnButtonActive(isActive);
    // Also switches the title back to Normal, so a screen with a place's title has to call
    // SetTitleActive after this.
    SetTitleActive(isActive, TitleType::Normal);
    SetInfoButtonActive(isActive);
    SetSortButtonActive(isActive);
}

void CommonUIHeader::SetPositionY(PositionType type) {
    Object()->SetAnchoredPosition({Object()->AnchoredPosition().x, type == PositionType::Default ? -190.0f : -115.0f});
}

void CommonUIHeader::InObjects() {
    // The lock is made only if a slide starts; a call with the parts already in does nothing and
    // leaves no lock behind.
    if (slide.IsOut()) slide.Slide(this, leftSideObjs, rightSideObjs, false, LockUntilThere(this));
}
void CommonUIHeader::OutObjects() {
    if (!slide.IsOut()) slide.Slide(this, leftSideObjs, rightSideObjs, true, LockUntilThere(this));
}
