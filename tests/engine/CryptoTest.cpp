/*
 * Compares the ciphers, hashes and key derivation with known answers, then puts the LZMA file
 * decoder through good, damaged, too large and unwritable cases. The decoder's rule throughout is
 * all or nothing: it returns true and leaves the whole file, or returns false and leaves none.
 * Each file test writes a packed file, decodes it to a second path and looks at both the result
 * and that path.
 */
#include "engine/Crypto.h"

#include <signal.h>
#include <sys/resource.h>

#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

#include "engine/Storage.h"
#include "engine/Strings.h"
#include "tests/support/EmptyFolder.h"

using engine::AsBytes;
using engine::Bytes;

namespace {
// A wrong digit fails the test at this point, so a mistyped constant is not taken for a wrong
// cipher.
Bytes Hex(std::string_view text) {
    Bytes bytes;
    EXPECT_TRUE(engine::FromHex(text, bytes));
    return bytes;
}
}  // namespace

TEST(Crypto, KnownAnswers) {
    // The published examples of AES-256 in CBC mode and of PBKDF2.
    const Bytes key = Hex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4"),
                iv = Hex("000102030405060708090a0b0c0d0e0f");
    const auto cipher = engine::EncryptAes(Hex("6bc1bee22e409f96e93d7e117393172a"), key, iv);
    ASSERT_TRUE(cipher);
    // In CBC mode the first block depends on the key, the start and the first 16 bytes alone, so
    // what follows in the output does not matter.
    EXPECT_EQ(engine::ToHex(std::span(*cipher).first(16)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
    // The length of the key chooses the cipher: 32 hex digits are 16 bytes for AES-128, 48 are 24
    // bytes for AES-192.
    const std::pair<const char*, const char*> shorter[] = {
        {"2b7e151628aed2a6abf7158809cf4f3c", "7649abac8119b246cee98e9b12e9197d"},
        {"8e73b0f7da0e6452c810f32b809079e562f8ead2522c6b7b", "4f021db243bc633d7178183a9fa071e8"}};
    for (const auto& [text, answer] : shorter) {
        const auto made = engine::EncryptAes(Hex("6bc1bee22e409f96e93d7e117393172a"), Hex(text), iv);
        ASSERT_TRUE(made);
        EXPECT_EQ(engine::ToHex(std::span(*made).first(16)), answer);
    }
    // Four bytes are no AES key, and the start below has 2 bytes where a block has 16. Both give
    // no result.
    EXPECT_FALSE(engine::EncryptAes(Hex("6bc1"), Hex("2b7e1516"), iv)) << "no such key";
    EXPECT_FALSE(engine::DecryptAes(*cipher, key, Hex("0001"))) << "no such start";
    EXPECT_EQ(engine::ToHex(engine::DeriveKey(AsBytes("password"), AsBytes("salt"), 4096, 20)),
              "4b007901b765489abead49d926f721d065a429c1");
    EXPECT_EQ(engine::ToHex(engine::Md5(AsBytes("abc"))), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(engine::ToHex(engine::Sha256(AsBytes("abc"))),
              "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

class LzmaFile : public testing::Test {
protected:
    LzmaFile() { std::filesystem::create_directories(folder); }
    ~LzmaFile() override { std::filesystem::remove_all(folder); }
    const std::string folder = EmptyFolder("lzma");
    // Built from the folder's name, so these must stay declared after it.
    const std::string packed = folder + "/packed", plain = folder + "/plain";
    Bytes text = [] {
        Bytes bytes;
        // The product stays below 2^32 even for the last i. The bytes run 0, 15, 30, 46 and repeat
        // after 131072, which gives the encoder something to shorten without being trivial.
        for (std::uint32_t i = 0; i < 500'000; ++i) bytes.push_back(static_cast<std::uint8_t>(i * 7919 >> 9));
        return bytes;
    }();
};

TEST_F(LzmaFile, DecodesWhatWasEncoded) {
    // Empty input counts as success and must give an empty file, unlike the empty packed file of
    // the next test.
    for (const Bytes& bytes : {Bytes(), text}) {
        ASSERT_TRUE(engine::WriteFileWhole(packed, *engine::EncodeLzma(bytes)));
        ASSERT_TRUE(engine::DecodeLzmaFile(packed.c_str(), plain.c_str()));
        EXPECT_EQ(engine::ReadFile(plain), bytes);
    }
}

TEST_F(LzmaFile, DamagedOnesLeaveNothingBehind) {
    const Bytes good = *engine::EncodeLzma(text);
    // One loses its last 100 bytes and one has bits flipped in the middle, so both start well and
    // fail after output may have been written.
    Bytes cut(good.begin(), good.end() - 100), garbled = good, greedy = good;
    garbled[good.size() / 2] ^= 0x55;
    for (std::size_t i = 1; i < 5; ++i) greedy[i] = 0xFF;  // asks for a dictionary of 4 GB
    for (const Bytes& bytes : {Bytes(), cut, garbled, greedy, Bytes(100, 0xFF)}) {
        ASSERT_TRUE(engine::WriteFileWhole(packed, bytes));
        EXPECT_FALSE(engine::DecodeLzmaFile(packed.c_str(), plain.c_str()));
        EXPECT_FALSE(std::filesystem::exists(plain));
    }
    EXPECT_FALSE(engine::DecodeLzmaFile((folder + "/missing").c_str(), plain.c_str()));
}

TEST_F(LzmaFile, NoMoreComesOfOneThanItMayHold) {
    ASSERT_TRUE(engine::WriteFileWhole(packed, *engine::EncodeLzma(text)));
    // The limit itself is still allowed: 499,999 is refused for this text and 500,000 passes.
    EXPECT_FALSE(engine::DecodeLzmaFile(packed.c_str(), plain.c_str(), text.size() - 1));
    EXPECT_FALSE(std::filesystem::exists(plain));
    EXPECT_TRUE(engine::DecodeLzmaFile(packed.c_str(), plain.c_str(), text.size()));
}

TEST_F(LzmaFile, OneThatNoLongerFitsLeavesNothingBehind) {
    ASSERT_TRUE(engine::WriteFileWhole(packed, *engine::EncodeLzma(text)));
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    signal(SIGXFSZ, SIG_IGN);  // a write fails instead, as on a full disk
    // Runs out of room early, then at the very last byte, then not at all. The middle case catches
    // a decoder that overlooks a failure of its final write.
    for (const std::size_t room : {std::size_t{5000}, text.size() - 1, text.size()}) {
        // Lowers the soft limit and keeps the hard one, so that the limit can be raised again.
        const rlimit full{room, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        const bool isWhole = engine::DecodeLzmaFile(packed.c_str(), plain.c_str());
        // Lifted before the checks, so that a file the test's own report goes to is not cut short.
        setrlimit(RLIMIT_FSIZE, &usual);
        EXPECT_EQ(isWhole, room == text.size()) << room;
        EXPECT_EQ(std::filesystem::exists(plain), room == text.size()) << room;
    }
    signal(SIGXFSZ, SIG_DFL);
}
