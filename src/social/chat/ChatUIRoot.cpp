#include "social/chat/ChatUIRoot.h"

#include "engine/Strings.h"
#include "engine/Tween.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "social/chat/ChatStampList.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"

REGISTER_TEMPLATE("UI/ChatUIRoot", ChatUIRoot)

void ChatUIRoot::Init(const std::shared_ptr<const ChatStampTable>& stamps, bool isWorld, Actions all,
                      const std::vector<UpDownObject>& movedObjects) {
    closeArea->Object()->SetActive(false);
    ShowInput("", false);
    actions = std::move(all);
    isWorldMode = isWorld;
    if (std::exchange(isInit, true)) {
        if (targetTypeBtn) curTargetType = Target::Everyone;
        return;
    }
    SetTarget(isWorldMode ? Target::Everyone : Target::Party);
    stampButton->Setup(engine::Bind(this, &ChatUIRoot::OnTapStampBtn));
    chatLogButton->Setup(engine::Bind(this, &ChatUIRoot::OpenChatLogWindow));
    inputMessageButton->Setup(engine::Bind(this, &ChatUIRoot::OnTapInputMsgBtn));
    closeArea->Setup(engine::Bind(this, [this] { CloseTween(nullptr); }));
    if (targetTypeBtn) targetTypeBtn->Setup(engine::Bind(this, &ChatUIRoot::SwitchTarget));
    stampListRoot->Init(stamps, engine::Bind(this, &ChatUIRoot::OnSendStamp));
    for (const UpDownObject& object : movedObjects) {
        upObjects.push_back({object, object.obj->LocalPosition()});
        object.obj->SetLocalPosition(upObjects.back().place + engine::Vec3(0, BarHeight(), 0));
    }
}

// --- its places, and what makes room for it

engine::TweenHandle ChatUIRoot::MoveBar(float height, engine::Action callback) {
    const engine::Vec2 place{inputRoot->Object()->AnchoredPosition().x, height};
    engine::Complete(moving);  // the end of one on its way belongs to it
    return moving =
               engine::Play(engine::MoveAnchored(inputRoot->Object(), place, duration).OnComplete(std::move(callback)));
}

void ChatUIRoot::MoveObjects(float height, bool onlyWithStamps) {
    for (const Moved& moved : upObjects)
        if (moved.object.obj && (moved.object.tweenUp || !onlyWithStamps))
            engine::Play(engine::Move(moved.object.obj, moved.place + engine::Vec3(0, height, 0), duration));
}

void ChatUIRoot::VisibleChat(bool isResult) {
    MoveBar(0, nullptr);  // first, since this ends the hiding that is under way
    inputRoot->Object()->SetActive(true);
    if (isResult) {
        for (const Moved& moved : upObjects)
            if (moved.object.obj) moved.object.obj->SetActive(false);
    } else {
        MoveObjects(BarHeight(), false);
    }
}

void ChatUIRoot::HideChat() {
    MoveObjects(0, false);
    MoveBar(-BarHeight(), engine::Bind(this, [this] { inputRoot->Object()->SetActive(false); }));
}

void ChatUIRoot::OpenTween() {
    if (std::exchange(openList, true)) return;
    closeArea->Object()->SetActive(true);
    stamps = OpenWindow(closeArea->Object(), engine::Bind(this, [this] { CloseTween(nullptr); }), nullptr,
                        OpenWindow::Layer::Own);  // the stamps lie above it
    actions.CloseLogCallback();
    MoveObjects(listAreaHeight + BarHeight(), true);
    MoveBar(listAreaHeight, nullptr);
}

void ChatUIRoot::CloseTween(engine::Action callback) {
    if (!openList || (!stamps.IsOpen() && !callback)) return;  // they are on their way already
    MoveObjects(BarHeight(), true);
    stamps.Leave(MoveBar(0, engine::Bind(this, [this, callback] {
                             openList = false;
                             closeArea->Object()->SetActive(false);
                             stampListRoot->Object()->SetActive(false);
                             callback();
                         })));
}

// --- for whom

void ChatUIRoot::SetTarget(Target target) {
    curTargetType = target;
    for (ChangeSpriteImage* image : {targetTypeToggleBg.Get(), targetTypeTextImage.Get()})
        if (image) image->SetImageSprite(static_cast<int>(target));
    actions.changeTargetType(target);
}

void ChatUIRoot::SwitchTarget() {
    switch (curTargetType) {
        case Target::Friend: return SetTarget(isWorldMode ? Target::Everyone : Target::Party);
        case Target::Party: return SetTarget(Target::Friend);
        case Target::Everyone: return SetTarget(isParty ? Target::Party : Target::Friend);
        case Target::None: return;
    }
}

void ChatUIRoot::SetIsParty(bool value) {
    CheckWorldPartyBtn(value);
    isParty = value;
}

void ChatUIRoot::CheckWorldPartyBtn(bool inParty) {
    if (!targetTypeBtn || isParty == inParty) return;
    if (const Target target = inParty ? Target::Party : Target::Everyone; target != curTargetType) SetTarget(target);
}

// --- the rules of the chat come first

void ChatUIRoot::CheckChatTerms(engine::Action callback) {
    if (Ostravins::OstravinsSystemUtil::IsAgreedChatTerms()) return callback();
    HomeUIDialog* dialog = CommonUI::Instance()->SystemDialog();
    dialog->OpenMessageDoubleDialog(
        MessageText("Msg_System_10012200"), MessageText("Msg_System_10012300"), MessageText("Msg_System_10012500"),
        engine::Bind(this,
                     [this, dialog, callback] {
                         actions.OnAgreeChatTerms();
                         dialog->CloseMessageDialog(callback);
                     }),
        MessageText("Msg_System_10012400"), engine::Bind(dialog, [dialog] { dialog->CloseMessageDialog(); }), 0,
        DialogKey::ChatTerm);
}

void ChatUIRoot::OnDestroy() {
    if (CommonUI* overlay = CommonUI::Existing())
        overlay->SystemDialog()->CloseMessageDialog(DialogKey::ChatTerm, nullptr);
    CloseKeyboard();
}

void ChatUIRoot::OnFinish() {
    OnDestroy();
    CloseTween(nullptr);
    engine::Complete(moving);  // the next one finds it closed
}

// --- stamps and log

void ChatUIRoot::OnTapStampBtn() {
    CheckChatTerms(engine::Bind(this, [this] {
        actions.Stamp();
        OpenStampLsit();
    }));
}

void ChatUIRoot::OpenStampLsit() {
    CloseKeyboard();
    stampListRoot->Object()->SetActive(true);
    OpenTween();
}

void ChatUIRoot::OpenChatLogWindow() {
    actions.LogBtnCallback();
    CloseKeyboard();
    CloseTween(nullptr);
}

void ChatUIRoot::OnSendStamp(std::uint32_t id) {
    actions.SendStampCallback(id);
    CloseTween(nullptr);
}

// --- typing

void ChatUIRoot::OnTapInputMsgBtn() { CheckChatTerms(engine::Bind(this, &ChatUIRoot::OpenKeyboard)); }

void ChatUIRoot::OpenKeyboard() {
    if (isInputting) return;
    if (openList) CloseTween(engine::Bind(this, &ChatUIRoot::KeyboardOpen));
    else KeyboardOpen();
}

void ChatUIRoot::KeyboardOpen() {
    stampListRoot->Object()->SetActive(false);
    keyboardStartText = inputMessageText->GetText();
    ShowInput(keyboardStartText, true);
    keyboard = engine::ScreenKeyboard::Open(keyboardStartText);
    isInputting = true;
}

void ChatUIRoot::CloseKeyboard() {
    if (keyboard) keyboard->Close();
    keyboard = nullptr;
}

void ChatUIRoot::UpdateLogic() {
    if (keyboard) {
        if (engine::Utf16Length(keyboard->Text()) > inputLimit)
            keyboard->SetText(engine::Utf16Part(keyboard->Text(), 0, inputLimit));
        inputMessageText->SetText(keyboard->Text());  // phones commit their last correction together with "done"
        if (keyboard->IsDone()) OnKeyboardDone();
    }
    if (!isInputting) return;
    if (!engine::ScreenKeyboard::IsVisible()) return OnFinishInput();
    const float covered = GetKeyboardHeight();  // nothing, where people type on keys of their own
    inputRoot->Object()->SetAnchoredPosition(
        {inputRoot->Object()->AnchoredPosition().x, covered > 0 ? covered + AndroidKeybordHeightOffset : 0});
}

float ChatUIRoot::GetKeyboardHeight() { return engine::ScreenKeyboard::Height() / engine::Screen::UnitScale(); }

void ChatUIRoot::OnKeyboardDone() {
    const bool isCancelled = keyboard->IsCancelled();
    keyboard = nullptr;
    if (isCancelled) ShowInput(keyboardStartText, false);
    else SendInputMessage();
}

void ChatUIRoot::OnFinishInput() {
    isInputting = false;
    ShowInput(inputMessageText->GetText(), false);
    inputRoot->Object()->SetAnchoredPosition({inputRoot->Object()->AnchoredPosition().x, 0});
}

void ChatUIRoot::SendInputMessage() {
    // Nobody sees tags: without them it may say nothing.
    const std::string text = GameMessageUtil::GetReplaceRichTextString(inputMessageText->GetText(), "");
    ShowInput("", false);
    if (!text.empty()) actions.SendMessageCallback(text);
}

void ChatUIRoot::ShowInput(const std::string& text, bool isTyping) {
    inputMessageText->SetText(text);
    placeHolderObj->Object()->SetActive(text.empty() && !isTyping);
}
