/*
 * Keeps an error that a library raised until the proxy throws it. RaiseNative stores it in a slot
 * for the calling thread and the module; ThrowPending empties the slot and throws. Counters shared
 * by the threads spare most lookups.
 */
#include "platform_sdk/binding/SdkException.h"

#include <array>
#include <atomic>
#include <utility>

namespace Morvath {

namespace {

// Must match the number of enumerators in Module, which index both arrays.
constexpr std::size_t modules = 5;
std::array<std::atomic<int>, modules> pendingCounts;  // so that most calls need not look into their thread's slot

std::optional<SdkException>& SlotOf(Module module) {
    thread_local std::array<std::optional<SdkException>, modules> slots;
    return slots[static_cast<std::size_t>(module)];
}

std::atomic<int>& CountOf(Module module) { return pendingCounts[static_cast<std::size_t>(module)]; }

}  // namespace

void SWIGPendingException::Set(Module module, SdkException error) {
    auto& slot = SlotOf(module);
    // An untaken error is not overwritten. The exception thrown here has the new error as its
    // Inner and the old one in its text.
    if (slot)
        throw SdkException(SdkErrorKind::Application,
                           "FATAL: An earlier pending exception from unmanaged code was missed and thus not thrown (" +
                               std::string(slot->what()) + ")",
                           "", std::make_shared<SdkException>(std::move(error)));
    slot = std::move(error);
    ++CountOf(module);
}

// The count covers all threads, so it can be 1 because of another thread's error; only the slot
// tells whether this thread has one.
bool SWIGPendingException::Pending(Module module) { return CountOf(module) > 0 && SlotOf(module); }

bool SWIGPendingException::IsAnyPending() {
    for (std::size_t i = 0; i < modules; ++i)
        if (Pending(static_cast<Module>(i))) return true;
    return false;
}

std::optional<SdkException> SWIGPendingException::Retrieve(Module module) {
    if (!Pending(module)) return std::nullopt;
    // Pairs with the increment in Set; without it the count would stay above 0 and the shortcut
    // would be lost.
    --CountOf(module);
    return std::exchange(SlotOf(module), std::nullopt);
}

void RaiseNative(Module module, SdkErrorKind kind, const std::string& message, const std::string& parameter) {
    // Taken out first, so that Set finds the slot empty and does not throw.
    const auto earlier = SWIGPendingException::Retrieve(module);
    // These two kinds carry the earlier error in their text, as in "bad Inner Exception: old", and
    // leave Inner empty; the other kinds keep it as Inner.
    const bool tellsInText = kind == SdkErrorKind::ArgumentNull || kind == SdkErrorKind::ArgumentOutOfRange;
    if (earlier && tellsInText)
        return SWIGPendingException::Set(
            module, SdkException(kind, message + " Inner Exception: " + earlier->what(), parameter));
    SWIGPendingException::Set(
        module, SdkException(kind, message, parameter, earlier ? std::make_shared<SdkException>(*earlier) : nullptr));
}

void ThrowPending(Module module) {
    if (const auto error = SWIGPendingException::Retrieve(module)) throw *error;
}

}  // namespace Morvath
