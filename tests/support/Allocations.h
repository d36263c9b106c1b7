#pragma once

#include <cstddef>
#include <functional>

/// How often `run` takes memory. What the game does in every step takes none once it is warm. The sanitizer counts: a
/// build without it cannot tell, and skips the test that asks.
std::size_t CountAllocations(const std::function<void()>& run);
bool CanCountAllocations();
