#pragma once
// The readable rows of a sheet. They stand in "<Sheet>.json"; what belongs to one kind of enemy or piece of equipment
// stands in a file of its own in the folder "enemy" or "equipment" instead, by sheets:
//
//   {"EnemyList": [{"ID": 100010001, ...}], "MessageNameEnemy": {"MsgNameEnemy100010001": "Slime"}, ...}
//
// There a row with "Levels": 10 stands for ten, with the levels 1 to 10 as the second part of their key. What it says
// under "PerLevel" is added with each further level; parts of a whole are cut off.

#include <string>

#include <nlohmann/json_fwd.hpp>

namespace localworld {

/// None where nothing holds any.
nlohmann::ordered_json SheetRows(const std::string& sheet, const std::string& folder);

}  // namespace localworld
