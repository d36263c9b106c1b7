/*
 * Tests the reading of binary sheets. MakeSheet turns rows written as JSON into bytes, an Accessor
 * is made from them, and its finds fill a struct whose text and list cells must then be looked up
 * in the same sheet. Row is a bare layout that serves keys of many types, while Sample is declared
 * by the row macros. Later tests cut and damage the bytes, then let groups and managers choose
 * between sheets by id, order and kind of row.
 */
#include "masterdata/Accessor.h"

#include <gtest/gtest.h>

#include "framework/CRC32.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MessageRows.h"
#include "tests/support/Allocations.h"

namespace Quon::BinarySheet {
namespace {

constexpr std::uint8_t zeros[4]{};

/// Eight bytes of key and a number behind it.
struct Row {
    std::uint64_t key;
    std::uint32_t number;
};
RowTable KeyedBy(DataType type) {
    // The returned table refers to this one static array, which each call fills anew, so a table
    // holds only until the next call. Sheet uses it up at once.
    static RowColumn columns[2];
    columns[0] = {"Key", 0, type, {}};
    columns[1] = {"Number", 8, DataType::UInt32, {}};
    // Number ends at byte 12, and the tables here make a row four bytes longer than its columns:
    // 16 here, and 21 for Sample, whose Last ends at 17.
    return {"Row", 16, columns};
}
Accessor<Row> Sheet(DataType type, const char* rows) {
    return Accessor<Row>(localworld::MakeSheet(KeyedBy(type), "Rows", rows));
}

// One list of columns serves twice: ROW makes the members from it and ROW_TABLE the description,
// with the offsets in the list's order. A text or list takes four bytes in the row, since its
// contents lie elsewhere in the sheet.
#define SAMPLE_COLUMNS(KEY, COLUMN, TEXT, ARRAY)                                                                 \
    KEY(uint32_t, Id) TEXT(Name) ARRAY(int16_t, Small) ARRAY(std::string, Words) COLUMN(uint8_t, Last)
struct Sample { ROW(Sample, SAMPLE_COLUMNS) };
ROW_TABLE(Sample, SAMPLE_COLUMNS, 21, 0, 4, 8, 12, 16)

TEST(Accessor, FindsByEveryKindOfKey) {
    Row row;
    // Folds the result and the row into one value, -1 for a miss. The find runs first, as the
    // argument, so row is already filled when its number is read.
    const auto number = [&row](bool found) { return found ? static_cast<int>(row.number) : -1; };
    // The rows are out of order, and Number tells each one's place by signed value. Taken as
    // unsigned bytes, -128 and -1 would come behind 127.
    const char* bytes =
        R"([{"Key": 127, "Number": 4}, {"Key": -128, "Number": 1}, {"Key": 0, "Number": 3}, {"Key": -1, "Number": 2}])";
    EXPECT_EQ(number(Sheet(DataType::Int8, bytes).FindInt8(-128, row)), 1);
    EXPECT_EQ(number(Sheet(DataType::Int8, bytes).FindInt8(127, row)), 4);
    EXPECT_EQ(number(Sheet(DataType::Int16, bytes).FindInt16(-1, row)), 2);
    EXPECT_EQ(number(Sheet(DataType::Int24, bytes).FindInt24(-1, row)), 2);
    EXPECT_EQ(number(Sheet(DataType::Int32, bytes).FindInt32(-128, row)), 1);
    EXPECT_EQ(number(Sheet(DataType::Int64, bytes).FindInt64(-1, row)), 2);
    // A 64-bit key may be hexadecimal text or a pair. By unsigned value the order is 0, [7, 2],
    // all bits set, hence index 1 for the pair.
    const char* wide =
        R"([{"Key": "0xFFFFFFFFFFFFFFFF", "Number": 3}, {"Key": 0, "Number": 1}, {"Key": [7, 2], "Number": 2}])";
    const auto wideSheet = Sheet(DataType::UInt64, wide);
    EXPECT_EQ(number(wideSheet.FindUInt64(~0ull, row)), 3);
    EXPECT_EQ(number(wideSheet.FindCompositeKey(7, 2, row)), 2);
    EXPECT_EQ(wideSheet.FindCompositeKeyRetIndex(7, 2, row), 1);
    EXPECT_EQ(wideSheet.FindCompositeKeyRetIndex(7, 3, row), -1);
    // The miss has wiped the row, which held number 2 from the find before it.
    EXPECT_EQ(row.number, 0u);
    const char* three = R"([{"Key": 255, "Number": 2}, {"Key": 3, "Number": 1}])";
    EXPECT_EQ(number(Sheet(DataType::UInt8, three).FindUInt8(255, row)), 2);
    EXPECT_EQ(number(Sheet(DataType::UInt16, three).FindUInt16(255, row)), 2);
    EXPECT_EQ(number(Sheet(DataType::UInt24, three).FindUInt24(3, row)), 1);
    EXPECT_EQ(number(Sheet(DataType::UInt32, three).FindUInt32(4, row)), -1);

    // In UTF-8, é starts with 0xC3, which is negative as a signed char, so writer and reader must
    // agree on how bytes compare. A mere beginning such as Bg is no match.
    const auto words = Sheet(
        DataType::String, R"([{"Key": "Bgm", "Number": 2}, {"Key": "", "Number": 1}, {"Key": "é", "Number": 3}])");
    EXPECT_EQ(number(words.FindString("Bgm", row)), 2);
    EXPECT_EQ(number(words.FindString("", row)), 1);
    EXPECT_EQ(number(words.FindString("é", row)), 3);
    EXPECT_EQ(number(words.FindString("Bg", row)), -1);

    using enum DataType;
    for (const DataType type : {Int8, Int16, Int24, Int32, Int64, UInt8, UInt16, UInt24, UInt32, UInt64}) {
        const auto sheet = Sheet(type, R"([{"Key": 100, "Number": 2}, {"Key": 3, "Number": 1}])");
        EXPECT_EQ(sheet.FindIndex(100), 1) << static_cast<int>(type);
        // 259 is 3 + 256 and would pass for key 3 if it were cut to 8 bits; the last two do the
        // same for 24 and 32 bits.
        for (const std::uint64_t other : {7ull, 259ull, 3ull + (1ull << 24), 3ull + (1ull << 32)})
            EXPECT_EQ(sheet.FindIndex(other), -1) << static_cast<int>(type) << ": it doesn't lose its upper bytes";
    }
}

TEST(Accessor, FindsEachKeyOfSheetsOfEveryLength) {
    std::string rows;
    Row row;
    for (std::uint32_t count = 0; count < 20; ++count) {
        const auto sheet = Sheet(DataType::UInt32, ("[" + rows + "]").c_str());
        ASSERT_TRUE(sheet.DeepValidation(zeros));
        ASSERT_EQ(sheet.NumOfRows(), static_cast<int>(count));
        // The keys are the odd numbers below 2 * count. With three rows, 1, 3 and 5 are there and
        // 0 to 8 are asked for, so misses fall before, between and behind the rows.
        for (std::uint32_t key = 0; key <= 2 * count + 2; ++key) {
            EXPECT_EQ(sheet.FindUInt32(key, row), key % 2 == 1 && key < 2 * count) << key << " of " << count;
            EXPECT_EQ(row.number, key % 2 == 1 && key < 2 * count ? key : 0);
        }
        rows += (count ? ", " : "") + std::string(R"({"Key": )") + std::to_string(2 * count + 1) + R"(, "Number": )" +
                std::to_string(2 * count + 1) + "}";
    }
}

TEST(Accessor, TakesNoMemoryToFind) {
    if (!CanCountAllocations()) GTEST_SKIP();
    // The sheets are made outside the counted call, since making them takes memory. The long text
    // would need the heap if a find copied it into a std::string.
    const auto numbers = Sheet(DataType::UInt32, R"([{"Key": 1}, {"Key": 2}])");
    const auto words = Sheet(DataType::String, R"([{"Key": "a text too long to stand in a string itself"}])");
    EXPECT_EQ(CountAllocations([&] {
                  Row row;
                  numbers.FindUInt32(2, row);
                  words.FindString("a text too long to stand in a string itself", row);
                  words.GetText(static_cast<std::uint32_t>(row.key));
              }),
              0u);
}

TEST(Accessor, ReadsTextsAndLists) {
    const Accessor<Sample> sheet(localworld::MakeSheet(Sample::Table(), "Samples", R"([
        {"Id": 1, "Name": "Sword", "Small": [-1, 300], "Words": ["a", null, ""], "Last": 9},
        {"Id": 2, "Name": ""}, {"Id": 3}])"));
    EXPECT_EQ(sheet.SheetName(), "Samples");
    EXPECT_EQ(sheet.NumOfColumns(), 5);
    Sample row;
    ASSERT_TRUE(sheet.FindUInt32(1, row));
    EXPECT_EQ(row.NameValue(sheet), "Sword");
    EXPECT_EQ(row.SmallValue(sheet), (std::vector<std::int16_t>{-1, 300}));
    EXPECT_EQ(row.Last, 9);
    std::vector<std::string> words{"x", "y", "z", "w"};
    // The list has three words and four places are offered, so the last place keeps its "w".
    // Further down, one place is offered for two numbers, and just one is written.
    EXPECT_EQ(row.WordsValue(sheet, words), 3);
    EXPECT_EQ(words, (std::vector<std::string>{"a", "y", "", "w"}));  // a missing word leaves the old one
    std::int16_t one = 0;
    EXPECT_EQ(row.SmallValue(sheet, {&one, 1}), 1);
    EXPECT_EQ(row.NameValue(nullptr), "");

    ASSERT_TRUE(sheet.FindUInt32(2, row));
    EXPECT_NE(sheet.GetText(row.Name).data(), nullptr);  // empty, yet there
    EXPECT_EQ(row.WordsValue(sheet).size(), 0u);
    ASSERT_TRUE(sheet.FindUInt32(3, row));
    // A null data() tells a text that isn't there from an empty one.
    EXPECT_EQ(sheet.GetText(row.Name).data(), nullptr);

    EXPECT_EQ(sheet.GetAllIDs<std::uint32_t>(DataType::UInt32).Copy(), (std::vector<std::uint32_t>{1, 2, 3}));
    EXPECT_TRUE(sheet.GetAllIDs<std::uint32_t>(DataType::UInt8).IsAbsent());
}

TEST(Accessor, Reads24BitNumbers) {
    // Near starts at byte 4, so on a little-endian machine its cell lands in the upper half of
    // Row::key, from where the shift below takes it.
    static RowColumn columns[] = {{"Key", 0, DataType::UInt8, {}}, {"Near", 4, DataType::Array, DataType::Int24}};
    const Accessor<Row> sheet(localworld::MakeSheet({"Row", 12, columns}, "Row", R"([{"Key": 1, "Near": [-1, 5]}])"));
    Row row;
    ASSERT_TRUE(sheet.FindUInt8(1, row));
    const auto cell = static_cast<std::uint32_t>(row.key >> 32);
    std::int32_t near[2]{};
    std::uint32_t far[2]{};
    EXPECT_EQ(sheet.GetInt24Array(cell, near), 2);
    EXPECT_EQ(sheet.GetUInt24Array(cell, far), 2);
    EXPECT_EQ(near[0], -1);
    EXPECT_EQ(near[1], 5);
    EXPECT_EQ(far[0], 0xFFFFFFu);
}

TEST(Accessor, ValidationSeesEveryChangedByteOfARow) {
    auto bytes = localworld::MakeSheet(Sample::Table(), "Samples", R"([{"Id": 1, "Last": 1}, {"Id": 2}])");
    const std::size_t rows = sizeof(Header) + reinterpret_cast<const Body*>(bytes.data() + sizeof(Header))->sheetOffset;
    EXPECT_TRUE(Accessor<Sample>(bytes).DeepValidation(zeros));
    EXPECT_FALSE(Accessor<Sample>(bytes).DeepValidation({}));
    for (std::size_t i = rows; i < rows + 2 * Sample::Table().bytes; ++i) {
        // One bit is flipped and put back after the check, so each pass has a single damaged byte,
        // over both rows of 21 bytes.
        bytes[i] ^= 0x10;
        EXPECT_FALSE(Accessor<Sample>(bytes).DeepValidation(zeros)) << i;
        bytes[i] ^= 0x10;
    }
}

/// Asks for all that a sheet can be asked; what it answers is its own affair.
void AskEverything(const Accessor<Sample>& sheet) {
    Sample row;
    sheet.DeepValidation(zeros);
    sheet.SheetName();
    sheet.GetAllIDs<std::uint64_t>(DataType::UInt32);
    sheet.FindUInt8(1, row), sheet.FindUInt64(1, row), sheet.FindInt24(1, row), sheet.FindString("Sword", row);
    // Asks one index before the first row and one past the last, -1 to 2 for two rows. The cap of
    // 4 keeps a damaged row count from making the loop run for ages.
    for (int i = -1; i < std::min(sheet.NumOfRows(), 4) + 1; ++i) {
        sheet.GetRow(i, row);
        row.NameValue(sheet), row.SmallValue(sheet), row.WordsValue(sheet);
    }
}

TEST(Accessor, NeverReadsOutsideADamagedFile) {
    const auto good = localworld::MakeSheet(Sample::Table(), "Samples", R"([
        {"Id": 1, "Name": "Sword", "Small": [-1, 300], "Words": ["a", null, ""]}, {"Id": 2, "Name": "Axe"}])");
    // Each piece is a vector of just that length, so its contents end where the file does and a
    // memory checker can notice a read beyond them.
    for (std::size_t length = 0; length < good.size(); ++length)
        AskEverything(Accessor<Sample>({good.begin(), good.begin() + length}));
    for (std::size_t i = 0; i < good.size(); ++i)
        for (const int value : {0, 1, 0x7F, 0x80, 0xFF}) {
            auto bad = good;
            bad[i] = static_cast<std::uint8_t>(value);
            AskEverything(Accessor<Sample>(bad));
        }
    EXPECT_FALSE(Accessor<Sample>(std::vector<std::uint8_t>{}).IsValid());
}

TEST(Accessor, HoldsNothingOnceDisposed) {
    Accessor<Sample> sheet(localworld::MakeSheet(Sample::Table(), "Samples", R"([{"Id": 1, "Name": "Sword"}])"));
    Sample row;
    ASSERT_TRUE(sheet.GetRow(0, row));
    sheet.Dispose();
    EXPECT_FALSE(sheet.IsValid());
    // The row keeps its cell, but the text lay in the sheet and is gone with it.
    EXPECT_EQ(row.NameValue(sheet), "");
    EXPECT_FALSE(sheet.FindUInt32(1, row));
    EXPECT_EQ(row.Id, 0u);
}

TEST(Accessor, ReadsASheetWithALongerFileHeaderAndShorterRows) {
    auto bytes = localworld::MakeSheet(Sample::Table(), "Samples", R"([{"Id": 1, "Name": "Sword"}])");
    // Eight more bytes now stand between the known header and the body, so the reader must go by
    // the size stored in the header, not by sizeof. Only one byte of size is written, so the sum
    // must stay under 256.
    bytes.insert(bytes.begin() + sizeof(Header), 8, 0);
    bytes[offsetof(Header, size)] = sizeof(Header) + 8;
    const Accessor<Sample> sheet(bytes);
    Sample row;
    ASSERT_TRUE(sheet.FindUInt32(1, row));
    EXPECT_EQ(row.NameValue(sheet), "Sword");

    // These rows end after Id. The struct still holds the name cell of "Sword" from above, so
    // columns that the sheet lacks must be zeroed, not left.
    const auto id = localworld::MakeSheet({"Old", 8, Sample::Table().columns.first(1)}, "Old", R"([{"Id": 5}])");
    ASSERT_TRUE(Accessor<Sample>(id).FindUInt32(5, row));
    EXPECT_EQ(row.Name, 0u);
}

using Ostravins::Master::ItemList;
using Ostravins::Master::Message;

std::vector<std::uint8_t> Messages(const char* rows) { return localworld::MakeSheet(Message::Table(), "Texts", rows); }
SheetFile File(std::vector<std::uint8_t> bytes) {
    return std::make_shared<const std::vector<std::uint8_t>>(std::move(bytes));
}

TEST(GroupAccessor, TriesItsSheetsInOrder) {
    GroupAccessor<Message> group(7, 2);
    Message row;
    EXPECT_EQ(group.FindUInt32(1, row), nullptr);
    group.LoadBinarySheet(7, File(Messages(R"({"a": "first", "b": "first"})")), rowType<Message>);
    group.LoadBinarySheet(8, File(Messages(R"({"c": "another group's"})")), rowType<Message>);
    group.LoadBinarySheet(7, File({1, 2, 3}), rowType<Message>);
    group.LoadBinarySheet(7, File(Messages(R"({"b": "second", "d": "second"})")));
    // Two sheets of two rows each: the one for group 8 and the three bytes that are no sheet add
    // nothing, and b counts twice though only its first row is found.
    EXPECT_EQ(group.GetNumRows(), 4);
    // The find returns the accessor that had the row, and the text must be read through it, since
    // the cell belongs to that sheet.
    EXPECT_EQ(row.jaValue(group.FindUInt32(Tavro::NameId("b"), row)), "first");
    EXPECT_EQ(row.jaValue(group.FindUInt32(Tavro::NameId("d"), row)), "second");
    EXPECT_EQ(group.FindUInt32(Tavro::NameId("c"), row), nullptr);
    EXPECT_EQ(row.ID, 0u);

    GroupAccessorManager groups;
    groups.LoadBinarySheet(7, File(Messages(R"({"a": "text"})")), rowType<Message>, 1);
    groups.LoadBinarySheet(7, File(Messages(R"({"b": "text"})")), rowType<Message>, 1);
    ASSERT_NE(groups.GetGroupAccessor<Message>(7), nullptr);
    EXPECT_EQ(groups.GetGroupAccessor<Message>(7)->GetNumRows(), 2);
    EXPECT_EQ(groups.GetGroupAccessor<ItemList>(7), nullptr);
}

TEST(AccessorManager, KeepsTheFirstSheetOfAnIdAndItsKindOfRows) {
    AccessorManager manager;
    const auto first = AccessorManager::CreateAccessorInstance(File(Messages(R"({"a": "text"})")), rowType<Message>);
    EXPECT_TRUE(manager.RegisterAccessor(1, first));
    EXPECT_FALSE(manager.RegisterAccessor(1, AccessorManager::CreateAccessorInstance(nullptr, rowType<ItemList>)));
    EXPECT_EQ(manager.GetAccessor(1), first);
    EXPECT_EQ(manager.GetAccessor<Message>(1), first);
    EXPECT_EQ(manager.GetAccessor<ItemList>(1), nullptr);
    EXPECT_EQ(manager.GetAccessor(2), nullptr);
    EXPECT_TRUE(manager.UnregisterAccessor(1));
    EXPECT_FALSE(manager.UnregisterAccessor(1));
    // Unregistering ends only the manager's hold; whoever has the accessor can still read its
    // rows.
    EXPECT_EQ(first->NumOfRows(), 1);
}

}  // namespace
TEST(SheetWriterTest, AFaultIsToldWithTheKeyOfItsRow) {
    const std::pair<const char*, std::string> faults[] = {
        {R"([{"Id": 7}, {"Id": 9}, {"Id": 7}])", "Samples 7 stands twice in its sheet"},
        {R"([{"Id": 9}, {"Id": 7, "Nmae": "Sword"}])", "Samples 7 has no column Nmae"}};
    // The try is the whole body of the loop, so after one fault is caught the next is still tried.
    // ADD_FAILURE is reached only if nothing was thrown.
    for (const auto& [rows, told] : faults) try {
            localworld::MakeSheet(Sample::Table(), "Samples", rows);
            ADD_FAILURE() << "nothing was told of " << rows;
        } catch (const localworld::SheetError& error) {
            EXPECT_EQ(error.what(), told);
        }
}

}  // namespace Quon::BinarySheet
