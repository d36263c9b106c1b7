/*
 * Turns the sheet list into the run-time table of id, sheet name and row type behind a master set.
 */
#include "masterdata/TableDefines.h"

#include "masterdata/AvatarRows.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterSet.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/StoryRows.h"

namespace Ostravins {

// Keeps the order of MASTER_SHEETS. A fifth argument lands in the unused `...`, since the IdName
// constant already holds that id.
const std::vector<Quon::MasterSetInfo> TableDefines::allMasterInfos = {
#define SHEET(Name, IdName, sheet, Row, ...) {IdName, Name, &Quon::BinarySheet::rowType<Master::Row>},
    MASTER_SHEETS(SHEET)
#undef SHEET
};

// Default-constructed, so it is empty, and const keeps it so.
const std::vector<Quon::MasterSetInfo> TableDefines::AllMasterGroupInfos;

}  // namespace Ostravins
