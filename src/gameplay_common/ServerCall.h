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
///
/// What the player isn't held up for is only asked:
///
///   ServerCall::Ask<HomeRoutineResponce>(this, Home::routine, [this](const HomeRoutineResponce* answer) { ... });
class ServerCall : public engine::Referable {
public:
    using Request = std::function<void(Ostravins::WebApi::ReceivedAction, Ostravins::WebApi::ErrorAction)>;
    template <class Answer>
    using Done = std::function<void(const Answer*)>;
    /// Tells the player why he was refused; false if it has no word for that.
    using Words = std::function<bool()>;

    /// `done` runs once, with the answer or with none. It does not run any more once the visit, the owner, or this call
    /// itself, is gone. What came to nothing without a notice is told to whoever waited for it, so that nothing a
    /// player presses ends in silence: by `refused`, or in general where that has no word for it.
    template <class Answer, class Owner>
    void Send(Owner* owner, const Request& send, Done<Answer> done, Words refused = nullptr,
              InputMask::LockType type = InputMask::LockType::ConnectingImage) {
        Send<Answer>(owner, send, std::move(done), std::move(refused), type, false);
    }
    /// For what changes the player's own things: they are stored before `done` runs, also when nobody is left to hear.
    template <class Answer, class Owner>
    void SendAndStore(Owner* owner, const Request& send, Done<Answer> done, Words refused = nullptr,
                      InputMask::LockType type = InputMask::LockType::ConnectingImage) {
        Send<Answer>(owner, send, std::move(done), std::move(refused), type, true);
    }
    /// The words for what the player hasn't asked for himself: none.
    static bool Silence() { return true; }
    bool IsWaiting() const { return waiting.IsAlive(); }

    /// `done` runs once, with the answer or with none, unless the owner is gone. Nobody is told of a refusal, unless
    /// there are words for it; nullptr stands for those in general.
    template <class Answer, class Owner>
    static void Ask(Owner* owner, const Request& send, Done<Answer> done, Words refused = Silence) {
        Listen(send, Listener<Answer>(owner, std::move(done), std::move(refused)), false);
    }
    /// Stores what the answer says of the player's own things first, also when nobody is left to hear.
    template <class Answer, class Owner>
    static void AskAndStore(Owner* owner, const Request& send, Done<Answer> done, Words refused = Silence) {
        Listen(send, Listener<Answer>(owner, std::move(done), std::move(refused)), true);
    }
    template <class Answer>
    static void AskAndStore(const Request& send) {
        Listen(send, Heard<Answer>(), true);
    }

private:
    /// With the answer or none, and whether the player has read why there is none.
    template <class Answer>
    using Heard = engine::Callback<void(const Answer*, bool)>;

    template <class Answer, class Owner>
    void Send(Owner* owner, const Request& send, Done<Answer> done, Words refused, InputMask::LockType type,
              bool isStored) {
        engine::Referable* visit = VisitOf(owner);
        lock = InputMask::Lock(type, visit);
        waiting = visit->GetLife();
        const Heard<Answer> end =
            engine::Bind(this, [this, done, refused, mine = ++number](const Answer* answer, bool isTold) {
                if (mine == number) {
                    lock.Release();
                    waiting = engine::Life();
                }
                const engine::Life self = GetLife();
                if (done) done(answer);
                if (!answer && !isTold && !(refused && self.IsAlive() && refused())) Tell();
            });
        const Heard<Answer> hear =
            engine::Bind(owner, [end](const Answer* answer, bool isTold) { end(answer, isTold); });
        Listen(send,
               Heard<Answer>(engine::Bind(visit, [hear](const Answer* answer, bool isTold) { hear(answer, isTold); })),
               isStored);
    }
    template <class Answer, class Owner>
    static Heard<Answer> Listener(Owner* owner, Done<Answer> done, Words refused) {
        return engine::Bind(owner, [done, refused](const Answer* answer, bool isTold) {
            done(answer);
            if (!answer && !isTold && !(refused && refused())) Tell();
        });
    }
    template <class Answer>
    static void Listen(const Request& send, const Heard<Answer>& heard, bool isStored) {
        engine::Referable* application = Application();
        send(engine::Bind(application,
                          [heard, isStored](const Ostravins::WebApi::Reply& reply) {
                              Answer answer;
                              const bool isRead = Answer::Deserialize(answer, reply);
                              if (isRead && isStored) Keep(answer);
                              heard(isRead ? &answer : nullptr, reply.WasTold);
                          }),
             engine::Bind(application, [heard] { heard(nullptr, true); }));
    }
    template <class Answer>
    static void Keep(const Answer& answer) {
        if constexpr (requires { Answer::Table(); }) Ostravins::Store(answer);
    }
    static engine::Referable* Application();
    static void Tell();

    InputMask::Lock lock;
    engine::Life waiting;
    std::uint32_t number = 0;  // of the last one sent
};
