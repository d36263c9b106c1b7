#pragma once

#include <vector>

#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"

namespace Ostravins::Master {
struct CampaignMasterData;
}

namespace localworld {

/// The sheets that clients download, as a room reckons with them.
const Quon::BinarySheet::AccessorManager& RoomSheets();
const TableContainer& RoomTables();
const Ostravins::OstravinsBattleDefine& RoomConstants();
/// Those that are held now.
std::vector<Ostravins::Master::CampaignMasterData> RoomCampaigns();

}  // namespace localworld
