/*
 * Defines one schema class for each kind of data, which can check, convert and parse plain values
 * and supply a default. SchemaBase is the untyped face through which containers reach children of
 * any kind; SimpleSchema maps it onto the typed Parse and Cast of the concrete class. PlainSchema
 * then builds Parse out of Cast, so such a schema needs to define just the conversion. Parsed
 * values are given their schema through shared_from_this, so a schema has to be owned by a
 * shared_ptr before it parses or hands out a default.
 */
#pragma once
// Describes the shape of data as a tree of schemas, made with std::make_shared:
//
//   const auto schema = std::make_shared<ObjectSchema>(SchemaMap{{"id", std::make_shared<IntegerSchema>()}});
//   const auto value = schema->Parse(data);           // throws for data that does not fit
//   if (const auto error = schema->Validate(data)) ... // converts nothing

#include <memory>
#include <optional>
#include <regex>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/schema/SchemaValue.h"

namespace Quon::Json {

/// Why data does not fit, down to the innermost value that is to blame.
struct ValidateError final {
    // Tells of one level only, such as the index of an element or the name of a property.
    std::string Message;
    // The error of the child below; null at the innermost level. Each level owns the next.
    std::unique_ptr<ValidateError> InnerError;
};
using ValidateErrorPtr = std::unique_ptr<ValidateError>;

using SchemaMap = std::vector<std::pair<std::string, SchemaPtr>>;
using Bound = std::optional<std::int64_t>;

// Common base without template parameters, so that schemas of different kinds can sit in one tree.
// Parsing and casting throw on a misfit, while Validate returns the error.
class SchemaBase : public std::enable_shared_from_this<SchemaBase> {
public:
    virtual ~SchemaBase() = default;

    // Both conversions have the same shape, so that the containers' Walk can take either one as a
    // member pointer.
    virtual ValuePtr ParseAsBase(const RawValue& target) const = 0;
    virtual RawValue CastAsObj(const RawValue& target) const = 0;
    /// None when it fits.
    virtual ValidateErrorPtr Validate(const RawValue& target) const = 0;
    // Builds from the default as it was given, not from the typed DefaultRawValue, which a
    // numerical schema may have moved into its range.
    ValuePtr DefaultRawValueAsBase() const { return ValueOf(DefaultRawValueAsObject); }

    static RawValue Serialize(const SchemaPtr& schema);
    /// Reads the kind only; all else has its default settings. None for what is no schema document.
    static SchemaPtr Deserialize(const RawValue& document);

    // --- these throw a FormatError
    [[noreturn]] static void SchemaParseError(const std::string& message);
    // Being noreturn, it lets callers go on without a return or an else after a failed check.
    [[noreturn]] static void JsonParseError(const std::string& message);

    std::string Description;
    // Read by the object schema that holds this one as a property or pattern; the schema itself
    // takes no other data for it.
    bool IsOptional = false;
    RawValue DefaultRawValueAsObject;  // as it was given

protected:
    // ValueBase::CreateFromRawValue calls the protected ValueOf.
    friend class ValueBase;
    SchemaBase(std::string description, bool isOptional, RawValue defaultRawValue)
        : Description(std::move(description)),
          IsOptional(isOptional),
          DefaultRawValueAsObject(std::move(defaultRawValue)) {}
    // Static, so that lambdas can use it without capturing the schema.
    static ValidateErrorPtr MakeValidateError(std::string message, ValidateErrorPtr innerError = nullptr);
    // The name written as "type"; it must be one that Deserialize knows, or the document cannot be
    // read back.
    virtual std::string_view KindName() const = 0;
    // Adds the settings of one kind after the common ones. Kinds without any, such as NullSchema,
    // keep this empty body.
    virtual void serializeCore(RawMap& document) const { (void)document; }
    // Runs once on a newly made schema, with the whole document including "type".
    virtual void deserializeCore(const RawMap& document) { (void)document; }
    /// This schema's value for a plain one of exactly its own type.
    virtual ValuePtr ValueOf(const RawValue& raw) const = 0;
};

/// VT is the class of its values, V their plain type.
template <class Self, class VT, class V>
class SimpleSchema : public SchemaBase {
public:
    // The typed counterparts of ParseAsBase and CastAsObj, which forward to them below. A concrete
    // schema must supply both, unless PlainSchema supplies Parse.
    virtual std::shared_ptr<const VT> Parse(const RawValue& target) const = 0;
    virtual V Cast(const RawValue& target) const = 0;
    ValuePtr ParseAsBase(const RawValue& target) const override { return Parse(target); }
    RawValue CastAsObj(const RawValue& target) const override { return ToRaw(Cast(target)); }
    // The dynamic cast gives null when the default's value object is not a VT.
    std::shared_ptr<const VT> DefaultValue() const {
        return std::dynamic_pointer_cast<const VT>(DefaultRawValueAsBase());
    }

    // Typed twin of DefaultRawValueAsObject. Assigning to one does not change the other.
    V DefaultRawValue{};

protected:
    // The base is initialized first and reads the default through ToRaw before the member moves it
    // away.
    SimpleSchema(std::string description, bool isOptional, V defaultRawValue)
        : SchemaBase(std::move(description), isOptional, ToRaw(defaultRawValue)),
          DefaultRawValue(std::move(defaultRawValue)) {}
    // The static cast is right only if Self is the class that derives from this one. Without an
    // owning shared_ptr, shared_from_this throws std::bad_weak_ptr, so this cannot be called on a
    // schema on the stack or in a constructor.
    std::shared_ptr<const Self> This() const { return std::static_pointer_cast<const Self>(this->shared_from_this()); }
    std::string_view KindName() const override { return Self::NAME; }
};

/// One whose values hold just what Cast gives.
template <class Self, class VT, class V>
class PlainSchema : public SimpleSchema<Self, VT, V> {
public:
    // All checks lie in Cast; when it throws, no value object is made.
    std::shared_ptr<const VT> Parse(const RawValue& target) const override { return Make(this->Cast(target)); }

protected:
    using SimpleSchema<Self, VT, V>::SimpleSchema;
    // Also used by ValueOf, which thereby skips the checks of Parse.
    std::shared_ptr<const VT> Make(V value) const { return std::make_shared<const VT>(this->This(), std::move(value)); }
};

// Shares limits and conversion between whole and floating numbers. V also selects the Taken in
// Schema.cpp that decides which kinds are accepted.
template <class Self, class VT, class V>
class NumericalSchema : public PlainSchema<Self, VT, V> {
public:
    using Limit = std::optional<V>;
    // An empty one leaves its side open. The constructor checks their order, later assignments do
    // not.
    Limit Minimum, Maximum;  // both may be reached

    V Cast(const RawValue& target) const override;
    ValidateErrorPtr Validate(const RawValue& target) const override;
    // The test without an exception, for Validate; clamp is the throwing one for Cast.
    bool checkRange(V value) const;
    /// The value; throws when it is out of range.
    V clamp(V value) const;

protected:
    NumericalSchema(std::string description, bool isOptional, V defaultRawValue, Limit min, Limit max);
    void serializeCore(RawMap& document) const override;
    ValuePtr ValueOf(const RawValue& raw) const override;
};

// Takes float, double and signed whole numbers and holds them as double, so whole ones beyond 2^53
// may lose digits.
class NumberSchema final : public NumericalSchema<NumberSchema, NumberValue, double> {
public:
    static constexpr const char* NAME = "number";
    explicit NumberSchema(std::string description = "", bool isOptional = false, double defaultRawValue = 0,
                          Limit min = {}, Limit max = {})
        : NumericalSchema(std::move(description), isOptional, defaultRawValue, min, max) {}
};

// Takes the signed whole kinds and widens them to int64.
class IntegerSchema final : public NumericalSchema<IntegerSchema, IntegerValue, std::int64_t> {
public:
    static constexpr const char* NAME = "integer";
    explicit IntegerSchema(std::string description = "", bool isOptional = false, std::int64_t defaultRawValue = 0,
                           Limit min = {}, Limit max = {})
        : NumericalSchema(std::move(description), isOptional, defaultRawValue, min, max) {}
};

// Holds a bool but also takes signed whole numbers, 0 being false.
class BooleanSchema final : public PlainSchema<BooleanSchema, BooleanValue, bool> {
public:
    static constexpr const char* NAME = "boolean";
    explicit BooleanSchema(std::string description = "", bool isOptional = false, bool defaultRawValue = false)
        : PlainSchema(std::move(description), isOptional, defaultRawValue) {}
    bool Cast(const RawValue& target) const override;
    ValidateErrorPtr Validate(const RawValue& target) const override;

protected:
    void serializeCore(RawMap& document) const override;
    ValuePtr ValueOf(const RawValue& raw) const override;
};

// The plain type is optional because Cast turns null into an absent text.
class StringSchema final : public PlainSchema<StringSchema, StringValue, std::optional<std::string>> {
public:
    static constexpr const char* NAME = "string";
    // The default is an empty text; std::nullopt has to be passed for an absent one.
    explicit StringSchema(std::string description = "", bool isOptional = false,
                          std::optional<std::string> defaultRawValue = "")
        : PlainSchema(std::move(description), isOptional, std::move(defaultRawValue)) {}
    std::optional<std::string> Cast(const RawValue& target) const override;
    ValidateErrorPtr Validate(const RawValue& target) const override;

protected:
    void serializeCore(RawMap& document) const override;
    ValuePtr ValueOf(const RawValue& raw) const override;
};

// Derives from SimpleSchema directly, since its value object is made from the schema alone and
// holds no result of Cast.
class NullSchema final : public SimpleSchema<NullSchema, NullValue, RawValue> {
public:
    static constexpr const char* NAME = "null";
    explicit NullSchema(std::string description = "", bool isOptional = false, RawValue defaultRawValue = {})
        : SimpleSchema(std::move(description), isOptional, std::move(defaultRawValue)) {}
    /// Takes anything; Cast takes null only.
    std::shared_ptr<const NullValue> Parse(const RawValue&) const override {
        return std::make_shared<const NullValue>(This());
    }
    RawValue Cast(const RawValue& target) const override;
    ValidateErrorPtr Validate(const RawValue& target) const override;

protected:
    // The raw value is ignored, as Parse ignores its argument.
    ValuePtr ValueOf(const RawValue& raw) const override { return Parse(raw); }
};

// Accepts whatever it gets and passes it on unchanged. Arrays and objects fall back on an optional
// one where no schema was given.
class AnySchema final : public PlainSchema<AnySchema, AnyValue, RawValue> {
public:
    static constexpr const char* NAME = "any";
    explicit AnySchema(std::string description = "", bool isOptional = false, RawValue defaultRawValue = {})
        : PlainSchema(std::move(description), isOptional, std::move(defaultRawValue)) {}
    RawValue Cast(const RawValue& target) const override { return target; }
    ValidateErrorPtr Validate(const RawValue&) const override { return nullptr; }

protected:
    void serializeCore(RawMap& document) const override;
    // Disregards its argument, so the value is made from null.
    ValuePtr ValueOf(const RawValue&) const override { return Make({}); }
};

// Applies one schema to all elements of a list and limits their number, both bounds included.
class ArraySchema final : public SimpleSchema<ArraySchema, ArrayValue, std::optional<RawList>> {
public:
    static constexpr const char* NAME = "array";
    /// Without a maximum only empty lists fit.
    explicit ArraySchema(SchemaPtr item = nullptr, std::string description = "", bool isOptional = false,
                         Bound minItems = {}, Bound maxItems = {});
    std::shared_ptr<const ArrayValue> Parse(const RawValue& target) const override;
    std::optional<RawList> Cast(const RawValue& target) const override;
    ValidateErrorPtr Validate(const RawValue& target) const override;

    // The constructor puts an optional AnySchema in place of null; Walk and Validate dereference
    // it without a check.
    SchemaPtr Item;
    std::int64_t MinItems = 0, MaxItems = 0;

protected:
    void serializeCore(RawMap& document) const override;
    // Gives a value without a list, whatever the default, so indexing it throws a LookUpError.
    ValuePtr ValueOf(const RawValue&) const override {
        return std::make_shared<const ArrayValue>(This(), std::nullopt);
    }

private:
    // Shared by Parse and Cast: R is ValuePtr with ParseAsBase and RawValue with CastAsObj.
    // Defined in Schema.cpp, so it can be used only there.
    template <class R>
    std::vector<R> Walk(const RawValue& target, R (SchemaBase::*convert)(const RawValue&) const) const;
};

// Matches each key with a declared property first, then with the first fitting pattern, and last
// with the rule for additional properties. The number of entries is limited as well.
class ObjectSchema final : public SimpleSchema<ObjectSchema, ObjectValue, std::optional<RawMap>> {
public:
    static constexpr const char* NAME = "object";
    /// Patterns are found anywhere in a key. Without properties and patterns every key fits.
    explicit ObjectSchema(std::optional<SchemaMap> properties = {}, std::optional<SchemaMap> patterns = {},
                          std::string description = "", bool isOptional = false, bool allowAdditionalProperties = false,
                          Bound minProperties = {}, Bound maxProperties = {});
    std::shared_ptr<const ObjectValue> Parse(const RawValue& target) const override;
    std::optional<RawMap> Cast(const RawValue& target) const override;
    ValidateErrorPtr Validate(const RawValue& target) const override;

    const SchemaMap& Properties() const { return props_; }
    const SchemaMap& PatternProperties() const { return patterns_; }
    /// Throws LookUpError for a key that is no property and that not exactly one pattern matches.
    const SchemaPtr& operator[](std::string_view key) const;

    // Concerns keys that are neither declared nor matched by a pattern: they are taken as they are
    // or refused.
    bool AllowAdditionalProperties;
    // The constructor fills both, from the declared properties where no bound is given. One that
    // is emptied later no longer limits its side.
    Bound MinProperties, MaxProperties;

protected:
    void serializeCore(RawMap& document) const override;
    // Gives a value without entries; its operator[] then falls back on the defaults of optional
    // properties.
    ValuePtr ValueOf(const RawValue&) const override {
        return std::make_shared<const ObjectValue>(This(), std::nullopt);
    }

private:
    std::int64_t RequiredCount() const;
    const SchemaPtr* FindProperty(std::string_view key) const;
    /// The first pattern that matches, from `start` on; how many there are, when none does.
    std::size_t FindPattern(std::string_view key, std::size_t start = 0) const;
    // Converts the entries for Parse and Cast and applies the rules on missing, additional and too
    // many keys. Validate has its own loops.
    template <class R>
    std::vector<std::pair<std::string, R>> Walk(const RawMap& target,
                                                R (SchemaBase::*convert)(const RawValue&) const) const;

    // Vectors, not hash maps, so the declared order is kept; it decides which pattern wins and the
    // order of converted properties.
    SchemaMap props_, patterns_;
    // Compiled once in the constructor and parallel to patterns_: a change to one must be made to
    // the other, or FindPattern's index points at the wrong schema.
    std::vector<std::regex> expressions;  // of the patterns
};

}  // namespace Quon::Json
