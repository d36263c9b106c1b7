// Sheets of the master data.
// needs src/masterdata/IAccessHelper.cpp src/framework/CRC32.cpp src/engine/{List,Strings}.cpp

#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"

// The result of the validation is ignored on purpose: searches and rows are tried on damaged
// sheets too, and must not crash there.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using Ostravins::Master::ItemSetData;
    const Quon::BinarySheet::Accessor<ItemSetData> sheet(std::vector<std::uint8_t>(data, data + size));
    const std::uint8_t zeros[4]{};
    sheet.DeepValidation(zeros);
    sheet.SheetName();
    ItemSetData row;
    sheet.FindUInt32(1, row), sheet.FindUInt64(1, row), sheet.FindInt24(1, row), sheet.FindString("1", row);
    // At most eight rows, and none after the first that GetRow refuses, so the values are asked
    // only of rows that were read.
    for (int i = 0; i < 8 && sheet.GetRow(i, row); ++i)
        row.IconValue(sheet), row.ItemIdValue(sheet), row.CompositeLVValue(sheet);
    return 0;
}
