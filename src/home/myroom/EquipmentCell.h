#pragma once

#include "webapi/PlayerRecords.h"

class EquipmentListItem;
class SceneHome;

/// A piece with its picture, levels and type, without marks.
void FillEquipmentCell(EquipmentListItem& cell, const SceneHome& home,
                       const Ostravins::WebApi::Container::Equipment& piece);
