#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Callback.h"

class CommonWindow;

/// The windows in which a battle asks the player, or tells him something. One waits for its answer at a time; each
/// closes itself, and whoever was asked something is answered, whatever opened over it.
class BattleQuestions : public engine::Referable {
public:
    /// Of the window that is open and the one that comes: both stay, the old one closes, or the new one doesn't open.
    enum class Held : int { Stays, Closes, Wins };
    /// What the player is asked while the time for another life runs. All such questions share the time.
    struct TimedQuestion {
        const char *title, *yes, *no;
        bool isBtnInverse;
        std::function<std::string(std::int64_t seconds)> text;
        engine::Action onYes, onNo, onTimeLimit;
    };

    void Ask(Held held, const std::string& title, const std::string& text, const std::string& yesText,
             engine::Action yesCallback, const std::string& noText, engine::Action cancelCallback,
             bool isBtnInverse = false);
    void Tell(Held held, const std::string& title, const std::string& text, const std::string& buttonText,
              engine::Action callback);
    /// Without a button, until it is closed.
    void Show(Held held, const std::string& title, const std::string& text);
    void SetTimeLimit(std::int64_t seconds) { limitTime = seconds; }
    void StartTime();
    void Ask(TimedQuestion question);
    void UpdateLogic();
    /// Also one whose time runs, and those without a button.
    void Close();
    /// Its openers have gone with the battle: nobody could close it any more.
    void Drop();

private:
    using Window = engine::Ref<CommonWindow>;
    engine::Action CloseThen(const std::shared_ptr<Window>& window, engine::Action action);
    void CloseWindow(CommonWindow* window);
    void TakeAway();
    void Hold(CommonWindow* window);
    void ShowTimed();

    Window commonWindow;  // the one that waits for an answer
    std::vector<Window> windows;
    std::unique_ptr<TimedQuestion> timed;  // not answered yet
    Window timedWindow;
    std::int64_t startTime = 0, endTime = 0;  // ticks of the server's time
    std::int64_t limitTime = 0;               // seconds
};
