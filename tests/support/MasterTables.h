#pragma once

#include "localworld/data/SheetWriter.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/TableContainer.h"

/// Master data with the sheets that a test gives them.
class MasterTables {
public:
    /// `id` is one of TableDefines, `rows` as in the row files of the local world.
    template <class Row>
    void Set(std::uint32_t id, std::string_view rows) {
        sheets.UnregisterAccessor(id);
        sheets.RegisterAccessor(id, std::make_shared<Quon::BinarySheet::Accessor<Row>>(
                                        localworld::MakeSheet(Row::Table(), Row::Table().name, rows)));
        container.Reload(sheets);
    }
    operator const TableContainer&() const { return container; }
    const Quon::BinarySheet::AccessorManager* Sheets() const { return &sheets; }
    const TableContainer* operator->() const { return &container; }

private:
    Quon::BinarySheet::AccessorManager sheets;
    TableContainer container;
};
