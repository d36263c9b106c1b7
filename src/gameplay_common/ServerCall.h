#pragma once

#include <functional>

#include "gameplay_common/StoreAnswer.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "ui/Visit.h"
#include "webapi/WebApiClient.h"

/// A call to the game server under an input lock, as a member of whatever waits for it. The lock ends first thing with
/// the answer, a refusal or a failure, whichever comes. What a screen sends belongs to the player's visit (ui/Visit.h):
/// once he has left, the lock is gone, nothing is waited for, and nothing follows the answer.
///
///   missions.Send<HomeCheckMissionResponse>(this, [](auto received, auto failed) { CheckMission(received, failed); },
///                                           [this](const HomeCheckMissionResponse* answer) { ... });
class ServerCall : public engine::Referable {
public:
    using Request = std::function<void(Ostravins::WebApi::ReceivedAction, Ostravins::WebApi::ErrorAction)>;
    template <class Answer>
    using Done = std::function<void(const Answer*)>;

    enum class Outcome : int {
        Served,
        Refused,  // for a reason that the screen may have a word for (WebApiError::WasRefusedFor)
        Unread,   // it was served, but the answer is no good
        Told      // of what was wrong the player has heard: no connection, a notice, an error that leads to the title
    };
    /// `done` runs once: with the answer, or with none, and then Result() says why. It does not run any more once the
    /// visit, the owner, or this call itself, is gone. A refusal for which `done` opens nothing is told to whoever
    /// waited for it, so that nothing a player presses ends in silence.
    template <class Answer, class Owner>
    void Send(Owner* owner, const Request& send, Done<Answer> done,
              InputMask::LockType type = InputMask::LockType::ConnectingImage) {
        Send<Answer>(owner, send, std::move(done), type, false);
    }
    /// For what changes the player's own things: they are stored before `done` runs, also when nobody is left to hear.
    template <class Answer, class Owner>
    void SendAndStore(Owner* owner, const Request& send, Done<Answer> done,
                      InputMask::LockType type = InputMask::LockType::ConnectingImage) {
        Send<Answer>(owner, send, std::move(done), type, true);
    }
    bool IsWaiting() const { return waiting.IsAlive(); }
    /// Of the last call.
    Outcome Result() const { return result; }

private:
    template <class Answer, class Owner>
    void Send(Owner* owner, const Request& send, Done<Answer> done, InputMask::LockType type, bool isStored) {
        engine::Referable* visit = VisitOf(owner);
        lock = InputMask::Lock(type, visit);
        waiting = visit->GetLife();
        using Told = engine::Callback<void(const Answer*, Outcome)>;
        const Told end = engine::Bind(this, [this, done, type, mine = ++number](const Answer* answer, Outcome outcome) {
            if (mine == number) {
                lock.Release();
                waiting = engine::Life();
            }
            result = outcome;
            const std::uint32_t opened = OpenWindow::Opened();
            done(answer);
            const bool isHeard = outcome == Outcome::Served || outcome == Outcome::Told;
            if (!isHeard && type == InputMask::LockType::ConnectingImage && opened == OpenWindow::Opened()) Tell();
        });
        const Told hear = engine::Bind(owner, [end](const Answer* answer, Outcome outcome) { end(answer, outcome); });
        const Told tell = engine::Bind(visit, [hear](const Answer* answer, Outcome outcome) { hear(answer, outcome); });
        engine::Referable* application = Application();
        send(engine::Bind(application,
                          [tell, isStored](const Ostravins::WebApi::Bytes& bytes) {
                              Answer answer;
                              const bool isRead = Answer::Deserialize(answer, bytes);
                              if (isRead && isStored) Keep(answer);
                              tell(isRead ? &answer : nullptr, isRead ? Outcome::Served : WhyNot(bytes));
                          }),
             engine::Bind(application, [tell] { tell(nullptr, Outcome::Told); }));
    }
    template <class Answer>
    static void Keep(const Answer& answer) {
        if constexpr (requires { Answer::Table(); }) Ostravins::Store(answer);
    }
    static engine::Referable* Application();
    static Outcome WhyNot(const Ostravins::WebApi::Bytes& answer);
    static void Tell();

    InputMask::Lock lock;
    engine::Life waiting;
    std::uint32_t number = 0;  // of the last one sent
    Outcome result = Outcome::Served;
};
