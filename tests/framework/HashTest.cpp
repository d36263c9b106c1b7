#include <gtest/gtest.h>

#include "engine/Crypto.h"
#include "framework/CRC16.h"
#include "framework/CRC32.h"
#include "framework/CRC64.h"

using Tavro::CRC16;
using Tavro::CRC32;
using Tavro::CRC64;

TEST(Hash, Crc32OfNamesAndBytes) {
    EXPECT_EQ(CRC32::Compute("", CRC32::Crc32Mask), 0u);
    EXPECT_EQ(CRC32::Compute("connect", CRC32::Crc32Mask), 0x74CFF91F);
    EXPECT_EQ(Tavro::NameId("Message"), 0x790009E3);
    // Of each UTF-16 unit only the low byte counts.
    EXPECT_EQ(CRC32::Compute("\u0141", CRC32::Crc32Mask), CRC32::Compute("A", CRC32::Crc32Mask));
    EXPECT_EQ(Tavro::NameId("\u0141"), Tavro::NameId("A"));
    EXPECT_EQ(CRC32::Compute(u"\u0141"), Tavro::NameId("A"));
    EXPECT_EQ(CRC32().Begin().InputData(engine::AsBytes("12345")).InputData(engine::AsBytes("6789")).End().Value(),
              0xCBF43926);
    engine::Bytes bytes(1000);
    for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<std::uint8_t>(i * 7);
    CRC32 single;
    for (const std::uint8_t byte : bytes) single.InputData(byte);
    EXPECT_EQ(CRC32::Compute(bytes), single.End().Value());
}

TEST(Hash, Crc16) {
    EXPECT_EQ(CRC16::compute("123456789", 0xFFFF), 0x29B1);
    EXPECT_EQ(CRC16::compute("123456789", 0), 0x31C3);
}

TEST(Hash, Crc64GoesMostSignificantBitFirst) {
    // One byte, whose table entry is the polynomial itself.
    EXPECT_EQ(CRC64::ComputeEcma("\xC3\xBE"), (CRC64::ECMA ^ ~0ull << 8) ^ ~0ull);
    EXPECT_EQ(CRC64::ComputeIso(engine::Bytes{0xFE}), (CRC64::ISO ^ ~0ull << 8) ^ ~0ull);
    EXPECT_EQ(CRC64::Compute("abc"), CRC64::ComputeEcma(engine::AsBytes("abc")));
}
