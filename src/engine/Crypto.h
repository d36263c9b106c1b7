#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

/// AES in CBC mode with PKCS#7 padding; a key of 32 bytes makes it AES-256. None for a wrong length of key or vector,
/// or bytes that do not decipher.
std::optional<Bytes> EncryptAes(std::span<const std::uint8_t> plain, std::span<const std::uint8_t> key,
                                std::span<const std::uint8_t> iv);
std::optional<Bytes> DecryptAes(std::span<const std::uint8_t> cipher, std::span<const std::uint8_t> key,
                                std::span<const std::uint8_t> iv);
/// PBKDF2 with HMAC-SHA1.
Bytes DeriveKey(std::span<const std::uint8_t> password, std::span<const std::uint8_t> salt, int rounds,
                std::size_t length);
Bytes Sha256(std::span<const std::uint8_t> bytes);
Bytes Md5(std::span<const std::uint8_t> bytes);
/// From the system's random source.
Bytes RandomBytes(std::size_t count);
std::uint32_t RandomNumber();

/// Decodes an LZMA file (5 bytes of properties, 8 of size, then the stream) into another. False leaves none behind.
/// `most`: how many bytes may come of it, since a few can hold a whole disk of zeros.
bool DecodeLzmaFile(const char* from, const char* to, std::uint64_t most = UINT64_MAX);
std::optional<Bytes> EncodeLzma(std::span<const std::uint8_t> plain);

inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace engine
