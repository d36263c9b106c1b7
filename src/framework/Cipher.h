#pragma once

#include "engine/Crypto.h"

namespace Quon {

class Cipher {
public:
    enum class Method : int { AES256CBC };

    /// Both give none for whatever fails: another method, a key or vector of a wrong length, broken padding.
    static std::optional<engine::Bytes> Encrypt(std::span<const std::uint8_t> inData, Method method,
                                                std::span<const std::uint8_t> key, std::span<const std::uint8_t> iv) {
        if (method != Method::AES256CBC) return std::nullopt;
        return engine::EncryptAes(inData, key, iv);
    }
    static std::optional<engine::Bytes> Decrypt(std::span<const std::uint8_t> inData, Method method,
                                                std::span<const std::uint8_t> key, std::span<const std::uint8_t> iv) {
        if (method != Method::AES256CBC) return std::nullopt;
        return engine::DecryptAes(inData, key, iv);
    }
};

}  // namespace Quon
