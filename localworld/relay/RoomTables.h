#pragma once

#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"

namespace localworld {

/// The sheets that clients download, as a room reckons with them.
const Quon::BinarySheet::AccessorManager& RoomSheets();
const TableContainer& RoomTables();
const Ostravins::OstravinsBattleDefine& RoomConstants();

}  // namespace localworld
