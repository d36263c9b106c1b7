#pragma once

#include "platform_sdk/binding/Proxy.h"

namespace Morvath {

#define ERROR_FIELDS(F) F(std::int32_t, Code) F(std::string, Message)
namespace native {
struct Error { SDK_FIELDS(Error, ERROR_FIELDS) };
}

/// With every answer of the SDK. Codes are negative, in groups for each service.
class Error : public Record<native::Error> {
    SDK_RECORD(Error, ERROR_FIELDS)
    static constexpr std::int32_t NoError = 0;
    Error(std::int32_t code, std::string message) : Record(new native::Error{code, std::move(message)}, true) {}
    bool hasError() const { return getCode() != NoError; }
};

}  // namespace Morvath
