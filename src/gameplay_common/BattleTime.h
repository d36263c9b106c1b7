#pragma once
// The three clocks of a battle. A moment has its clock's type, a length is a plain number of its ticks.

#include <concepts>
#include <cstdint>
#include <type_traits>

/// Steps of the battle logic, 60 a second, counted. Commands rise by it.
enum class BattleStep : std::int32_t {};
/// Server time since the battle's start, 300 a second. The same on every client, and may jump.
enum class RoomFrame : std::int32_t {};
/// Real time of this device since the application's start, 300 a second.
enum class LocalTime : std::int64_t {};

template <class T>
concept BattleMoment = std::same_as<T, BattleStep> || std::same_as<T, RoomFrame> || std::same_as<T, LocalTime>;

/// The moment as a number, for messages and texts.
template <BattleMoment M>
constexpr std::underlying_type_t<M> Count(M moment) {
    return static_cast<std::underlying_type_t<M>>(moment);
}
// Stamps come from other clients, so a sum may pass the end of the range: it wraps, as it does for them.
template <BattleMoment M>
constexpr M operator+(M moment, std::underlying_type_t<M> length) {
    using Unsigned = std::make_unsigned_t<std::underlying_type_t<M>>;
    return static_cast<M>(static_cast<Unsigned>(moment) + static_cast<Unsigned>(length));
}
template <BattleMoment M>
constexpr M operator-(M moment, std::underlying_type_t<M> length) {
    using Unsigned = std::make_unsigned_t<std::underlying_type_t<M>>;
    return static_cast<M>(static_cast<Unsigned>(moment) - static_cast<Unsigned>(length));
}
template <BattleMoment M>
constexpr std::underlying_type_t<M> operator-(M later, M earlier) {
    return Count(later - Count(earlier));
}
template <BattleMoment M>
constexpr M& operator+=(M& moment, std::underlying_type_t<M> length) {
    return moment = moment + length;
}
template <BattleMoment M>
constexpr M& operator++(M& moment) {
    return moment += 1;
}
