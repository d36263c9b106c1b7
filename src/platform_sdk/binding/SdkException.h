#pragma once
// How a failure inside the publisher's closed libraries reaches the game. A library cannot throw across its border: it
// leaves the error behind on the calling thread, and the proxy throws it after the call.

#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

namespace Morvath {

enum class SdkErrorKind {
    Application, Arithmetic, DivideByZero, IndexOutOfRange, InvalidCast, InvalidOperation, IO, NullReference,
    OutOfMemory, Overflow, System, Argument, ArgumentNull, ArgumentOutOfRange, MethodAccess
};

class SdkException : public std::runtime_error {
public:
    SdkException(SdkErrorKind kind, const std::string& message, std::string parameter = "",
                 std::shared_ptr<const SdkException> inner = nullptr)
        : std::runtime_error(message), kind(kind), parameter(std::move(parameter)), inner(std::move(inner)) {}
    SdkErrorKind Kind() const { return kind; }
    /// The argument that was refused, if it was one.
    const std::string& Parameter() const { return parameter; }
    const SdkException* Inner() const { return inner.get(); }

private:
    SdkErrorKind kind;
    std::string parameter;
    std::shared_ptr<const SdkException> inner;
};

/// The libraries. Each keeps its errors apart.
enum class Module { Morvath, MorvathPushPlugin, MorvathGraphPlugin, Vintrek, MorvathInGameNoticePlugin };

/// One error for each thread, until the proxy takes it.
class SWIGPendingException {
public:
    static void Set(Module module, SdkException error);
    static bool Pending(Module module);
    static bool IsAnyPending();
    static std::optional<SdkException> Retrieve(Module module);
};

/// By which a library raises an error on the thread that called it.
void RaiseNative(Module module, SdkErrorKind kind, const std::string& message, const std::string& parameter = "");

/// After each call that may have raised one.
void ThrowPending(Module module = Module::Morvath);
template <class T>
T Checked(T result, Module module = Module::Morvath) {
    ThrowPending(module);
    return result;
}

}  // namespace Morvath
