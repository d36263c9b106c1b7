#pragma once
// What time and deeds open to a player.

#include "localworld/game/Account.h"

namespace localworld {

/// Whether the row's time has come and is not over.
bool IsRunning(const std::string& sheet, std::int64_t id, std::uint32_t now, const char* start = "StartTime",
               const char* end = "EndTime");
/// When that day ends.
std::uint32_t Midnight(std::uint32_t now);
/// Weeks begin with their Monday.
std::uint32_t WeekOf(std::uint32_t now);
/// Weekly missions can be done again; who has not taken his reward gets it now.
void BeginWeek(Account& player);
/// Quests, worlds and missions that open or end, the day's missions, what was ever owned.
void CatchUp(Account& player, std::uint32_t now);

}  // namespace localworld
