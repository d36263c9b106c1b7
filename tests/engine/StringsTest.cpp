#include "engine/Strings.h"

#include <gtest/gtest.h>

#include "engine/ByteReader.h"
#include "framework/CRC32.h"

using namespace engine;

namespace {

TEST(Strings, FormatsAsTheSheetsExpect) {
    const struct {
        std::string made, expected;
    } cases[] = {
        {FormatText("{0}/{1:D2} {0:x}", 255, 7), "255/07 ff"},
        {FormatText("{0:N0} {0:#,0} {1:F1} {1:0.0}", 1234567, 2.25), "1,234,567 1,234,567 2.3 2.3"},
        {FormatText("{2} {x} {0:??} {", 1), "{2} {x} {0:??} {"},
        {FormatText("{{0}} {0} {0:D2}", "a"), "{0} a a"},
        {FormatText("{0:D9} {1}", 123u, true), "000000123 True"},
        {FormatText("{0:X8} {0}", -1), "FFFFFFFF -1"},
        {FormatText("[{0, 4}] [{0,-4}] [{1,3:D2}] [{2,1}]", 12, 7, "日本"), "[  12] [12  ] [ 07] [日本]"},
        {FormatText("{0,x} {0,999999999} {0,-2147483648}", 1), "{0,x} {0,999999999} {0,-2147483648}"},
        {FormatText("{0:F} {0:N} {0:G} {1:f1} {1:n0}", 1234.5, -1000), "1234.50 1,234.50 1234.5 -1000.0 -1,000"},
        {FormatText("{0:#.##} {1:0.##} {2:000.0#} {3:#}", 0.5, 1.5, -7.25, 0), ".5 1.5 -007.25 "},
        {FormatText("{0:x} {1:x}", -2147483648LL, -2147483649LL), "80000000 ffffffff7fffffff"},
    };
    for (const auto& [made, expected] : cases) EXPECT_EQ(made, expected);
}

TEST(Strings, CountsAndCutsInUtf16Units) {
    const std::string text = "aé日😀z";
    EXPECT_EQ(Utf16Length(text), 6u);
    EXPECT_EQ(Utf16Part(text, 1, 2), "é日");
    EXPECT_EQ(Utf16Part(text, 0, 4), "aé日😀");
    EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
    EXPECT_EQ(Utf16Length("\xE3\x81"), 2u);
    EXPECT_EQ(Utf16Part("\xE3(\x81", 1, 1), "(") << "what is none hides no letter";
    EXPECT_EQ(EscapeUrl("a-1 &%日"), "a-1%20%26%25%E6%97%A5");
    EXPECT_EQ(UnescapeUrl("a-1%20%26%25%E6%97%A5+100%"), "a-1 &%日 100%");
}

TEST(Strings, Base64AndHexRefuseWhatIsNone) {
    std::vector<uint8_t> bytes{1, 2, 3, 4};
    EXPECT_EQ(ToBase64(bytes), "AQIDBA==");
    EXPECT_TRUE(FromBase64("AQIDBA==", bytes));
    EXPECT_EQ(ToHex(bytes), "01020304");
    for (const char* bad : {"A", "AQ=D", "AQ==AQ==", "$$$$", "====", "AAAA----"})
        EXPECT_FALSE(FromBase64(bad, bytes)) << bad;
    EXPECT_FALSE(FromHex("0g", bytes));
    EXPECT_EQ(bytes.size(), 4u);
}

TEST(ByteReader, NeverReadsBeyondTheEnd) {
    ByteWriter writer;
    writer.Write(int16_t{-2});
    writer.WriteText(std::string(200, 'x'));
    ByteReader good(writer.bytes);
    EXPECT_EQ(good.Read<int16_t>(), -2);
    EXPECT_EQ(good.ReadText().size(), 200u);
    EXPECT_FALSE(good.Failed());
    for (std::size_t cut = 0; cut < writer.bytes.size(); ++cut) {
        ByteReader reader(std::span(writer.bytes).first(cut));
        reader.Read<int16_t>();
        reader.ReadText();
        EXPECT_TRUE(reader.Failed()) << cut;
        EXPECT_FALSE(reader.Holds(1, 1));
    }
    const uint8_t endless[] = {0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF};
    ByteReader reader(endless);
    EXPECT_EQ(reader.ReadText(), "");
    EXPECT_TRUE(reader.Failed());
}

TEST(CRC32, MatchesThePublishedValues) {
    const std::string digits = "123456789";
    const std::span bytes(reinterpret_cast<const uint8_t*>(digits.data()), digits.size());
    EXPECT_EQ(Tavro::CRC32::Compute(bytes), 0xCBF43926u);
    EXPECT_EQ(Tavro::CRC32::Compute("connect", 0xFFFFFFFF), 0x74CFF91Fu);
    EXPECT_EQ(Tavro::CRC32::Compute("", 0xFFFFFFFF), 0u);
    static_assert(Tavro::NameId("Msg_Public_10011200") == 0x66D95EE9);
    // Only the low byte of a unit counts: U+0141 and "A" share an id.
    EXPECT_EQ(Tavro::CRC32::Compute("Ł", 0xFFFFFFFF), Tavro::CRC32::Compute("A", 0xFFFFFFFF));
}

}  // namespace
