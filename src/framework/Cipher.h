/*
 * Encrypts and decrypts bytes with the engine's AES functions once the method, key and vector have
 * passed a check. The static Encrypt and Decrypt get an Algorithm from GetAlgorithm and run it,
 * and an empty optional carries a failure through to the caller.
 */
#pragma once

#include "engine/Crypto.h"

namespace Quon {

class Cipher {
public:
    enum class Method : int { AES256CBC };

    /// A method with its key and vector, which the caller keeps.
    struct Algorithm {
        std::span<const std::uint8_t> key, iv;
        std::optional<engine::Bytes> Encrypt(std::span<const std::uint8_t> inData) const {
            return engine::EncryptAes(inData, key, iv);
        }
        std::optional<engine::Bytes> Decrypt(std::span<const std::uint8_t> inData) const {
            return engine::DecryptAes(inData, key, iv);
        }
    };
    static std::optional<Algorithm> GetAlgorithm(Method method, std::span<const std::uint8_t> key,
                                                 std::span<const std::uint8_t> iv) {
        // Despite the method's name, keys of 128, 192 and 256 bits pass, that is 16, 24 or 32
        // bytes. The vector must be one AES block, 16 bytes.
        const bool isSound = (key.size() == 16 || key.size() == 24 || key.size() == 32) && iv.size() == 16;
        return method == Method::AES256CBC && isSound ? std::optional(Algorithm{key, iv}) : std::nullopt;
    }

    /// Both give none for whatever fails: another method, a key or vector of a wrong length, broken padding.
    static std::optional<engine::Bytes> Encrypt(std::span<const std::uint8_t> inData, Method method,
                                                std::span<const std::uint8_t> key, std::span<const std::uint8_t> iv) {
        const auto algorithm = GetAlgorithm(method, key, iv);
        // The algorithm's views are used only within this call, so the caller's key and vector may
        // be temporaries.
        return algorithm ? algorithm->Encrypt(inData) : std::nullopt;
    }
    static std::optional<engine::Bytes> Decrypt(std::span<const std::uint8_t> inData, Method method,
                                                std::span<const std::uint8_t> key, std::span<const std::uint8_t> iv) {
        const auto algorithm = GetAlgorithm(method, key, iv);
        return algorithm ? algorithm->Decrypt(inData) : std::nullopt;
    }
};

}  // namespace Quon
