#include "engine/Routine.h"

namespace engine {

bool Routine::Step() {
    if (!handle || handle.done()) return false;
    promise_type& promise = handle.promise();
    if (promise.inner) {
        if (promise.inner->Step()) return true;
        promise.inner.reset();
    } else if (promise.isReady) {
        if (!promise.isReady()) return true;
        promise.isReady = nullptr;
    }
    handle.resume();
    if (promise.failure) std::rethrow_exception(std::exchange(promise.failure, nullptr));
    if (handle.done()) return false;
    // An inner routine begins at once. One that is done at once costs its caller a frame, so that no loop around it
    // hangs.
    if (promise.inner && !promise.inner->Step()) promise.inner.reset();
    return true;
}

}  // namespace engine
