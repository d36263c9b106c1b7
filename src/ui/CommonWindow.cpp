/*
 * Builds a message window from a template, fits it to its text and animates it open and shut. The
 * Open methods all end in SetBody, which makes a new instance and has SetUp fill it. Buttons, back
 * key and time limit run actions given by the opener, and OnFrame watches the limit. Close shrinks
 * the window and then destroys it, so the returned pointer is good only until then.
 */
#include "ui/CommonWindow.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "engine/Tween.h"
#include "masterdata/Keywords.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/FlipButton.h"

static constexpr const char* CommonWindowResourceName = "UI/Battle/CommonWindow";
REGISTER_TEMPLATE(CommonWindowResourceName, CommonWindow)

namespace {
constexpr float openCloseDuration = 0.1f;
constexpr float BodyTextAreaMargin = 155, MinimumWndHeight = 405;
constexpr std::uint32_t YesBtnSEID = 1100120;
}  // namespace

CommonWindow* CommonWindow::OpenNoButtonWindow(const std::string& text, const std::string& title,
                                               engine::SceneObject* parent) {
    // Without texts both buttons stay hidden, and the back key gets no action either.
    return SetBody(text, "", nullptr, "", nullptr, parent, title, false);
}

CommonWindow* CommonWindow::OpenWindowFixedSize(const std::string& text, const std::string& buttonText,
                                                engine::Action buttonCallback, engine::SceneObject* parent,
                                                const std::string& titleText) {
    return SetBody(text, buttonText, std::move(buttonCallback), "", nullptr, parent, titleText, false);
}

CommonWindow* CommonWindow::OpenWindowTwoButton(
    const std::string& text, const std::string& yesText, engine::Action yesAction, const std::string& noText,
    engine::Action noAction, engine::SceneObject* parent, const std::string& titleText, bool isBtnInverse) {
    return SetBody(text, yesText, std::move(yesAction), noText, std::move(noAction), parent, titleText, isBtnInverse);
}

CommonWindow* CommonWindow::SetBody(const std::string& text, const std::string& yesText, engine::Action yesAction,
                                    const std::string& noText, engine::Action noAction, engine::SceneObject* parent,
                                    const std::string& titleText, bool isBtnInverse) {
    auto* window = engine::Resources::Load<engine::Template>(CommonWindowResourceName)->Make<CommonWindow>(parent);
    window->SetUp(text, yesText, std::move(yesAction), noText, std::move(noAction), titleText, isBtnInverse);
    return window;
}

void CommonWindow::SetUp(const std::string& text, const std::string& yesText, engine::Action yesAction,
                         const std::string& noText, engine::Action noAction, const std::string& titleText,
                         bool isBtnInverse) {
    isActive = true;
    alertIcon->Object()->SetActive(titleText.empty());
    TitleText->SetText(titleText);
    bodyText->SetText(text);
    const auto setHeight = [](engine::Component* part, float height) {
        part->Object()->SetSizeDelta({part->Object()->SizeDelta().x, height});
    };
    setHeight(bodyText, bodyText->PreferredHeight());
    // The margin counts above and below: a text 200 high gives 200 + 310 = 510, while up to 95 the
    // minimum of 405 holds.
    setHeight(bgPanel, std::max(MinimumWndHeight, bodyText->PreferredHeight() + 2 * BodyTextAreaMargin));

    // Lays out the places now, since SetButton copies their local positions further down.
    buttonPlaces->Apply();
    const bool hasTwo = !noText.empty();
    const engine::SceneObject *yesPlace = twoButtonYesPosition, *noPlace = twoButtonNoPosition;
    // A single button takes the middle place, and isBtnInverse has no effect on it.
    if (!hasTwo) yesPlace = oneButtonPosition;
    else if (isBtnInverse) std::swap(yesPlace, noPlace);
    // Copied before the actions are moved into the buttons below. With two buttons the back key
    // answers no; with one it does what that button does.
    backKeyAction = hasTwo ? noAction : yesAction;
    SetButton(yesButton, yesText, std::move(yesAction), yesPlace);
    SetButton(noButton, noText, std::move(noAction), noPlace);
    yesButton->SetClickSE(YesBtnSEID);
    open =
        OpenWindow(Object(), engine::Bind(this, &CommonWindow::OnBackKey), engine::Bind(this, &CommonWindow::TakeAway));

    bgRect->SetLocalScale({0, 0, 0});
    engine::Play(
        engine::Scale(bgRect, {1, 1, 1}, openCloseDuration).OnComplete(engine::Bind(this, &CommonWindow::OnOpened)));
}

void CommonWindow::SetButton(FlipButton* button, const std::string& text, engine::Action action,
                             const engine::SceneObject* place) {
    button->Object()->SetActive(!text.empty());
    button->SetButtonText(text);
    button->Setup(engine::Bind(this, [action = std::move(action)] { action(); }));
    button->Object()->SetLocalPosition(place->LocalPosition());
}

// Reads the button's own flag, which SetButton sets from the text, so parents that are switched
// off don't matter.
bool CommonWindow::HasButton() const { return yesButton->Object()->IsActiveSelf(); }

void CommonWindow::OnOpened() {
    // Runs when the window has fully grown, so the tutorial goes on only then.
    if (UserDataContainer::Instance()->IsTutorialPlaying())
        TutorialManager::Instance()->OnLogicEvent(
            Ostravins::Master::TutorialHomeSequenceWaitTypeEnumerate::OpenBattleWindow);
}

void CommonWindow::SetUpdateCallback(std::int64_t cancelTime, engine::Callback<std::string(std::int64_t)> func,
                                     engine::Action limitAction) {
    // Compared with the server time, so it must be in the same unit; 0 means no limit and keeps
    // OnFrame idle.
    autoCancelTime = cancelTime;
    OnUpdateFunc = std::move(func);
    timeLimitAction = std::move(limitAction);
}

void CommonWindow::OnFrame() {
    const AppDelegator* app = AppDelegator::Instance();
    if (!isActive || autoCancelTime == 0 || !app) return;
    // With a limit of 1000 and a server time of 940, `func` gets 60. At 1000 nothing is left and
    // the limit's action runs.
    if (const std::int64_t left = autoCancelTime - app->ServerTime(); left > 0) {
        if (OnUpdateFunc) bodyText->SetText(OnUpdateFunc(left));
        return;
    }
    // Cleared before the action, so that the limit can't strike a second time while the window
    // shrinks.
    isActive = false;
    timeLimitAction();
    Close();
}

void CommonWindow::TakeAway() {
    // Taken out of the member, so a second call finds no answer to give again. It runs after
    // Close, when the window already counts as closing.
    const engine::Action answer = autoCancelTime == 0 ? std::exchange(backKeyAction, nullptr) : nullptr;
    Close();
    answer();
}

void CommonWindow::Close() {
    // Stops the countdown, so neither the text nor the limit's action comes up during the
    // shrinking.
    isActive = false;
    if (std::exchange(isClosing, true)) return;  // the action of a time limit may close it, too
    open.Leave(engine::Play(engine::Scale(bgRect, {0, 0, 0}, openCloseDuration).OnComplete(engine::Bind(this, [this] {
        engine::DestroyNow(Object());
    }))));
}
