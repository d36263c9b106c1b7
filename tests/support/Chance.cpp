#include "tests/support/Chance.h"

#include <mutex>
#include <random>

namespace {
std::mutex mutex;
std::mt19937 chance;
}  // namespace

void SetChance(std::uint32_t seed) {
    const std::lock_guard lock(mutex);
    chance.seed(seed);
}

/// In test programs the library's own is never reached.
extern "C" int RAND_bytes(unsigned char* bytes, int count) {
    const std::lock_guard lock(mutex);
    for (int i = 0; i < count; ++i) bytes[i] = static_cast<unsigned char>(chance() >> 8);
    return 1;
}
