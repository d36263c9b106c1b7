#include "webapi/WebApi.h"

#include "engine/Http.h"
#include "engine/Strings.h"
#include "framework/TimeBase.h"
#include "webapi/WebApiManager.h"

namespace Quon::WebApi {

using ErrorType = WebRequestErrorException::ErrorType;

void ApiBody::Send() {
    WebRequest = std::make_shared<engine::HttpRequest>(Method == RequestMethod::Post ? "POST" : "GET", URL);
    if (Method == RequestMethod::Post) WebRequest->SetBody(PostRawData);
    for (const RequestHeader& header : WebApiManager::DefaultRequestHeaders)
        WebRequest->SetHeader(header.Name, header.Value);
    WebRequest->Send();
    StateValue = State::Busy;
    StartTick = TimeBase::CurrentTick();
    if (++SendCount == 1) FirstTime = TimeBase::CurrentTime();
    OldDownloadBytes = 0;
}

void ApiBody::Retry() {
    // One that only stood still may yet come through before the resend.
    if (StateValue != State::Timeout) Dispose();
    StateValue = State::RetryInterval;
    StartTick = TimeBase::CurrentTick();
    OldDownloadBytes = 0;
}

float ApiBody::Elapsed() const { return TimeBase::GetSecondsFromTicks(TimeBase::GetDiffTick(StartTick)); }

void ApiBody::Fail(State state, int errType) {
    StateValue = state;
    throw WebRequestErrorException(*this, static_cast<ErrorType>(errType));
}

void ApiBody::TryUpdate() {
    if (StateValue != State::Busy && StateValue != State::RetryInterval) return;
    if (WebRequest) {
        const int status = WebRequest->Status();
        if (WebRequest->IsNetworkError() || WebRequest->IsHttpError())
            Fail(State::Failed, static_cast<int>(ErrorType::System));
        if (WebRequest->IsDone()) {
            if (status != 200) Fail(State::Failed, static_cast<int>(ErrorType::System));
            StateValue = State::Succeed;
            return;
        }
    }
    if (StateValue == State::Busy) {
        if (const std::uint64_t bytes = WebRequest->DownloadedBytes(); bytes > OldDownloadBytes) {
            StartTick = TimeBase::CurrentTick();
            OldDownloadBytes = bytes;
        }
        if (Elapsed() >= ErrorHandlingInfo.Timeout) Fail(State::Timeout, static_cast<int>(ErrorType::Timeout));
    } else if (Elapsed() >= ErrorHandlingInfo.RetryInterval) {
        Dispose();
        Send();
    }
}

namespace {
std::string StatusName(int code) {
    static constexpr struct { int code; const char* name; } names[] = {
        {100, "Continue"}, {101, "SwitchingProtocols"}, {200, "OK"}, {201, "Created"}, {202, "Accepted"},
        {203, "NonAuthoritativeInformation"}, {204, "NoContent"}, {205, "ResetContent"}, {206, "PartialContent"},
        {300, "MultipleChoices"}, {301, "MovedPermanently"}, {302, "Found"}, {303, "SeeOther"}, {304, "NotModified"},
        {305, "UseProxy"}, {307, "TemporaryRedirect"}, {400, "BadRequest"}, {401, "Unauthorized"},
        {402, "PaymentRequired"}, {403, "Forbidden"}, {404, "NotFound"}, {405, "MethodNotAllowed"},
        {406, "NotAcceptable"}, {407, "ProxyAuthenticationRequired"}, {408, "RequestTimeout"}, {409, "Conflict"},
        {410, "Gone"}, {411, "LengthRequired"}, {412, "PreconditionFailed"}, {413, "RequestEntityTooLarge"},
        {414, "RequestUriTooLong"}, {415, "UnsupportedMediaType"}, {416, "RequestedRangeNotSatisfiable"},
        {417, "ExpectationFailed"}, {426, "UpgradeRequired"}, {500, "InternalServerError"}, {501, "NotImplemented"},
        {502, "BadGateway"}, {503, "ServiceUnavailable"}, {504, "GatewayTimeout"}, {505, "HttpVersionNotSupported"}};
    for (const auto& known : names)
        if (known.code == code) return known.name;
    return std::to_string(code);
}
}  // namespace

WebRequestErrorException::WebRequestErrorException(const ApiBody& webapi, ErrorType errType)
    : RequestID(webapi.RequestID), ErrType(errType) {
    if (!webapi.WebRequest) return;
    StatusCode = webapi.WebRequest->Status();
    const std::string& error = webapi.WebRequest->Error();
    if (!error.empty()) {
        RawErrorMessage = error;
        int code = 0;
        HasResponse = engine::ParseNumber(std::string_view(error).substr(0, error.find_first_of(" :")), code);
    } else if (StatusCode > 0) {
        RawErrorMessage = engine::FormatText("HTTP {0} {1}", StatusCode, StatusName(StatusCode));
        HasResponse = true;
    }
    Text = webapi.WebRequest->Text();
}

std::string WebRequestErrorException::ToString() const {
    return Text.empty() ? RawErrorMessage : RawErrorMessage + " " + Text;
}

}  // namespace Quon::WebApi
