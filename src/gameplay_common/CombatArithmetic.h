#pragma once
// Combat values come out the same on every client: 32-bit integers that wrap, divided at fixed places. The game's
// folders are compiled for sums and products that wrap; quotients go through here.

#include <concepts>
#include <type_traits>

/// a / b, truncated towards zero. Divisors come from master data and buffs: 0 gives 0, and the one quotient that does
/// not fit wraps.
template <std::signed_integral A, std::signed_integral B>
constexpr std::common_type_t<A, B> Div(A a, B b) {
    using T = std::common_type_t<A, B>;
    if (b == 0) return 0;
    if (b == -1) return static_cast<T>(std::make_unsigned_t<T>{0} - static_cast<std::make_unsigned_t<T>>(a));
    return static_cast<T>(a) / static_cast<T>(b);
}
