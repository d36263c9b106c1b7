#include "battle/hud/messages/BattleQuestions.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "ui/CommonUI.h"
#include "ui/CommonWindow.h"

namespace {

std::int64_t Now() { return AppDelegator::Instance()->ServerTime(); }

}  // namespace

// --- the window that is held

void BattleQuestions::CloseWindow(CommonWindow* window) {
    if (window) window->Close();
    if (timedWindow.Get() == window) timedWindow = nullptr;
    if (commonWindow.Get() == window) commonWindow = timedWindow;
}

void BattleQuestions::TakeAway() {
    const Window window = commonWindow;
    CloseWindow(window);  // the answer finds none held
    if (window) window->TakeAway();
}

void BattleQuestions::Hold(CommonWindow* window) {
    std::erase_if(windows, [](const auto& open) { return !open; });
    windows.push_back(window);
    commonWindow = window;
}

void BattleQuestions::Drop() {
    timed = nullptr;
    commonWindow = timedWindow = nullptr;
    for (const Window& window : std::exchange(windows, {}))
        if (window) engine::DestroyNow(window->Object());
}

void BattleQuestions::Close() {
    if (std::exchange(timed, nullptr)) CloseWindow(timedWindow);
    for (const Window& window : windows)
        if (window && !window->HasButton()) CloseWindow(window);  // nobody else can, though others lie over it
    TakeAway();
}

/// The action of a button: it finds no window held.
engine::Action BattleQuestions::CloseThen(const std::shared_ptr<Window>& window, engine::Action action) {
    return engine::Bind(this, [this, window, action = std::move(action)] {
        CloseWindow(*window);
        action();
    });
}

void BattleQuestions::Ask(Held held, const std::string& title, const std::string& text, const std::string& yesText,
                          engine::Action yesCallback, const std::string& noText, engine::Action cancelCallback,
                          bool isBtnInverse) {
    if (held == Held::Wins && commonWindow) return;
    if (held == Held::Closes) TakeAway();
    const auto window = std::make_shared<Window>();
    *window = CommonWindow::OpenWindowTwoButton(
        text, yesText, CloseThen(window, std::move(yesCallback)), noText, CloseThen(window, std::move(cancelCallback)),
        CommonUI::Instance()->GetFixedUiRoot(), title, isBtnInverse);
    Hold(*window);
}

void BattleQuestions::Tell(Held held, const std::string& title, const std::string& text, const std::string& buttonText,
                           engine::Action callback) {
    if (held == Held::Closes) TakeAway();
    const auto window = std::make_shared<Window>();
    *window = CommonWindow::OpenWindowFixedSize(
        text, buttonText, CloseThen(window, std::move(callback)), CommonUI::Instance()->GetFixedUiRoot(), title);
    Hold(*window);
}

void BattleQuestions::Show(Held held, const std::string& title, const std::string& text) {
    if (held == Held::Closes) TakeAway();
    Hold(CommonWindow::OpenNoButtonWindow(text, title, CommonUI::Instance()->GetFixedUiRoot()));
}

// --- while the time for another life runs

void BattleQuestions::StartTime() { startTime = Now(); }

void BattleQuestions::Ask(TimedQuestion question) {
    Close();
    timed = std::make_unique<TimedQuestion>(std::move(question));
    endTime = startTime + limitTime * engine::TicksPerSecond;
    ShowTimed();
}

void BattleQuestions::ShowTimed() {
    const auto answer = [this](const engine::Action& action) {
        return engine::Bind(this, [this, action] {
            timed = nullptr;
            action();
        });
    };
    const auto textOf = [this, text = timed->text](std::int64_t ticks) {
        return text(std::min(limitTime, ticks / engine::TicksPerSecond + 1));
    };
    Ask(Held::Stays, MessageText(timed->title), textOf(endTime - Now()), MessageText(timed->yes), answer(timed->onYes),
        MessageText(timed->no), answer(timed->onNo), timed->isBtnInverse);
    commonWindow->SetUpdateCallback(endTime, engine::Bind(this, textOf), nullptr);
    timedWindow = commonWindow;
}

void BattleQuestions::UpdateLogic() {
    if (!timed) return;
    if (Now() < endTime) {
        if (!timedWindow && !commonWindow) ShowTimed();  // again after whatever took its place
        return;
    }
    const engine::Action onTimeLimit = std::exchange(timed, nullptr)->onTimeLimit;
    CloseWindow(timedWindow);
    onTimeLimit();
}
