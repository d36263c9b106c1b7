/*
 * Enciphers, hashes and derives keys through OpenSSL, and packs and unpacks LZMA through liblzma.
 * Both directions of AES share RunAes, and both hashes share Digest. Input that cannot be worked
 * on comes back as an empty optional or false, while a failing digest, key derivation or random
 * source throws. No state outlives a call, so the functions can be called in any order.
 */
#include "engine/Crypto.h"

#include <lzma.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <bit>
#include <climits>
#include <cstdio>
#include <cstring>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::size_t BlockSize = 16;

// Picks the AES variant by the key's length in bytes; null for any other length, which RunAes
// turns into an empty result.
const EVP_CIPHER* CipherFor(std::size_t keyLength) {
    switch (keyLength) {
        case 16: return EVP_aes_128_cbc();
        case 24: return EVP_aes_192_cbc();
        case 32: return EVP_aes_256_cbc();
        default: return nullptr;
    }
}

std::optional<Bytes> RunAes(bool encrypt, std::span<const std::uint8_t> in, std::span<const std::uint8_t> key,
                            std::span<const std::uint8_t> iv) {
    const EVP_CIPHER* cipher = CipherFor(key.size());
    // OpenSSL counts in int, so the input and the block of padding that may follow must fit into
    // one.
    if (!cipher || iv.size() != BlockSize || in.size() > INT_MAX - BlockSize) return std::nullopt;
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    if (!context || !EVP_CipherInit_ex(context.get(), cipher, nullptr, key.data(), iv.data(), encrypt))
        return std::nullopt;
    // Padding adds 1 to 16 bytes: 5 bytes become 16, and 16 become 32. One spare block is enough
    // in both directions.
    Bytes out(in.size() + BlockSize);
    int length = 0, rest = 0;
    // Update writes the whole blocks it can and Final the rest after them. When deciphering, Final
    // fails if the length is no multiple of 16 or the padding is malformed.
    if (!EVP_CipherUpdate(context.get(), out.data(), &length, in.data(), static_cast<int>(in.size())) ||
        !EVP_CipherFinal_ex(context.get(), out.data() + length, &rest))
        return std::nullopt;
    // Cuts off the spare room, so the size is that of the real output.
    out.resize(static_cast<std::size_t>(length + rest));
    return out;
}

// The method fixes the length of the result: 32 bytes for SHA-256, 16 for MD5.
Bytes Digest(const EVP_MD* method, std::span<const std::uint8_t> bytes) {
    Bytes digest(static_cast<std::size_t>(EVP_MD_get_size(method)));
    if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, method, nullptr))
        throw std::runtime_error("the digest failed");
    return digest;
}

using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

// A decoder that asks for more than this was fed a forged header.
constexpr std::uint64_t LzmaMemoryLimit = 512u << 20;

// Unpacks one stream piece by piece, so memory does not grow with the file. Output written before
// an error stays in `to`, and the caller has to discard it.
bool DecodeLzma(std::FILE* from, std::FILE* to, std::uint64_t left) {
    lzma_stream stream = LZMA_STREAM_INIT;
    // Frees the decoder's memory on every way out, the early returns included.
    const std::unique_ptr<lzma_stream, void (*)(lzma_stream*)> end(&stream, lzma_end);
    if (lzma_alone_decoder(&stream, LzmaMemoryLimit) != LZMA_OK) return false;
    Bytes in(64 << 10), out(256 << 10);
    for (lzma_ret result = LZMA_OK; result != LZMA_STREAM_END;) {
        // Read only when all is used up: one piece of input can fill the output buffer many times
        // over, and a new read would overwrite what is left of it.
        if (stream.avail_in == 0) {
            stream.next_in = in.data();
            stream.avail_in = std::fread(in.data(), 1, in.size(), from);
        }
        stream.next_out = out.data();
        stream.avail_out = out.size();
        // An empty read means the end of the file. If the stream is not complete by then, liblzma
        // reports an error once it can make no progress, and the loop ends with false.
        result = lzma_code(&stream, stream.avail_in ? LZMA_RUN : LZMA_FINISH);
        const std::size_t made = out.size() - stream.avail_out;
        // The limit is tested before writing, so the file never grows beyond it. A short write, as
        // on a full disk, fails too.
        if (made > left || std::fwrite(out.data(), 1, made, to) != made) return false;
        left -= made;
        // A header that asks for more than the memory limit ends here as well.
        if (result != LZMA_OK && result != LZMA_STREAM_END) return false;
    }
    return true;
}

}  // namespace

std::optional<Bytes> EncryptAes(std::span<const std::uint8_t> plain, std::span<const std::uint8_t> key,
                                std::span<const std::uint8_t> iv) {
    return RunAes(true, plain, key, iv);
}

std::optional<Bytes> DecryptAes(std::span<const std::uint8_t> cipher, std::span<const std::uint8_t> key,
                                std::span<const std::uint8_t> iv) {
    return RunAes(false, cipher, key, iv);
}

// The same password, salt, rounds and length give the same key again. For AES here the length has
// to be 16, 24 or 32.
Bytes DeriveKey(std::span<const std::uint8_t> password, std::span<const std::uint8_t> salt, int rounds,
                std::size_t length) {
    Bytes key(length);
    if (!PKCS5_PBKDF2_HMAC_SHA1(
            reinterpret_cast<const char*>(password.data()), static_cast<int>(password.size()), salt.data(),
            static_cast<int>(salt.size()), rounds, static_cast<int>(length), key.data()))
        throw std::runtime_error("the key could not be derived");
    return key;
}

Bytes Sha256(std::span<const std::uint8_t> bytes) { return Digest(EVP_sha256(), bytes); }
Bytes Md5(std::span<const std::uint8_t> bytes) { return Digest(EVP_md5(), bytes); }

Bytes RandomBytes(std::size_t count) {
    Bytes bytes(count);
    // Weak randomness would give away what is enciphered with it.
    if (count > INT_MAX || RAND_bytes(bytes.data(), static_cast<int>(count)) != 1)
        throw std::runtime_error("no randomness");
    return bytes;
}

std::uint32_t RandomNumber() {
    std::uint32_t number;
    // The temporary vector lives until the end of the statement, long enough for the copy.
    std::memcpy(&number, RandomBytes(sizeof(number)).data(), sizeof(number));
    return number;
}

bool DecodeLzmaFile(const char* from, const char* to, std::uint64_t most) {
    // Opened before the target, so a missing source leaves an existing target untouched.
    const File in(std::fopen(from, "rb"), std::fclose);
    if (!in) return false;
    File out(std::fopen(to, "wb"), std::fclose);
    if (!out) return false;
    const bool decoded = DecodeLzma(in.get(), out.get(), most);
    // Closing flushes what is still buffered and can fail, so its result counts. Release hands the
    // file over, or it would be closed a second time.
    const bool written = std::fclose(out.release()) == 0;
    if (!decoded || !written) std::remove(to);
    return decoded && written;
}

// Packs everything in one call. The dictionary is the data's size rounded up to a power of two,
// within the library's minimum and the preset's size: 100000 bytes get 131072.
std::optional<Bytes> EncodeLzma(std::span<const std::uint8_t> plain) {
    lzma_options_lzma options;
    if (lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT)) return std::nullopt;
    // Both sides set aside ten times the dictionary, however short the data are.
    options.dict_size =
        std::clamp(std::bit_ceil(static_cast<std::uint32_t>(std::min<std::size_t>(plain.size(), options.dict_size))),
                   std::uint32_t{LZMA_DICT_SIZE_MIN}, options.dict_size);
    lzma_stream stream = LZMA_STREAM_INIT;
    const std::unique_ptr<lzma_stream, void (*)(lzma_stream*)> end(&stream, lzma_end);
    if (lzma_alone_encoder(&stream, &options) != LZMA_OK) return std::nullopt;
    // Room for data that do not shrink: 3000 bytes get 3000 + 1000 + 256 = 4256. If that were too
    // little, the single call below would not reach the end of the stream and the result would be
    // empty.
    Bytes out(plain.size() + plain.size() / 3 + 256);
    stream.next_in = plain.data();
    stream.avail_in = plain.size();
    stream.next_out = out.data();
    stream.avail_out = out.size();
    if (lzma_code(&stream, LZMA_FINISH) != LZMA_STREAM_END) return std::nullopt;
    // The total includes the 13 bytes of header, so the size written below into bytes 5 to 12
    // stays inside. It goes lowest byte first: 300 becomes 44, 1 and six zeros.
    out.resize(stream.total_out);
    // The encoder leaves the size open; readers show their progress by it.
    for (std::size_t i = 0; i < 8; ++i) out[5 + i] = static_cast<std::uint8_t>(plain.size() >> (8 * i));
    return out;
}

}  // namespace engine
