#pragma once

#include <cstdint>

class TableContainer;
namespace Ostravins {
class ActorParamContainer;
struct OstravinsBattleDefine;
}  // namespace Ostravins

/// What falling, growing and healing do to somebody's numbers. All devices and their room reckon it here, so that they
/// agree.
namespace Health {

using Numbers = Ostravins::ActorParamContainer;

/// Nothing works on him any more, neither effects nor ailments.
void Clear(Numbers& numbers);
/// That, and he has no HP left.
void Fall(Numbers& numbers);
/// He gets up. Whoever stands, and is strengthened with his party, keeps what he has beyond that.
void Revive(Numbers& numbers, bool isMealLost, const Ostravins::OstravinsBattleDefine& define);
/// It heals him, unless he lies there.
void LevelUp(Numbers& numbers, std::uint32_t levels, const TableContainer& tables);
/// Ends the ailments that a heal names, as bits of OstravinsDamageParameter.
void Cure(Numbers& numbers, std::int32_t healAttribute);
/// What his own blow gives him, as long as he stands. Returns it.
std::int32_t Drain(Numbers& numbers, std::int64_t amount);

}  // namespace Health
