#include "gameplay_common/ServerCall.h"

#include "app/AppDelegator.h"
#include "webapi/WebApiError.h"

using namespace Ostravins::WebApi;

engine::Referable* ServerCall::Application() { return AppDelegator::Instance(); }

void ServerCall::Tell() { WebApiError::RefusalDialog(WebApiClient::LastErrorCode()); }
