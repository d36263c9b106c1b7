/*
 * Checks the field tables that the record macros build, and how List and MaybeText treat absence
 * and sharing. A field list is a macro that takes another macro, so RECORD can declare the members
 * inside the struct and RECORD_TABLE can go through the same list once the struct is complete.
 */
#include "engine/Record.h"

#include <gtest/gtest.h>

using engine::Absent;
using engine::List;
using engine::MaybeText;

namespace {

struct Part;
struct Holder {
    List<Part> parts{};  // held while Part is still incomplete
};

#define PART_FIELDS(F) F(int64_t, eAid, Key2) F(uint8_t, level) F(MaybeText, name, Key)
struct Part {
    RECORD(Part, PART_FIELDS)
};
RECORD_TABLE(Part, PART_FIELDS, "eAid:{}\n")

#define BOX_FIELDS(F) F(List<Part>, parts) F(List<uint32_t>, ids) F(Part, first)
struct Box {
    RECORD(Box, BOX_FIELDS)
};
RECORD_TABLE(Box, BOX_FIELDS, nullptr)

TEST(Record, TableDescribesEachField) {
    const auto& table = Box::Table();
    ASSERT_EQ(table.fields.size(), 3u);
    EXPECT_TRUE(table.fields[0].type.isList);
    EXPECT_EQ(table.fields[0].type.record().name, std::string("Part"));
    EXPECT_EQ(table.fields[1].type.kind, engine::FieldKind::UInt32);
    EXPECT_EQ(Part::Table().Find("name")->key, 1);
    EXPECT_EQ(Part::Table().Find("nothing"), nullptr);
    Box box;
    box.first.eAid = 7;
    // Two lookups in a row: the untyped In finds box.first inside box, the typed one finds eAid
    // inside that part.
    EXPECT_EQ(*Part::Table().fields[0].In<int64_t>(table.fields[2].In<>(&box)), 7);
}

TEST(List, AbsentIsNotEmptyAndBlocksAreShared) {
    List<std::string> absent = Absent, empty = List<std::string>::Empty();
    EXPECT_TRUE(absent.IsAbsent());
    EXPECT_FALSE(empty.IsAbsent());
    for (const auto& text : absent) FAIL() << text;
    List<std::string> list{"a", "b"}, other = list;
    // Copying a list shares its block, so this write shows through list as well.
    other[1] = "c";
    EXPECT_EQ(list[1], "c");
    EXPECT_TRUE(list.IsSame(other));
    EXPECT_TRUE(Holder{}.parts.IsAbsent());
    static_assert(!std::is_convertible_v<List<int>, bool>);
    EXPECT_EQ(MaybeText(Absent).Get(), "");
    EXPECT_FALSE(MaybeText(Absent) == MaybeText(""));
}

}  // namespace
