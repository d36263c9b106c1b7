#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class TableContainer;
namespace Ostravins::Master {
struct EquipList;
}

/// Says whether the player, in the job that he has now, can put a piece of equipment on.
class WearableMark : public Tavro::CustomBehaviour {
public:
    void Show(const TableContainer& tables, const Ostravins::Master::EquipList& row);

private:
    PART(engine::Text, fits);
    PART(engine::Text, fitsOthers);
};
