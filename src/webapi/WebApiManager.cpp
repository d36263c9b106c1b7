#include "webapi/WebApiManager.h"

#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "engine/Trail.h"
#include "framework/TimeBase.h"
#include "ui/InputMask.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"

REGISTER_COMPONENT(Quon::WebApiManager)

namespace Quon {

using Ostravins::WebApi::WebApiClient;
using Ostravins::WebApi::WebApiError;
using WebApi::ApiBody;

namespace {

/// Whoever would have heard of a failure has gone: it isn't tried again.
bool IsGivenUp(const ApiBody& api) { return api.ErrorAction && !api.ErrorAction.IsAlive(); }

}  // namespace

std::uint32_t WebApiManager::RequestPost(
    const std::string& route, WebApi::Bytes sendData, WebApi::RequestSerializeAction serializeAction,
    WebApi::ReceivedAction receivedAction, WebApi::ErrorAction errorAction, SecurityLevel securityLv) {
    WebApiManager& manager = *sInstance;
    auto api = std::make_shared<ApiBody>();
    api->RequestID = manager.requestID++;
    api->URL = manager.BaseUri() + "/" + route;
    api->API = route;
    api->PostRequest = std::move(sendData);
    api->ErrorHandlingInfo = ErrorHandlingInfos[static_cast<std::size_t>(securityLv)];
    api->RequestSerializeAction = serializeAction;
    api->ReceivedAction = std::move(receivedAction);
    api->ErrorAction = std::move(errorAction);
    manager.queuedApis.push_back(api);
    return api->RequestID;
}

void WebApiManager::SetDelayTime(int min, int max) {
    if (min > max && max >= 1) std::swap(min, max);  // both come from a downloaded file
    delayTime = min >= 1 && max >= 1
                    ? (min + (max > min ? engine::RandomNumber() % static_cast<std::uint32_t>(max - min) : 0)) / 1000.0
                    : 0;
}

std::string WebApiManager::GetBillingUri() const {
    return BillingUri() + engine::FormatText("/{0}/{1}", "purchase", "receive");
}

void WebApiManager::OnMade() { requestID = 1; }

void WebApiManager::OnStart() { fsm = FiniteStateMachine({this, &WebApiManager::RunningState}); }

void WebApiManager::OnFrame() {
    fsm.UpdateLogic();
    if (finishedApis.empty()) return;
    std::erase_if(currentApis, [&](const ApiBodyPtr& api) {
        const bool isFinished =
            std::find(finishedApis.begin(), finishedApis.end(), api->RequestID) != finishedApis.end();
        if (isFinished) api->Dispose();
        return isFinished;
    });
    finishedApis.clear();
}

void WebApiManager::RunningState(Signal signal) {
    isHeldUp = signal == Signal::Exit;
    if (signal != Signal::Execute) return;
    if (delayTime > 0) delayTime -= engine::Clock::Get().Delta().InSeconds();
    else RunningExecuteState();
}

void WebApiManager::StartNext() {
    if (!currentApis.empty() || queuedApis.empty()) return;
    const ApiBodyPtr api = queuedApis.front();
    queuedApis.pop_front();
    WebApi::Bytes posted;
    if (api->PostRequest.empty() || !api->RequestSerializeAction ||
        !api->RequestSerializeAction(posted, api->PostRequest, WebApiClient::LastSessionKey())) {
        engine::LogError("the request " + api->API + " could not be encoded and is dropped");
        return;
    }
    api->SetPostRawData(std::move(posted));
    api->Send();
    currentApis.push_back(api);
}

void WebApiManager::RunningExecuteState() {
    StartNext();
    for (const ApiBodyPtr& api : std::vector(currentApis)) {
        try {
            const bool isLate = api->StateValue == ApiBody::State::RetryInterval;
            api->TryUpdate();
            Finish(api, isLate);
        } catch (const WebApi::WebRequestErrorException& error) {
            engine::LogWarning("the request " + api->API + " failed: " + error.RawErrorMessage);
            const int limit = api->ErrorHandlingInfo.RetryLimit;
            if (IsGivenUp(*api)) {
                finishedApis.push_back(api->RequestID);
            } else if (limit < 1 || api->SendCount > limit) {
                fsm.Transition({this, &WebApiManager::ErrorDialogieState});
            } else {
                retryApi = api;
                fsm.Transition({this, &WebApiManager::RetryDialogState});
            }
        }
    }
}

void WebApiManager::Finish(const ApiBodyPtr& api, bool isLate) {
    const auto state = api->StateValue;
    if (state != ApiBody::State::Succeed && state != ApiBody::State::Failed && state != ApiBody::State::Timeout) return;
    std::optional<Ostravins::WebApi::Reply> reply;
    if (state == ApiBody::State::Succeed) {
        reply = WebApiClient::Open(api->WebRequest->Body());
        // The server may have done what it was asked; it knows a repeat by its bytes.
        if (!reply) {
            api->StateValue = ApiBody::State::Failed;
            throw WebApi::WebRequestErrorException(*api, WebApi::WebRequestErrorException::ErrorType::System);
        }
        // The player has asked again, since what stood in his way, such as a maintenance, may be over.
        if (isLate && !reply->HasResult) {
            api->StateValue = ApiBody::State::RetryInterval;
            return api->Dispose();
        }
        reply->Way = static_cast<double>(TimeBase::GetDiffTime(api->FirstTime)) / engine::TicksPerSecond;
    }
    // Before the callback: one that throws must not be called again each frame.
    finishedApis.push_back(api->RequestID);
    engine::Trace("request", api->API, api->WebRequest ? api->WebRequest->Status() : 0);
    if (state == ApiBody::State::Succeed) {
        engine::Guard("web answer", [&] { WebApiClient::TakeNotices(*reply); });
        engine::RunGuarded("web answer", api->ReceivedAction, *reply);
        return;
    }
    WebApiClient::OnUnanswered();
    if (state == ApiBody::State::Timeout || !api->WebRequest) {
        engine::RunGuarded("web error", api->ErrorAction, std::int64_t{0}, std::string());
    } else {
        engine::RunGuarded("web error", api->ErrorAction, std::int64_t{api->WebRequest->Status()},
                           std::string(api->WebRequest->Text()));
    }
}

void WebApiManager::RetryDialogState(Signal signal) {
    if (signal == Signal::Enter) RetryDialogOpen();
}

void WebApiManager::ErrorDialogieState(Signal signal) {
    if (signal == Signal::Enter) ErrorDialog();
}

void WebApiManager::RetryDialogOpen() {
    WebApiError::RetryDialog(engine::Bind(this, [this] {
        if (InputMask* mask = InputMask::Existing()) mask->ChangeLock(InputMask::LockType::ConnectingImage);
        const ApiBodyPtr api = std::exchange(retryApi, nullptr);
        if (api && IsGivenUp(*api)) finishedApis.push_back(api->RequestID);
        else if (api) api->Retry();
        fsm.Transition({this, &WebApiManager::RunningState});
    }));
}

void WebApiManager::ErrorDialog() {
    WebApiError::ErrorDialog(engine::Bind(this, [this] { fsm.Transition({this, &WebApiManager::RunningState}); }));
}

}  // namespace Quon
