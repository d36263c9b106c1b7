#include "framework/Cipher.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/Storage.h"
#include "framework/XorFileStream.h"
#include "tests/support/EmptyFolder.h"

using engine::Bytes;
using Quon::Cipher;

TEST(Cipher, GivesBackWhatItEnciphered) {
    const Bytes key(32, 7), iv(16, 9);
    for (const Bytes& plain : {Bytes(), Bytes{1, 2, 3}, Bytes(16, 5), Bytes(1000, 1)}) {
        const auto cipher = Cipher::Encrypt(plain, Cipher::Method::AES256CBC, key, iv);
        ASSERT_TRUE(cipher);
        EXPECT_EQ(cipher->size(), plain.size() / 16 * 16 + 16);
        EXPECT_EQ(Cipher::Decrypt(*cipher, Cipher::Method::AES256CBC, key, iv), plain);
        EXPECT_NE(Cipher::Decrypt(*cipher, Cipher::Method::AES256CBC, Bytes(32, 8), iv), plain);
    }
}

TEST(Cipher, FailsAsNone) {
    const Bytes key(32, 7), iv(16, 9), text(16, 1);
    EXPECT_FALSE(Cipher::Encrypt(text, Cipher::Method(1), key, iv));
    EXPECT_FALSE(Cipher::Encrypt(text, Cipher::Method::AES256CBC, Bytes(31, 7), iv));
    EXPECT_FALSE(Cipher::Encrypt(text, Cipher::Method::AES256CBC, key, Bytes(8, 9)));
    EXPECT_FALSE(Cipher::Decrypt(Bytes(17, 1), Cipher::Method::AES256CBC, key, iv));
    EXPECT_FALSE(Cipher::Decrypt(Bytes(), Cipher::Method::AES256CBC, key, iv));
}

class XorFileStreamTest : public testing::Test {
protected:
    XorFileStreamTest() { EXPECT_TRUE(engine::WriteFileWhole(path, Bytes(8, 0))); }
    ~XorFileStreamTest() override { std::filesystem::remove(path); }
    const std::string path = EmptyFolder("xor");
    const Bytes key{1, 2, 3, 4};
};

TEST_F(XorFileStreamTest, DeciphersWhateverTheReadsAndSeeks) {
    for (const std::size_t bufferSize : {1, 3, 4096}) {
        Tavro::Experimental::XorFileStream stream(key, path, bufferSize);
        ASSERT_TRUE(stream.good());
        Bytes read(9);
        EXPECT_EQ(stream.Read(std::span(read).first(3)), 3);
        EXPECT_EQ(stream.Read(std::span(read).subspan(3, 3)), 3);
        EXPECT_EQ(stream.Read(std::span(read).subspan(6)), 2);
        EXPECT_EQ(read, (Bytes{1, 2, 3, 4, 1, 2, 3, 4, 0}));
        EXPECT_EQ(stream.ReadByte(), -1);
        stream.seekg(5);
        EXPECT_EQ(stream.ReadByte(), 2);
        EXPECT_EQ(stream.tellg(), 6);
        stream.seekg(-1, std::ios::end);
        EXPECT_EQ(stream.ReadByte(), 4);
        stream.seekg(-2, std::ios::cur);
        EXPECT_EQ(stream.get(), 3);
    }
}

TEST_F(XorFileStreamTest, AKeyOfAnotherLengthIsMasked) {
    Tavro::Experimental::XorFileStream stream(Bytes{1, 2, 3}, path);
    Bytes read(8);
    EXPECT_EQ(stream.Read(read), 8);
    EXPECT_EQ(read, (Bytes{1, 1, 3, 3, 1, 1, 3, 3}));
}

TEST_F(XorFileStreamTest, DoesNotOpenWithoutAKeyOrFile) {
    EXPECT_FALSE(Tavro::Experimental::XorFileStream({}, path).good());
    Tavro::Experimental::XorFileStream missing(key, path + "missing");
    EXPECT_FALSE(missing.good());
    EXPECT_EQ(missing.ReadByte(), -1);
}
