/*
 * Shows one of two texts, or neither, by testing the equipment's type against the bit mask of the
 * player's current job. Accessories fit every job and skip the test.
 */
#include "gameplay_common/WearableMark.h"

#include "gameplay_common/EquipmentType.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"
#include "webapi/PlayerRecords.h"

REGISTER_COMPONENT(WearableMark)

void WearableMark::Show(const TableContainer& tables, const Ostravins::Master::EquipList& row) {
    Ostravins::WebApi::Container::UserMain user;
    Ostravins::Master::JobList job{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    const auto group = static_cast<Ostravins::EquipGroup>(row.EquipGroup);
    const bool isForAll = group == Ostravins::EquipGroup::Accessory;
    // Types count from 1 and bits from 0: type 3 tests bit 2. Type 0 is ruled out first, as it
    // would shift by -1. A job that isn't found means no fit.
    const bool isWorn =
        isForAll ||
        (row.EquipType > 0 && tables.GetJobList(user.jID, job) && (job.EquipmentType >> (row.EquipType - 1) & 1));
    fits->Object()->SetActive(isWorn);
    // A piece of group None that doesn't fit shows neither text.
    fitsOthers->Object()->SetActive(!isWorn && group != Ostravins::EquipGroup::None);
}
