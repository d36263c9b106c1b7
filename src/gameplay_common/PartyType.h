#pragma once
// Parties of the open world.

namespace Ostravins {

/// How open a player's party is.
enum class PartyPlayStyle : int { Default, Closed, PartyWisher, AutoPartyWisher };

/// Why a party changed.
enum class PartyUpdateFactor : int { Create, Join, AutoMatching, Combine, AutoCombine, Disband, Leave };

enum class PartyOrderType : int { None, Invite, Join, Refuse, Leave, Recruit };

enum class PlayerSearchCommandType : int { Start, Finish };

}  // namespace Ostravins
