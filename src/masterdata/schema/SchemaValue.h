#pragma once
// Checked data that remembers the schema it was checked against.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/schema/RawValue.h"

namespace Quon::Json {

class SchemaBase;
class NumberSchema;
class IntegerSchema;
class BooleanSchema;
class StringSchema;
class NullSchema;
class ObjectSchema;
class ArraySchema;
class AnySchema;
using SchemaPtr = std::shared_ptr<const SchemaBase>;

class ValueBase;
using ValuePtr = std::shared_ptr<const ValueBase>;
using ValueMap = std::vector<std::pair<std::string, ValuePtr>>;
using ValueList = std::vector<ValuePtr>;

class ValueBase {
public:
    virtual ~ValueBase() = default;
    virtual SchemaPtr SchemaTypeAsBase() const = 0;
    virtual RawValue ValueAsObject() const = 0;
    /// Throws CastError for a value of another kind, ArgumentError without a schema.
    static ValuePtr CreateFromRawValue(const SchemaPtr& schema, const RawValue& raw);
};

// --- plain values as a tree of them
inline RawValue ToRaw(std::monostate) { return {}; }
template <class T>
requires std::is_constructible_v<RawValue, const T&> RawValue ToRaw(const T& value) { return value; }
template <class T>
RawValue ToRaw(const std::optional<T>& value) {
    return value ? ToRaw(*value) : RawValue();
}
RawValue ToRaw(const ValueMap& values);
RawValue ToRaw(const ValueList& values);

template <class ST, class V>
class ValueSimple : public ValueBase {
public:
    ValueSimple(std::shared_ptr<const ST> schema, V value) : SchemaType(std::move(schema)), Value(std::move(value)) {}
    SchemaPtr SchemaTypeAsBase() const override { return SchemaType; }
    RawValue ValueAsObject() const override { return ToRaw(Value); }
    const std::shared_ptr<const ST> SchemaType;
    const V Value;
};

class NumberValue final : public ValueSimple<NumberSchema, double> {
    using ValueSimple::ValueSimple;
};
class IntegerValue final : public ValueSimple<IntegerSchema, std::int64_t> {
    using ValueSimple::ValueSimple;
};
class BooleanValue final : public ValueSimple<BooleanSchema, bool> {
    using ValueSimple::ValueSimple;
};
class StringValue final : public ValueSimple<StringSchema, std::optional<std::string>> {
    using ValueSimple::ValueSimple;
};
class NullValue final : public ValueSimple<NullSchema, RawValue> {
public:
    explicit NullValue(std::shared_ptr<const NullSchema> schema) : ValueSimple(std::move(schema), {}) {}
};
class AnyValue final : public ValueSimple<AnySchema, RawValue> {
    using ValueSimple::ValueSimple;
};

/// Without a map when it stands for a default.
class ObjectValue final : public ValueSimple<ObjectSchema, std::optional<ValueMap>> {
public:
    using ValueSimple::ValueSimple;
    /// A new value with the default where an optional one was left out. Throws LookUpError for a key that the schema
    /// does not know, and for a required one that is missing.
    ValuePtr operator[](std::string_view key) const;
};
/// Without a list when it stands for a default.
class ArrayValue final : public ValueSimple<ArraySchema, std::optional<ValueList>> {
public:
    using ValueSimple::ValueSimple;
    ValuePtr operator[](std::int64_t index) const;
};

}  // namespace Quon::Json
