#include "gameplay_common/ServerCall.h"

#include "app/AppDelegator.h"
#include "webapi/WebApiError.h"

using namespace Ostravins::WebApi;

engine::Referable* ServerCall::Application() { return AppDelegator::Instance(); }

ServerCall::Outcome ServerCall::WhyNot(const Bytes& answer) {
    if (!answer.empty()) return Outcome::Unread;
    return WebApiError::IsSupported(WebApiClient::LastErrorCode()) ? Outcome::Refused : Outcome::Told;
}

void ServerCall::Tell() { WebApiError::RefusalDialog(WebApiClient::LastErrorCode()); }
