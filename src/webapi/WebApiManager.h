#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"
#include "webapi/WebApi.h"

namespace Quon {

/// The one way to the game server: requests wait in a queue and go out one at a time. A transfer that fails or stands
/// still is offered to the player to try again.
class WebApiManager : public Tavro::CustomBehaviour {
public:
    enum class SecurityLevel : int { Debug, Low, Default, High };
    static constexpr WebApi::ErrorHandling ErrorHandlingInfos[] = {
        {30, 0, 1, 0}, {30, 0, 1, 1}, {5, 5, 999, 2}, {60, 5, 1, 3}};
    static constexpr WebApi::RequestHeader DefaultRequestHeaders[] = {{"Content-Type", "application/json"}};

    static WebApiManager* Instance() { return sInstance; }
    static void SetInstance(WebApiManager* value) { sInstance = value; }

    /// Queues a request and returns its id; nothing is sent before the manager's next step.
    static std::uint32_t RequestPost(
        const std::string& route, WebApi::Bytes sendData, WebApi::RequestSerializeAction serializeAction,
        WebApi::ReceivedAction receivedAction, WebApi::ErrorAction errorAction, SecurityLevel securityLv);
    /// Holds everything back for a random time between the two, in milliseconds; bounds below 1 end the holding back.
    static void SetDelayTime(int min, int max);
    /// Whether nothing is sent until the player has answered a notice. Who asks from time to time waits, too.
    static bool IsHeldUp() { return sInstance && sInstance->isHeldUp; }
    std::string GetBillingUri() const;
    PROPERTY(std::string, BaseUri)
    PROPERTY(std::string, BillingUri)

public:
    void OnMade();
    void OnStart();
    void OnFrame();

private:
    using Signal = FiniteStateMachine::Signal;
    using ApiBodyPtr = std::shared_ptr<WebApi::ApiBody>;

    void RunningState(Signal signal);
    void RetryDialogState(Signal signal);
    void ErrorDialogieState(Signal signal);
    void RunningExecuteState();
    void StartNext();
    void Finish(const ApiBodyPtr& api, bool isLate);
    void RetryDialogOpen();
    void ErrorDialog();

    static inline engine::Ref<WebApiManager> sInstance;
    static inline double delayTime = 0;

    std::uint32_t requestID = 1;
    FiniteStateMachine fsm;
    std::deque<ApiBodyPtr> queuedApis;
    std::vector<ApiBodyPtr> currentApis;
    std::vector<std::uint32_t> finishedApis;
    ApiBodyPtr retryApi;  // the one that the open retry dialog is about
    bool isHeldUp = false;
};

}  // namespace Quon
