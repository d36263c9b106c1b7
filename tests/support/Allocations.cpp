#include "tests/support/Allocations.h"

extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*onMalloc)(const volatile void*, std::size_t),
                                                         void (*onFree)(const volatile void*)) __attribute__((weak));

namespace {
thread_local std::size_t allocations = 0;  // the servers' threads have their own
}

bool CanCountAllocations() {
    static const bool isHooked =
        __sanitizer_install_malloc_and_free_hooks &&
        __sanitizer_install_malloc_and_free_hooks(
            [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {}) > 0;
    return isHooked;
}

std::size_t CountAllocations(const std::function<void()>& run) {
    CanCountAllocations();
    const std::size_t before = allocations;
    run();
    return allocations - before;
}
