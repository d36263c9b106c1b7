#include "localworld/data/SheetWriter.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/Assets.h"
#include "engine/ByteReader.h"
#include "engine/Clock.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "localworld/data/SheetRows.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterSet.h"
#include "masterdata/MessageRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableDefines.h"

namespace localworld {

namespace {

using Json = nlohmann::ordered_json;
using namespace Quon::BinarySheet;

bool IsSigned(DataType type) { return type >= DataType::Int8 && type <= DataType::Int64; }

/// "2037-12-31" or "2037-12-31 15:00", as seconds since 1970.
bool ParseDate(std::string_view text, std::int64_t& seconds) {
    engine::Date date;
    const auto part = [&](std::size_t at, std::size_t length, int& value) {
        return engine::ParseNumber(text.substr(at, length), value);
    };
    if (text.size() != 10 && text.size() != 16) return false;
    if (text[4] != '-' || text[7] != '-') return false;
    if (!part(0, 4, date.year) || !part(5, 2, date.month) || !part(8, 2, date.day)) return false;
    if (text.size() == 16 && (text[13] != ':' || !part(11, 2, date.hour) || !part(14, 2, date.minute))) return false;
    seconds = (engine::ToTicks(date) - engine::TicksAtUnixEpoch) / engine::TicksPerSecond;
    return true;
}

class Writer {
public:
    Writer(const RowTable& table, std::string_view name) : table(table) {
        rowsAt = sizeof(Body) + table.columns.size() * sizeof(ColumnInfo);
        sheetName = std::string(name);
    }

    std::vector<std::uint8_t> Write(const Json& source) {
        const bool byKey = source.is_object();
        poolAt = rowsAt + source.size() * table.bytes;
        std::vector<std::vector<std::uint8_t>> rows;
        std::set<std::uint64_t> keys;
        for (const auto& [key, value] : source.items()) {
            at = sheetName + " " + (byKey || value.empty() ? key : value.begin()->dump());
            rows.push_back(
                byKey ? MakeRow(Json{{table.columns[0].name, key}, {table.columns[1].name, value}}) : MakeRow(value));
            if (!keys.insert(Key(rows.back())).second) Fail("stands twice in its sheet");
        }
        Sort(rows);

        Body body{static_cast<std::uint32_t>(rowsAt),
                  table.bytes,
                  static_cast<std::int32_t>(rows.size()),
                  static_cast<std::int32_t>(table.columns.size()),
                  sizeof(Body),
                  Text(sheetName),
                  0,
                  0};
        engine::ByteWriter file;
        const auto put = [&file](const auto& record) {
            file.WriteBytes({reinterpret_cast<const std::uint8_t*>(&record), sizeof(record)});
        };
        put(Header{Header::Magic, 1, sizeof(Header), 0});
        put(body);
        for (const RowColumn& column : table.columns)
            put(ColumnInfo{column.type, 0, static_cast<std::uint16_t>(column.offset), Text(column.name)});
        for (const auto& row : rows) file.WriteBytes(row);
        file.WriteBytes(pool);
        return std::move(file.bytes);
    }

private:
    [[noreturn]] void Fail(const std::string& what) const { throw SheetError(at + " " + what); }

    std::vector<std::uint8_t> MakeRow(const Json& source) {
        std::vector<std::uint8_t> row(table.bytes);
        for (const auto& [name, value] : source.items()) {
            const auto column = std::find_if(table.columns.begin(), table.columns.end(),
                                             [&name = name](const RowColumn& column) { return name == column.name; });
            if (column == table.columns.end()) Fail("has no column " + name);
            const std::uint64_t cell = Cell(*column, value);
            std::memcpy(row.data() + column->offset, &cell, CellBytes(column->type));
        }
        // The checksum of every sheet begins with four zero bytes.
        const std::uint8_t prefix[4]{};
        const std::uint32_t crc =
            Tavro::CRC32().InputData(prefix).InputData(std::span(row).first(row.size() - 4)).End().Value();
        std::memcpy(row.data() + row.size() - 4, &crc, 4);
        return row;
    }

    std::uint64_t Cell(const RowColumn& column, const Json& value) {
        switch (column.type) {
            case DataType::String:
                if (!value.is_string()) Fail(std::string(column.name) + " is no text");
                return Text(value.get<std::string>());
            case DataType::Array: return Array(column, value);
            default: return Number(column.name, column.type, value);
        }
    }

    std::uint64_t Number(const char* name, DataType type, const Json& value) const {
        if (value.is_array() && value.size() == 2)
            return IAccessHelper::CompositeKey(static_cast<std::uint32_t>(Number(name, DataType::UInt32, value[0])),
                                               static_cast<std::uint32_t>(Number(name, DataType::UInt16, value[1])));
        if (value.is_boolean()) return value.get<bool>();
        if (!value.is_string() && !value.is_number_integer()) Fail(std::string(name) + " is no number");
        std::int64_t number = 0;
        if (!value.is_string()) number = value.get<std::int64_t>();
        else if (!ReadNumber(value.get<std::string>(), number)) Fail(value.get<std::string>() + " is no number");
        const std::uint32_t bits = CellBytes(type) * 8;
        if (bits < 64) {
            const std::int64_t limit = std::int64_t{1} << (IsSigned(type) ? bits - 1 : bits);
            if (number >= limit || number < (IsSigned(type) ? -limit : 0)) Fail(std::string(name) + " is out of range");
        }
        return static_cast<std::uint64_t>(number);
    }

    std::uint32_t Array(const RowColumn& column, const Json& values) {
        if (!values.is_array() || values.size() > 255)
            Fail(std::string(column.name) + " is no list of at most 255 elements");
        const RowColumn element{column.name, 0, column.element, {}};
        std::vector<std::uint8_t> bytes;
        for (const Json& value : values) {
            const std::uint64_t cell = value.is_null() ? 0 : Cell(element, value);
            const auto* first = reinterpret_cast<const std::uint8_t*>(&cell);
            bytes.insert(bytes.end(), first, first + CellBytes(column.element));
        }
        return static_cast<std::uint32_t>(values.size()) << 24 | Pool(bytes);
    }

    std::uint32_t Text(std::string_view text) {
        const auto found = texts.find(text);
        if (found != texts.end()) return found->second;
        std::vector<std::uint8_t> bytes(text.begin(), text.end());
        bytes.push_back(0);
        return texts.emplace(std::string(text), Pool(bytes)).first->second;
    }

    std::uint32_t Pool(const std::vector<std::uint8_t>& bytes) {
        const std::size_t place = poolAt + pool.size();
        pool.insert(pool.end(), bytes.begin(), bytes.end());
        if (poolAt + pool.size() > 0xFFFFFF) Fail("has more texts and lists than a sheet holds");
        return static_cast<std::uint32_t>(place);
    }

    std::uint64_t Key(const std::vector<std::uint8_t>& row) const {
        std::uint64_t value = 0;
        std::memcpy(&value, row.data() + table.columns[0].offset, CellBytes(table.columns[0].type));
        return value;
    }

    void Sort(std::vector<std::vector<std::uint8_t>>& rows) {
        const DataType type = table.columns[0].type;
        const auto key = [&](const std::vector<std::uint8_t>& row) {
            const std::uint64_t value = Key(row);
            const std::uint32_t bits = CellBytes(type) * 8;
            // Signed keys order like unsigned ones once their sign bit is turned.
            return IsSigned(type) ? value ^ std::uint64_t{1} << (bits - 1) : value;
        };
        const auto text = [&](const std::vector<std::uint8_t>& row) {
            return std::string_view(reinterpret_cast<const char*>(pool.data() + (key(row) - poolAt)));
        };
        const auto less = [&](const auto& a, const auto& b) {
            return type == DataType::String ? text(a) < text(b) : key(a) < key(b);
        };
        std::sort(rows.begin(), rows.end(), less);
    }

    const RowTable& table;
    std::string sheetName, at;
    std::size_t rowsAt, poolAt = 0;
    std::vector<std::uint8_t> pool;
    std::map<std::string, std::uint32_t, std::less<>> texts;
};

/// `read` gives the rows.
template <class Read>
std::vector<std::uint8_t> Make(const RowTable& table, std::string_view name, Read&& read) {
    try {
        return Writer(table, name).Write(read());
    } catch (const Json::exception& error) {
        throw SheetError(std::string(name) + ": " + error.what());
    }
}

std::vector<std::uint8_t> MakeFromFile(const RowTable& table, const std::string& name, const std::string& folder) {
    return Make(table, name, [&] { return SheetRows(name, folder); });
}

}  // namespace

bool ReadNumber(const std::string& text, std::int64_t& number) {
    if (engine::ParseNumber(text, number) || ParseDate(text, number)) return true;
    number = 0;
    if (!text.starts_with("0x")) {
        number = Tavro::NameId(text);
        return true;
    }
    std::vector<std::uint8_t> bytes;
    if (text.size() > 18 || !engine::FromHex(std::string(18 - text.size(), '0') + text.substr(2), bytes)) return false;
    for (const std::uint8_t byte : bytes) number = number << 8 | byte;
    return true;
}

std::vector<std::uint8_t> MakeSheet(const RowTable& table, std::string_view name, std::string_view rows) {
    return Make(table, name, [&] { return Json::parse(rows, nullptr, true, true); });
}

std::string& SheetFolder() {
    static std::string folder = engine::ProgramFolder() + "/localworld/data/sheets";
    return folder;
}

std::vector<NamedSheet> MakeMasterSheets(const std::string& folder) {
    std::vector<NamedSheet> sheets;
    const auto add = [&](const std::string& name, const RowTable& table) {
        sheets.push_back({Quon::MasterSet::MakeAssetName(name), MakeFromFile(table, name, folder)});
    };
    for (const auto& info : Ostravins::TableDefines::allMasterInfos) add(info.Name, info.Type->table());
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (const std::string name = file.path().stem(); name.starts_with("AdvScenario"))
            add(name, Ostravins::Master::AdvScenarioMaster::Table());
    return sheets;
}

void InstallBuiltinSheets(const std::string& folder) {
    using namespace Ostravins::Master;
    const auto write = [&](const std::string& name, const RowTable& table) {
        const std::string file = folder + "/Master/" + name + ".bin";
        const auto sheet = MakeFromFile(table, name, SheetFolder());
        // Players who are there already may read it at this moment.
        if (engine::ReadFile(file) != sheet && !engine::WriteFileWhole(file, sheet))
            throw SheetError(name + " cannot be written to " + folder);
    };
    write("BuildinSoundRequest", SoundRequest::Table());
    write("BuildinMessage", Message::Table());
    write("BuiltinWebApiErrorMessage", BuiltinWebApiErrorMessage::Table());
    write("BuiltinDefinesMaster", BuiltinDefinesMaster::Table());
    engine::Resources::AddFolder(folder);
}

}  // namespace localworld
