#include "ui/HomeUIDialog.h"

#include <algorithm>
#include <ranges>

#include "engine/Strings.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillDetailDialog.h"
#include "ui/InputFieldWindow.h"
#include "ui/InputMask.h"
#include "ui/InputNumberWindow.h"
#include "ui/MessageDialog.h"
#include "ui/ShopDialog.h"

REGISTER_TEMPLATE("UI/HomeDialog", HomeUIDialog)

void HomeUIDialog::SystemInit() {
    outlastsScenes = true;
    if (!cachedMessageRect) cachedMessageRect = messageDialog->Object();
    messageDialog->Init();
    messageDialog->Object()->SetActive(false);
}

void HomeUIDialog::Init() {
    SystemInit();
    outlastsScenes = false;
    const auto prepare = [](auto& window, engine::Ref<engine::SceneObject>& rect) {
        if (!window) return;
        if (!rect) rect = window->Object();
        if constexpr (requires { window->Init(); }) window->Init();
        window->Object()->SetActive(false);
    };
    prepare(inputNumber, cachedNumberRect);
    prepare(inputMessage, cachedInputMessageRect);
    prepare(inputReport, cachedInputReportRect);
    prepare(shopDialog, cachedShopRect);
    prepare(skillDetailDialog, cachedSkillRect);
    for (InputFieldWindow* window : {inputMessage.Get(), inputReport.Get()})
        if (window) window->SetClosesItself(false);  // whoever asked may refuse the text
}

bool HomeUIDialog::IsOpen() const {
    // It shows from the next frame on, but nobody must open another one until then.
    if (!windows.empty() && windows.back()->isShown && !windows.back()->hasOpened) return true;
    const auto shows = [](const auto& window) { return window && window->Object()->IsActiveSelf(); };
    return shows(messageDialog) || shows(inputNumber) || shows(inputMessage) || shows(inputReport) ||
           shows(shopDialog) || shows(skillDetailDialog);
}

void HomeUIDialog::OnBackKey() {
    const auto pass = [](const auto& window) {
        if (!window || !window->Object()->IsActiveSelf()) return false;
        window->OnBackKey();
        return true;
    };
    (void)(pass(messageDialog) || pass(inputNumber) || pass(inputMessage) || pass(inputReport) || pass(shopDialog) ||
           pass(skillDetailDialog));
}

// --- one window at a time

/// Whether somebody waits for an answer that has not come yet.
bool HomeUIDialog::Window::Waits() const {
    if (isAnswered || !rect || (isShown && hasOpened && !rect->IsActiveSelf())) return false;  // somebody hid it
    const auto isAlive = [](const Button& button) { return !button.action || button.action.IsAlive(); };
    return !message || (!message->buttons.empty() && std::ranges::any_of(message->buttons, isAlive));
}

/// Asked once more while it still waits, it takes one answer.
bool HomeUIDialog::Message::IsRepeated(const Message& other) const {
    return title == other.title && word == other.word &&
           std::ranges::equal(buttons, other.buttons, {}, &Button::text, &Button::text);
}

void HomeUIDialog::Open(engine::SceneObject* rect, float delay, DialogKey key, std::shared_ptr<const Message> message) {
    if (!windows.empty()) {
        const WindowPtr covered = windows.back();
        const bool isAskedAnew = covered->rect == rect && (!message || message->IsRepeated(*covered->message));
        if (isAskedAnew || !covered->Waits()) windows.pop_back();  // who waits for an answer is asked again afterwards
        covered->isShown = false;
        if (covered->rect && covered->rect != rect) covered->rect->SetActive(false);
    }
    windows.push_back(std::make_shared<Window>(Window{rect, key, std::move(message)}));
    Show(delay);
}

void HomeUIDialog::Show(float delay) {
    const WindowPtr window = windows.back();
    Object()->SetActive(true);
    OpenWindow::Lift(Object());  // with what lies behind its windows
    open = OpenWindow(window->rect, engine::Bind(this, &HomeUIDialog::OnBackKey),
                      outlastsScenes ? engine::Action() : engine::Bind(this, &HomeUIDialog::TakeAway));
    window->isShown = true;
    if (window->message) Fill(*window->message);
    window->rect->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(window->rect, {1, 1, 1}, Duration).Delay(delay).OnStart(engine::Bind(this, [window] {
        if (!window->isShown || !window->rect) return;
        window->rect->SetActive(true);
        window->hasOpened = true;
        if (InputMask* mask = InputMask::Existing(); mask && window->Waits()) mask->Ask(window->rect);
    })));
}

void HomeUIDialog::Fill(const Message& message) {
    messageDialog->SetWordTextLayout(message.title, message.word, message.isAlert, message.isSysteFont);
    const auto text = [&](std::size_t slot) { return message.buttons[slot].text; };
    const auto press = [this](std::size_t slot) { return engine::Bind(this, [this, slot] { Press(slot); }); };
    switch (message.buttons.size()) {
        case 0: return messageDialog->SetNoneDialog();
        case 1: return messageDialog->SetSingleDialog(text(0), press(0));
        case 2: return messageDialog->SetDoubleDialog(text(0), press(0), text(1), press(1));
        default: return messageDialog->SetTripleDialog(text(0), press(0), text(1), press(1), text(2), press(2));
    }
}

void HomeUIDialog::Press(std::size_t slot) {
    if (windows.empty() || !windows.back()->message) return;
    if (windows.back()->rect->LocalScale() == engine::Vec3(0, 0, 0)) return;  // the back key was quicker than it opens
    const std::shared_ptr<const Message> message = windows.back()->message;
    const engine::Action action = message->buttons.at(slot).action;
    // Without its owner nobody is left who would close it.
    const bool isOrphaned = action && !action.IsAlive();
    if (message->closesFirst || isOrphaned) CloseMessageDialog(action);
    else Answer(action);
}

template <class... A>
void HomeUIDialog::Answer(const engine::Callback<void(A...)>& action, std::type_identity_t<A>... arguments) {
    SetAnswered();
    const WindowPtr before = std::exchange(answering, windows.empty() ? nullptr : windows.back());
    engine::RunGuarded<A...>("answer", action, arguments...);
    answering = before;
}

void HomeUIDialog::SetAnswered() {
    if (windows.empty()) return;
    windows.back()->isAnswered = true;
    if (InputMask* mask = InputMask::Existing()) mask->Answered(windows.back()->rect);
}

void HomeUIDialog::CloseMessageDialog(engine::Action onComplete) {
    const WindowPtr last = windows.empty() ? nullptr : windows.back();
    // Out of its own button a window is closed that may be covered, or on its way, by now.
    const bool hasGone = answering && answering != last;
    if (hasGone || !last || !last->isShown || !last->rect) {
        if (closing && onComplete) closing->push_back(std::move(onComplete));
        else if (hasGone) onComplete();
    } else if (last->rect->LocalScale() != engine::Vec3(0, 0, 0)) {  // what has only just been asked for stays
        Close(last, std::move(onComplete));
    }
}

void HomeUIDialog::Close(const WindowPtr& window, engine::Action onComplete) {
    if (window != windows.back() || !window->isShown || !window->rect) {  // it lies below another one's
        std::erase(windows, window);
        return onComplete();
    }
    SetAnswered();
    windows.pop_back();
    window->isShown = false;
    window->rect->SetActive(true);
    closing = std::make_shared<std::vector<engine::Action>>(1, std::move(onComplete));
    shrinking = engine::Play(
        engine::Scale(window->rect, {0, 0, 0}, Duration)
            .OnComplete(engine::Bind(this, [this, window, actions = closing] { EndClose(*window, actions); })));
    open.Leave(shrinking);
}

void HomeUIDialog::Question::Withdraw() {
    const WindowPtr asked = std::exchange(window, {}).lock();
    if (asked && dialog && std::ranges::count(dialog->windows, asked)) dialog->Close(asked, nullptr);
}

auto HomeUIDialog::Asked() -> Question { return Question(this, windows.back()); }

void HomeUIDialog::CloseAll(engine::Action onComplete) {
    std::erase_if(windows, [](const WindowPtr& window) { return !window->isShown; });
    CloseMessageDialog(std::move(onComplete));
}

/// Questions are answered as by the back key; a notice has no more to say.
void HomeUIDialog::TakeAway() {
    engine::Complete(shrinking);
    const auto taken = windows;
    for (const WindowPtr& window : taken | std::views::reverse) {
        const Message* message = window->message.get();
        if (window->rect && window->Waits() && (!message || message->buttons.size() > 1)) {
            window->isShown = true;
            window->rect->SetActive(true);
            window->rect->SetLocalScale({1, 1, 1});
            message ? Press(message->buttons.size() - 1) : OnBackKey();
            engine::Complete(shrinking);
        }
        std::erase(windows, window);
        window->isShown = false;
        if (window->rect) window->rect->SetActive(false);
    }
    if (!windows.empty()) return;  // the answer to an answer
    Object()->SetActive(false);
    open.Leave();
}

void HomeUIDialog::EndClose(const Window& closed, const Actions& actions) {
    if (closing == actions) closing = nullptr;
    const auto isOther = [&] { return !windows.empty() && windows.back()->isShown; };  // it has opened meanwhile
    if (closed.rect && !(isOther() && windows.back()->rect == closed.rect)) closed.rect->SetActive(false);
    if (!isOther()) {
        Object()->SetActive(false);
        open.Leave();
    }
    for (const engine::Action& action : *actions) engine::RunGuarded("end of a dialog", action);
    std::erase_if(windows, [](const WindowPtr& window) { return !window->isShown && !window->Waits(); });
    if (!windows.empty() && !isOther() && !closing) Show(0);
}

void HomeUIDialog::CloseMessageDialog(DialogKey key, engine::Action onComplete) {
    const auto found = std::ranges::find(windows.rbegin(), windows.rend(), key, &Window::key);
    if (found != windows.rend()) Close(WindowPtr(*found), std::move(onComplete));
}

// --- messages

void HomeUIDialog::Ask(Message message, float delay, DialogKey key) {
    Open(cachedMessageRect, delay, key, std::make_shared<const Message>(std::move(message)));
}

void HomeUIDialog::OpenMessageNoneDialog(const std::string& title, const std::string& word, float delay,
                                         bool isSysteFont) {
    Ask({title, word, false, isSysteFont}, delay);
}

void HomeUIDialog::OpenMessageSingleDialog(const std::string& title, const std::string& word,
                                           const std::string& buttonText, engine::Action buttonAction, float delay,
                                           bool isAlert, bool isSysteFont) {
    Ask({title, word, isAlert, isSysteFont, {{buttonText, buttonAction}}}, delay);
}

void HomeUIDialog::OpenMessageSingleDialogAfterCloseMessage(const std::string& title, const std::string& word,
                                                            const std::string& buttonText, engine::Action buttonAction,
                                                            float delay, bool isAlert, bool isSysteFont) {
    Ask({title, word, isAlert, isSysteFont, {{buttonText, buttonAction}}, true}, delay);
}

void HomeUIDialog::OpenMessageSingleDialog(const std::string& title, const std::string& word,
                                           const std::string& buttonText, float delay, DialogKey key, bool isAlert,
                                           bool isSysteFont) {
    Ask({title, word, isAlert, isSysteFont, {{buttonText, nullptr}}, true}, delay, key);
}

void HomeUIDialog::OpenMessageDoubleDialog(
    const std::string& title, const std::string& word, const std::string& rightText, engine::Action rightAction,
    const std::string& leftText, engine::Action leftAction, float delay, DialogKey key, bool isAleart,
    bool isSysteFont) {
    Ask({title, word, isAleart, isSysteFont, {{rightText, rightAction}, {leftText, leftAction}}}, delay, key);
}

void HomeUIDialog::OpenMessageDoubleDialogAfterCloseMessage(
    const std::string& title, const std::string& word, const std::string& rightText, engine::Action rightAction,
    const std::string& leftText, engine::Action leftAction, float delay, bool isAleart, bool isSysteFont) {
    Ask({title, word, isAleart, isSysteFont, {{rightText, rightAction}, {leftText, leftAction}}, true}, delay);
}

void HomeUIDialog::OpenMessageTripleDialog(
    const std::string& title, const std::string& word, const std::string& rightText, engine::Action rightAction,
    const std::string& leftText, engine::Action leftAction, const std::string& bottomText, engine::Action bottomAction,
    float delay, bool isSysteFont) {
    Ask({title,
         word,
         false,
         isSysteFont,
         {{rightText, rightAction}, {leftText, leftAction}, {bottomText, bottomAction}}},
        delay);
}

void HomeUIDialog::OpenMessageTripleDialogAfterCloseMessage(
    const std::string& title, const std::string& word, const std::string& rightText, engine::Action rightAction,
    const std::string& leftText, engine::Action leftAction, const std::string& bottomText, engine::Action bottomAction,
    float delay, bool isSysteFont) {
    Ask({title,
         word,
         false,
         isSysteFont,
         {{rightText, rightAction}, {leftText, leftAction}, {bottomText, bottomAction}},
         true},
        delay);
}

void HomeUIDialog::OpenBoxExcessDialog(BoxCategory category, std::uint32_t excess, engine::Action rightAction,
                                       engine::Action leftAction) {
    const auto thenClose = [this](engine::Action action) {
        return engine::Bind(this, [this, action] {
            action();
            CloseMessageDialog();
        });
    };
    OpenMessageTripleDialog(
        MessageText("Msg_Public_10013900", Ostravins::OstravinsSystemUtil::GetBoxCategoryFullText(category)),
        MessageText("Msg_Public_10014000", excess), MessageText("Msg_MyRoom_10006900"), thenClose(rightAction),
        MessageText("Msg_Shop_10007600"), thenClose(leftAction), MessageText("Msg_Public_10001700"),
        thenClose(nullptr));
}

void HomeUIDialog::OpenInputNumber(const std::string& title, const std::string& topWord, const std::string& bottomWord,
                                   const std::string& text, float delay) {
    inputNumber->SetWord(title, topWord, bottomWord, text);
    Open(cachedNumberRect, delay);
}

void HomeUIDialog::OpenInputMessage(const std::string& title, const std::string& bottomWord, const std::string& text,
                                    const std::string& emptyMsg, int limit, float delay) {
    inputMessage->OpenWindow(title, bottomWord, limit, text, emptyMsg, false);
    inputMessage->SetButtonText(MessageText("Msg_Public_10013800"), MessageText("Msg_Public_10002500"));
    Open(cachedInputMessageRect, delay);
}

void HomeUIDialog::OpenInputReport(const std::string& title, const std::string& topWord, const std::string& bottomWord,
                                   const std::string& text, int limit, float delay) {
    inputReport->OpenWindow(title, topWord, bottomWord, limit, text, "", false);
    Open(cachedInputReportRect, delay);
}

void HomeUIDialog::OpenSkillDetailDialog(
    const TableContainer& container, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite, std::uint32_t sId,
    std::uint32_t sLv, engine::Action closeCallback, float delay) {
    if (!skillDetailDialog) return;
    skillDetailDialog->Setup(container, skillIconSprite, sId, sLv);
    skillDetailDialog->SetCloseButtonCallback(
        engine::Bind(this, [this, closeCallback] { CloseMessageDialog(closeCallback); }));
    Open(cachedSkillRect, delay);
}

void HomeUIDialog::OpenShopSingleDialog(const std::string& title, const std::string& word, const std::string& btTitle,
                                        const std::string& btLeft, const std::string& btRight,
                                        std::shared_ptr<engine::Sprite> sprite,
                                        std::shared_ptr<engine::Material> material, float delay) {
    shopDialog->SetSingle(title, word, btTitle, btLeft, btRight, sprite, material);
    Open(cachedShopRect, delay);
}

void HomeUIDialog::OpenShopDoubleDialog(
    const std::string& title, const std::string& word, const std::string& btTitle, const std::string& btLeft,
    const std::string& btRight, std::shared_ptr<engine::Sprite> btSprite, const std::string& tpTitle,
    const std::string& tpLeft, const std::string& tpRight, std::shared_ptr<engine::Sprite> tpSprite,
    std::shared_ptr<engine::Material> material, float delay) {
    shopDialog->SetDouble(
        title, word, btTitle, btLeft, btRight, btSprite, tpTitle, tpLeft, tpRight, tpSprite, material);
    Open(cachedShopRect, delay);
}

void HomeUIDialog::OpenShopDoubleDialog(
    const std::string& title, const std::string& word, const std::string& btTitle, const std::string& btLeft,
    const std::string& btRight, std::shared_ptr<engine::Sprite> btSprite, const std::string& tpTitle,
    const std::string& tpLeft, const std::string& tpRight, std::shared_ptr<engine::Sprite> tpSprite,
    std::shared_ptr<engine::Material> material, const std::string& warning, float delay) {
    shopDialog->SetDouble(
        title, word, btTitle, btLeft, btRight, btSprite, tpTitle, tpLeft, tpRight, tpSprite, material, warning);
    Open(cachedShopRect, delay);
}

/// OK leaves the window open, the caller closes it; cancel closes it.
template <class InputWindow>
void HomeUIDialog::SetInputCallbacks(InputWindow* window, TextAction callback, engine::Action canselCallback) {
    const engine::Action cancel = engine::Bind(this, [this, canselCallback] {
        canselCallback();
        CloseMessageDialog();
    });
    window->SetCallback(engine::Bind(this, [this, callback](const std::string& text) { Answer(callback, text); }),
                        engine::Bind(this, [this, cancel] { Answer(cancel); }));
}

void HomeUIDialog::SetInputNumberCallbak(TextAction callback, engine::Action canselCallback) {
    SetInputCallbacks(inputNumber.Get(), callback, canselCallback);
}
void HomeUIDialog::SetInputMessageCallbak(TextAction callback, engine::Action canselCallback) {
    SetInputCallbacks(inputMessage.Get(), callback, canselCallback);
}
void HomeUIDialog::SetInputReportCallback(const std::string& okText, TextAction callback, const std::string& cancelText,
                                          engine::Action canselCallback) {
    inputReport->SetButtonText(okText, cancelText);
    SetInputCallbacks(inputReport.Get(), callback, canselCallback);
}
void HomeUIDialog::SetShopDialogCallback(const std::string& okText, engine::Action okCallback,
                                         const std::string& cancelText, engine::Action canselCallback) {
    const auto answer = [this](engine::Action action) {
        return engine::Bind(this, [this, action] { Answer(action); });
    };
    shopDialog->SetButtonCallback(okText, answer(okCallback), cancelText, answer(canselCallback));
}
