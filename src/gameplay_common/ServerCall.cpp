#include "gameplay_common/ServerCall.h"

#include "app/AppDelegator.h"

engine::Referable* ServerCall::Application() { return AppDelegator::Instance(); }
