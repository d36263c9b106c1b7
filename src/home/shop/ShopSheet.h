#pragma once

#include <memory>
#include <vector>

#include "masterdata/Accessor.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/MasterManager.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableDefines.h"

/// A sheet that only the shops read; none when the master data lack it.
template <class Row>
std::shared_ptr<Quon::BinarySheet::Accessor<Row>> ShopSheet(std::uint32_t id) {
    auto* sheets = Quon::MasterManager::Instance()->Current();
    return sheets ? sheets->template GetAccessor<Row>(id) : nullptr;
}

template <class Row>
std::vector<Row> ShopRows(std::uint32_t id) {
    const auto sheet = ShopSheet<Row>(id);
    std::vector<Row> rows(sheet ? static_cast<std::size_t>(sheet->NumOfRows()) : 0);
    for (std::size_t i = 0; i < rows.size(); ++i) sheet->GetRow(static_cast<int>(i), rows[i]);
    return rows;
}
