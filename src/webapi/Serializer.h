#pragma once
// Records as bytes in one of two encodings: who sends or reads them chooses by choosing an object.

#include <memory>

#include "webapi/Message.h"

namespace Quon::Serialization {

class Serializer {
public:
    virtual ~Serializer() = default;

    template <class T>
    void Serialize(Bytes& output, const T& obj) const {
        Serialize(output, &obj, T::Table());
    }
    virtual void Serialize(Bytes& output, const void* obj, const engine::RecordTable& type) const = 0;
    /// False, and an empty record, for bytes that are no such record.
    template <class T>
    bool Deserialize(std::span<const std::uint8_t> input, T& obj) const {
        obj = T{};
        if (Read(input, T::Table(), &obj)) return true;
        obj = T{};
        return false;
    }
    virtual std::shared_ptr<void> Deserialize(std::span<const std::uint8_t> input,
                                              const engine::RecordTable& type) const = 0;

protected:
    virtual bool Read(std::span<const std::uint8_t> input, const engine::RecordTable& type, void* obj) const = 0;
};

class MsgPackSerializer final : public Serializer {
public:
    using Serializer::Deserialize;
    using Serializer::Serialize;
    void Serialize(Bytes& output, const void* obj, const engine::RecordTable& type) const override;
    std::shared_ptr<void> Deserialize(std::span<const std::uint8_t> input,
                                      const engine::RecordTable& type) const override;

protected:
    bool Read(std::span<const std::uint8_t> input, const engine::RecordTable& type, void* obj) const override;
};

class JsonSerializer final : public Serializer {
public:
    using Serializer::Deserialize;
    using Serializer::Serialize;
    void Serialize(Bytes& output, const void* obj, const engine::RecordTable& type) const override;
    /// JSON is only read into a type that is known when the program is built: always none.
    std::shared_ptr<void> Deserialize(std::span<const std::uint8_t> input,
                                      const engine::RecordTable& type) const override;

protected:
    bool Read(std::span<const std::uint8_t> input, const engine::RecordTable& type, void* obj) const override;
};

class ISerializable {
public:
    virtual ~ISerializable() = default;
    virtual Bytes Serialize(const Serializer& serializer) const = 0;
    virtual void Deserialize(std::span<const std::uint8_t> input, const Serializer& serializer) = 0;
};

}  // namespace Quon::Serialization
