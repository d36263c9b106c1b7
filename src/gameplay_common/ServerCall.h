#pragma once

#include <functional>

#include "ui/InputMask.h"
#include "webapi/WebApiClient.h"

/// A call to the game server under an input lock, as a member of the screen that waits for it. The lock ends first
/// thing with the answer, a refusal or a failure, whichever comes.
///
///   missions.Send<HomeCheckMissionResponse>(this, [](auto received, auto failed) { CheckMission(received, failed); },
///                                           [this](const HomeCheckMissionResponse* answer) { ... });
class ServerCall {
public:
    using ReceivedAction = Ostravins::WebApi::ReceivedAction;
    using ErrorAction = Ostravins::WebApi::ErrorAction;

    /// `done` runs once: with the answer, or with none when the server refused or could not be reached.
    template <class Answer, class Owner>
    void Send(Owner* owner, const std::function<void(ReceivedAction, ErrorAction)>& send,
              std::function<void(const Answer*)> done,
              InputMask::LockType type = InputMask::LockType::ConnectingImage) {
        lock = InputMask::Lock(type);
        isWaiting = true;
        send(engine::Bind(owner,
                          [this, done](const Ostravins::WebApi::Bytes& bytes) {
                              End();
                              Answer answer;
                              done(Answer::Deserialize(answer, bytes) ? &answer : nullptr);
                          }),
             engine::Bind(owner, [this, done] {
                 End();
                 done(nullptr);
             }));
    }
    bool IsWaiting() const { return isWaiting; }

private:
    void End() {
        lock.Release();
        isWaiting = false;
        Ostravins::WebApi::WebApiClient::ForgetErrorCode();  // what is told from now on is of this answer
    }
    InputMask::Lock lock;
    bool isWaiting = false;
};
