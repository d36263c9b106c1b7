#include "webapi/Message.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "tests/support/Allocations.h"
#include "webapi/PlayerRecords.h"
#include "webapi/Serializer.h"
#include "webapi/SocialRecords.h"
#include "webapi/VersionRecords.h"

using namespace Quon::Serialization;
using namespace Ostravins::WebApi::Container;
using engine::Absent;

namespace {

Bytes Json(std::string_view text) { return *FromJson(text); }

/// A field of each kind, and lists of most.
#define EVERYTHING_FIELDS(F)                                                                                    \
    F(bool, isOn) F(int8_t, i8) F(uint8_t, u8) F(int16_t, i16) F(uint16_t, u16) F(int32_t, i32) F(uint32_t, u32) \
    F(int64_t, i64) F(uint64_t, u64) F(float, part) F(double, whole) F(std::string, text) F(MaybeText, name)    \
    F(List<float>, parts) F(List<std::string>, texts) F(List<int16_t>, numbers)
struct Everything {
    RECORD(Everything, EVERYTHING_FIELDS)
};
RECORD_TABLE(
    Everything, EVERYTHING_FIELDS,
    "{isOn} {i8} {u8} {i16} {u16} {i32} {u32} {i64} {u64} {part} {whole} {text} {name} {parts} {texts} {numbers}")

template <class T>
bool Read(const Bytes& bytes, T& record) {
    const auto message = Message::Parse(bytes);
    return message && ReadMap(message->Root(), T::Table(), &record);
}

TEST(Message, RecordsComeBackAsTheyWentOut) {
    DeckInput input;
    input.jID = 3;
    input.dName = "";
    input.slot1 = -5;
    input.srunes1 = {7, -8};
    input.srunes2 = List<int64_t>::Empty();
    DeckInput back;
    back.srunes2 = {1};
    ASSERT_TRUE(Read(WriteMap(DeckInput::Table(), &input), back));
    EXPECT_EQ(back.slot1, -5);
    EXPECT_EQ(back.srunes1[1], -8);
    EXPECT_FALSE(back.srunes2.IsAbsent());
    EXPECT_TRUE(back.srunes2.empty());
    EXPECT_TRUE(back.srunes3.IsAbsent());
    EXPECT_FALSE(back.dName.IsAbsent());
}

TEST(Message, EveryKindOfFieldComesBack) {
    constexpr const char* values =
        "True -128 255 -32768 65535 -2147483648 4294967295 -9223372036854775808 "
        "18446744073709551615 0.5 -0.25 a b [1.5,-2] [c,d] [-1,2]";
    Everything all, back;
    all.isOn = true;
    all.i8 = -128, all.u8 = 255, all.i16 = -32768, all.u16 = 65535, all.i32 = INT32_MIN, all.u32 = UINT32_MAX;
    all.i64 = INT64_MIN, all.u64 = UINT64_MAX, all.part = 0.5f, all.whole = -0.25;
    all.text = "a", all.name = "b", all.parts = {1.5f, -2.0f}, all.texts = {"c", "d"}, all.numbers = {-1, 2};
    EXPECT_EQ(DebugString(all), values);
    ASSERT_TRUE(Read(WriteMap(Everything::Table(), &all), back));
    EXPECT_EQ(DebugString(back), values);
    // One more or less than there is room for, or of another kind.
    for (const char* wrong :
         {R"({"i8":-129})", R"({"u8":256})", R"({"i16":32768})", R"({"u16":-1})", R"({"i32":2147483648})",
          R"({"u64":-1})", R"({"isOn":1})", R"({"part":"1"})", R"({"text":null})", R"({"text":1})",
          R"({"texts":["a",null]})", R"({"texts":"a"})", R"({"numbers":[1,40000]})"})
        EXPECT_FALSE(Read(Json(wrong), back)) << wrong;
    ASSERT_TRUE(Read(Json(R"({"part":-3,"whole":7,"name":null,"numbers":null})"), back));
    EXPECT_EQ(back.part, -3);
    EXPECT_EQ(back.whole, 7);
    EXPECT_TRUE(back.name.IsAbsent());
    EXPECT_TRUE(back.numbers.IsAbsent());
}

TEST(Message, MapsAreReadStrictly) {
    const struct { const char* json; bool isGood; } cases[] = {
        {R"({"jID":1,"unknown":[{}]})", true}, {R"({})", true}, {R"({"jID":-1})", false}, {R"({"jID":"1"})", false},
        {R"({"jID":4294967296})", false}, {R"({"jID":null})", false}, {"[]", false}, {"null", false}};
    for (const auto& [json, isGood] : cases) {
        Job job;
        EXPECT_EQ(Read(Json(json), job), isGood) << json;
    }
}

TEST(Message, TablesAreReadLeniently) {
    const Bytes bytes = Json(R"({"cols":["iID","num","colour"],"rows":[[5,"7",0],["x",99999999999,null]]})");
    const auto message = Message::Parse(bytes);
    List<Item> items{};
    ASSERT_TRUE(ReadTable(message->Root(), Item::Table(), items));
    EXPECT_EQ(items[0].iID, 5u);
    EXPECT_EQ(items[0].num, 7u);
    EXPECT_EQ(items[1].iID, 0u);
    EXPECT_EQ(items[1].num, 0u);
    const Bytes cells = Json(R"({"cols":["isOn","text","name","i32","numbers"],
        "rows":[["TRUE",-5,true,"-7",[]],[1,7,null,true,["3",4]]]})");
    List<Everything> rows{};
    ASSERT_TRUE(ReadTable(Message::Parse(cells)->Root(), Everything::Table(), rows));
    const auto tell = [](const Everything& row) {
        return fmt::format("{} {} {} {} {}", row.isOn, row.text, row.name.Get(), row.i32, PrintArray(row.numbers));
    };
    EXPECT_EQ(tell(rows[0]), "true -5 true -7 (null)");
    EXPECT_EQ(tell(rows[1]), "false 7  0 [3,4]") << "the number 1 is neither true nor false";
    for (const char* bad :
         {R"({"cols":["iID","num"],"rows":[[1]]})", R"({"cols":["iID"],"rows":[1]})", R"({"cols":["iID"]})", "[]"}) {
        const Bytes broken = Json(bad);
        EXPECT_FALSE(ReadTable(Message::Parse(broken)->Root(), Item::Table(), items)) << bad;
    }
    EXPECT_EQ(items.size(), 2u);
}

TEST(Message, RefusesWhatPromisesMoreThanItHolds) {
    Bytes deep(200, 0x91);  // a list in a list in a list
    deep.push_back(0xC0);
    const Bytes cases[] = {
        {},
        {0xDD, 0xFF, 0xFF, 0xFF, 0xFF, 0x01},
        {0xDF, 0x7F, 0xFF, 0xFF, 0xFF},
        {0xC6, 0xFF, 0xFF, 0xFF, 0xFF, 0},
        deep,
        {0x01, 0x02},
        {0xC1}};
    for (const Bytes& bytes : cases) EXPECT_FALSE(Message::Parse(bytes));
    // Lists in lists, each of which alone could be true: no room is made for any of them.
    Bytes lists;
    for (int i = 0; i < 40; ++i) lists.insert(lists.end(), {0xDD, 0x00, 0x03, 0xFF, 0xFF});
    lists.resize(0x40000 + 200);
    const std::size_t taken = CountAllocations([&] { EXPECT_FALSE(Message::Parse(lists)); });
    if (CanCountAllocations()) {
        EXPECT_LT(taken, 5u);
    }
    const Bytes good = Json(R"({"a":[1,{"b":"text"}],"c":"d"})");
    for (std::size_t cut = 0; cut < good.size(); ++cut) EXPECT_FALSE(Message::Parse(std::span(good).first(cut)));
}

TEST(Message, StampsValuesWhereTheirKeyStands) {
    const Stamp stamps[] = {{"sk", "new", {}}, {"uvID", "", 9}};
    const auto stamped = Restamp(Json(R"({"viewerID":1,"sk":null,"uvID":0,"x":[2]})"), stamps);
    EXPECT_EQ(ToJson(*stamped), R"({"sk":"new","uvID":9,"viewerID":1,"x":[2]})");
    EXPECT_EQ(ToJson(*Restamp(Json(R"({"x":1})"), stamps)), R"({"x":1})");
    EXPECT_FALSE(Restamp(Json("[1]"), stamps));
}

TEST(Serializer, BothEncodingsTellAbsentFromEmpty) {
    Maintenance notice, back;
    notice.tEnd = 4000000000;
    notice.msgP = {"a", engine::MaybeText(Absent), "\xE3\x81\x82"};
    const MsgPackSerializer packed;
    const JsonSerializer json;
    for (const Serializer* serializer :
         {static_cast<const Serializer*>(&packed), static_cast<const Serializer*>(&json)}) {
        Bytes bytes;
        serializer->Serialize(bytes, notice);
        ASSERT_TRUE(serializer->Deserialize(bytes, back));
        EXPECT_EQ(back.tEnd, 4000000000);
        EXPECT_TRUE(back.msgID.IsAbsent());
        EXPECT_TRUE(back.msgP[1].IsAbsent());
        EXPECT_EQ(back.msgP[2], "\xE3\x81\x82");
        bytes.pop_back();
        EXPECT_FALSE(serializer->Deserialize(bytes, back));
        EXPECT_EQ(back.tEnd, 0u);
    }
    Header header;
    header.iv = {1, 0xFF};
    Bytes bytes;
    packed.Serialize(bytes, header);
    EXPECT_EQ(bytes, (Bytes{0x82, 0xA2, 'i', 'v', 0xC4, 2, 1, 0xFF, 0xA2, 's', 't', 0}));  // bytes are binary, not text
    EXPECT_EQ(static_cast<Header*>(packed.Deserialize(bytes, Header::Table()).get())->iv[1], 0xFF);
    EXPECT_EQ(json.Deserialize(bytes, Header::Table()), nullptr);
    json.Serialize(bytes, header);
    Header again;
    ASSERT_TRUE(json.Deserialize(bytes, again));
    EXPECT_EQ(again.iv.Copy(), header.iv.Copy());
}

TEST(Message, DebugTextsShowNoSecret) {
    RcodeResult result;
    result.installID = 4;
    result.pcode = "abc";
    result.pass = "hidden";
    EXPECT_EQ(DebugString(result), "installID:4/ viewerID:0/ pcode:abc/ \n");
    Story story;
    story.evID = 100;
    story.steps = 255;
    EXPECT_EQ(DebugString(story), "evID:100/ steps:0xff\n");
    Maintenance notice;
    notice.msgP = {"a", "b"};
    EXPECT_EQ(notice.DebugString(), "pStart:0/ tStart:0/ tEnd:0/ msgID:(null)/ msgP:[a,b] \n");
    EXPECT_EQ(PrintArray(List<std::int64_t>{1, -2}), "[1,-2]");
}

}  // namespace
