#pragma once

#include <functional>

#include "gameplay_common/StoreAnswer.h"
#include "ui/InputMask.h"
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

    /// `done` runs once: with the answer, or with none, alike when the server refused and when it could not be reached.
    /// It does not run any more once the visit, the owner, or this call itself, is gone.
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

private:
    template <class Answer, class Owner>
    void Send(Owner* owner, const Request& send, Done<Answer> done, InputMask::LockType type, bool isStored) {
        engine::Referable* visit = VisitOf(owner);
        lock = InputMask::Lock(type, visit);
        waiting = visit->GetLife();
        const engine::Callback<void(const Answer*)> end =
            engine::Bind(this, [this, done, mine = ++number](const Answer* answer) {
                if (mine == number) {
                    lock.Release();
                    waiting = {};
                }
                done(answer);
            });
        const engine::Callback<void(const Answer*)> hear =
            engine::Bind(owner, [end](const Answer* answer) { end(answer); });
        const engine::Callback<void(const Answer*)> tell =
            engine::Bind(visit, [hear](const Answer* answer) { hear(answer); });
        engine::Referable* application = Application();
        send(engine::Bind(application,
                          [tell, isStored](const Ostravins::WebApi::Bytes& bytes) {
                              Answer answer;
                              const bool isRead = Answer::Deserialize(answer, bytes);
                              if (isRead && isStored) Keep(answer);
                              tell(isRead ? &answer : nullptr);
                          }),
             engine::Bind(application, [tell] { tell(nullptr); }));
    }
    template <class Answer>
    static void Keep(const Answer& answer) {
        if constexpr (requires { Answer::Table(); }) Ostravins::Store(answer);
    }
    static engine::Referable* Application();

    InputMask::Lock lock;
    engine::Life waiting;
    std::uint32_t number = 0;  // of the last one sent
};
