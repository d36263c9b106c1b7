/*
 * Checks and converts trees of plain values against trees of schemas, and turns schemas into
 * documents. Parse and Cast share one path: containers walk their elements and call the child
 * schemas through a member pointer, ParseAsBase for value objects or CastAsObj for plain values,
 * and the first misfit throws. Validate is a separate path that returns a chain of errors instead,
 * and its rules differ in places from those of Cast, so a change to one has to be weighed against
 * the other. The constructors settle limits and defaults, on which the later calls rely.
 */
#include "masterdata/schema/Schema.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "masterdata/schema/NumericalConvert.h"

namespace Quon::Json {

namespace {

/// What is no number lies below all numbers.
bool IsBelow(double a, double b) { return std::isnan(a) ? !std::isnan(b) : a < b; }
// Lets the numerical template compare either type by the same name, without sending int64 through
// double, which would lose digits beyond 2^53.
bool IsBelow(std::int64_t a, std::int64_t b) { return a < b; }

// Unsigned kinds do not count, so a uint8 of 5 is refused by the schemas that ask here, although
// NumericalConvert could convert it.
bool IsSignedInteger(const RawValue& value) {
    return value.As<std::int64_t>() || value.As<std::int32_t>() || value.As<std::int16_t>() || value.As<std::int8_t>();
}

/// Which numbers a schema takes, and how.
template <class V>
struct Taken;
// Takes floating and signed whole numbers; bool, text and unsigned kinds are refused before
// Convert could see them.
template <>
struct Taken<double> {
    static constexpr const char* Name = "double";
    static bool Accepts(const RawValue& value) {
        return value.As<double>() || value.As<float>() || IsSignedInteger(value);
    }
    static double Convert(const RawValue& value) { return Math::NumericalConvert::ToDouble(value); }
};
// Floating numbers are refused even when whole: 3.0 is no int64 here.
template <>
struct Taken<std::int64_t> {
    static constexpr const char* Name = "int64";
    static bool Accepts(const RawValue& value) { return IsSignedInteger(value); }
    static std::int64_t Convert(const RawValue& value) { return Math::NumericalConvert::ToInt64(value); }
};

// Ends in a FormatError, unlike Expect below, which reports a wrong kind as a CastError.
[[noreturn]] void RefuseCast(const RawValue& target, const char* kind) {
    SchemaBase::JsonParseError(fmt::format("Cast error : {} -> {}", target.Text(), kind));
}

// Demands exactly the alternative T and converts nothing: an int32 does not pass as int64. The
// result refers into `value`, so it must not outlive it.
template <class T>
const T& Expect(const RawValue& value) {
    if (const T* found = value.As<T>()) return *found;
    throw CastError("type is " + std::string(value.KindName()));
}

}  // namespace

// --- all kinds

void SchemaBase::SchemaParseError(const std::string& message) {
    throw FormatError("[Json schema parse error]\n" + message);
}
void SchemaBase::JsonParseError(const std::string& message) { throw FormatError("[Json parse error]\n" + message); }

ValidateErrorPtr SchemaBase::MakeValidateError(std::string message, ValidateErrorPtr innerError) {
    return std::make_unique<ValidateError>(std::move(message), std::move(innerError));
}

// Writes what is common to all kinds first and leaves the rest to the schema's own serializeCore.
// Settings at their defaults are left out, so a plain required string schema gives just {"type":
// "string"}. Containers call this again for their children.
RawValue SchemaBase::Serialize(const SchemaPtr& schema) {
    if (!schema) throw ArgumentError("there is no schema");
    RawMap document{{"type", std::string(schema->KindName())}};
    if (!schema->Description.empty()) document.emplace_back("description", schema->Description);
    if (schema->IsOptional) document.emplace_back("optional", true);
    schema->serializeCore(document);
    return document;
}

namespace {
// Each schema starts with its constructor's defaults. A new kind needs a line here, or Deserialize
// reports it as unsupported.
std::shared_ptr<SchemaBase> MakeSchema(const std::string& name) {
    if (name == NumberSchema::NAME) return std::make_shared<NumberSchema>();
    if (name == IntegerSchema::NAME) return std::make_shared<IntegerSchema>();
    if (name == BooleanSchema::NAME) return std::make_shared<BooleanSchema>();
    if (name == StringSchema::NAME) return std::make_shared<StringSchema>();
    if (name == NullSchema::NAME) return std::make_shared<NullSchema>();
    if (name == AnySchema::NAME) return std::make_shared<AnySchema>();
    if (name == ObjectSchema::NAME) return std::make_shared<ObjectSchema>();
    if (name == ArraySchema::NAME) return std::make_shared<ArraySchema>();
    return nullptr;
}
}  // namespace

// A list throws a FormatError, while another non-map, a missing type or a null type gives nullptr.
// A type that is no string throws a CastError from Expect, and an unknown name a FormatError.
SchemaPtr SchemaBase::Deserialize(const RawValue& document) {
    if (document.As<RawList>()) SchemaParseError("OneOf定義は未対応です");
    const RawMap* map = document.As<RawMap>();
    const RawValue* type = map ? map->Find("type") : nullptr;
    if (!type || type->IsNull()) return nullptr;
    const auto& name = Expect<std::string>(*type);
    const auto schema = MakeSchema(name);
    if (!schema) SchemaParseError("Unsupported schema type. [" + name + "]");
    // Called while the schema is still mutable, before it is handed out as a SchemaPtr.
    schema->deserializeCore(*map);
    return schema;
}

// --- numbers

template <class Self, class VT, class V>
NumericalSchema<Self, VT, V>::NumericalSchema(std::string description, bool isOptional, V defaultRawValue, Limit min,
                                              Limit max)
    : PlainSchema<Self, VT, V>(std::move(description), isOptional, defaultRawValue), Minimum(min), Maximum(max) {
    // Limits in the wrong order are refused before the default is touched, since no value could
    // satisfy both. Equal limits are fine and leave one value.
    if (min && max && IsBelow(*max, *min))
        this->SchemaParseError(fmt::format("Numerical invalid range : min={}, max={}", *min, *max));
    // Moves the typed default into the range: with a minimum of 5 a default of 0 becomes 5. The
    // base has stored its own copy by now, so DefaultRawValueAsObject still holds 0.
    V& value = this->DefaultRawValue;
    if (min && IsBelow(value, *min)) value = *min;
    if (max && IsBelow(*max, value)) value = *max;
}

// Both limits belong to the range. NaN counts as below every number, so it fails when there is a
// minimum but passes when there is just a maximum.
template <class Self, class VT, class V>
bool NumericalSchema<Self, VT, V>::checkRange(V value) const {
    return !(Minimum && IsBelow(value, *Minimum)) && !(Maximum && IsBelow(*Maximum, value));
}

// Does not move the value to a limit as its name suggests: it comes back unchanged or a
// FormatError is thrown.
template <class Self, class VT, class V>
V NumericalSchema<Self, VT, V>::clamp(V value) const {
    if (Minimum && IsBelow(value, *Minimum))
        this->JsonParseError(fmt::format("Range error : out of minimum. min={}, value={}", *Minimum, value));
    if (Maximum && IsBelow(*Maximum, value))
        this->JsonParseError(fmt::format("Range error : out of maximum. max={}, value={}", *Maximum, value));
    return value;
}

template <class Self, class VT, class V>
V NumericalSchema<Self, VT, V>::Cast(const RawValue& target) const {
    // A value that already has the type V is returned at once, without passing through clamp. The
    // range is checked for converted ones: with a maximum of 10, an int32 of 50 throws here while
    // an int64 of 50 is returned by an IntegerSchema.
    if (const V* exact = target.template As<V>()) return *exact;
    if (!Taken<V>::Accepts(target)) RefuseCast(target, Taken<V>::Name);
    return clamp(Taken<V>::Convert(target));
}

// Checks the range for each accepted kind, also for values that already are of type V, which Cast
// returns unchecked.
template <class Self, class VT, class V>
ValidateErrorPtr NumericalSchema<Self, VT, V>::Validate(const RawValue& target) const {
    if (!Taken<V>::Accepts(target)) return this->MakeValidateError("Invalid type");
    if (!checkRange(Taken<V>::Convert(target))) return this->MakeValidateError("Target value is out of range");
    return nullptr;
}

template <class Self, class VT, class V>
void NumericalSchema<Self, VT, V>::serializeCore(RawMap& document) const {
    if (Minimum) document.emplace_back("minimum", *Minimum);
    if (Maximum) document.emplace_back("maximum", *Maximum);
    // Tests the default after the constructor moved it into the range, so a minimum of 5 with no
    // default given writes 5.
    if (this->DefaultRawValue != 0) document.emplace_back("default", this->DefaultRawValue);
}

// Expects exactly V and checks no range. The default satisfies this, as it was stored from a V.
template <class Self, class VT, class V>
ValuePtr NumericalSchema<Self, VT, V>::ValueOf(const RawValue& raw) const {
    return this->Make(Expect<V>(raw));
}

// The member templates are defined in this file, so other files can link to them only through
// these instantiations. A further numerical schema needs its own line here and its own Taken.
template class NumericalSchema<NumberSchema, NumberValue, double>;
template class NumericalSchema<IntegerSchema, IntegerValue, std::int64_t>;

// --- truth values, texts and what may be anything

bool BooleanSchema::Cast(const RawValue& target) const {
    // Signed whole numbers count as true unless they are 0, so -1 and 5 are both true. Texts,
    // floating and unsigned numbers are refused.
    if (const bool* exact = target.As<bool>()) return *exact;
    if (!IsSignedInteger(target)) RefuseCast(target, "bool");
    return Math::NumericalConvert::ToInt64(target) != 0;
}

// Accepts the same kinds as Cast.
ValidateErrorPtr BooleanSchema::Validate(const RawValue& target) const {
    return target.As<bool>() || IsSignedInteger(target) ? nullptr : MakeValidateError("Invalid type");
}

void BooleanSchema::serializeCore(RawMap& document) const {
    if (DefaultRawValue) document.emplace_back("default", true);
}

ValuePtr BooleanSchema::ValueOf(const RawValue& raw) const { return Make(Expect<bool>(raw)); }

std::optional<std::string> StringSchema::Cast(const RawValue& target) const {
    // Null becomes an absent text, although Validate refuses null. Numbers are not turned into
    // text but throw a CastError.
    if (target.IsNull()) return std::nullopt;
    return Expect<std::string>(target);
}

ValidateErrorPtr StringSchema::Validate(const RawValue& target) const {
    return target.As<std::string>() ? nullptr : MakeValidateError("Invalid type");
}

void StringSchema::serializeCore(RawMap& document) const {
    // An absent default and an empty one both go unwritten, so the document does not tell them
    // apart.
    if (DefaultRawValue && !DefaultRawValue->empty()) document.emplace_back("default", *DefaultRawValue);
}

// Goes through Cast so that a null raw value gives a value without text instead of an error.
ValuePtr StringSchema::ValueOf(const RawValue& raw) const { return Make(Cast(raw)); }

RawValue NullSchema::Cast(const RawValue& target) const {
    if (!target.IsNull()) RefuseCast(target, "null");
    return {};
}

ValidateErrorPtr NullSchema::Validate(const RawValue& target) const {
    return target.IsNull() ? nullptr : MakeValidateError("Invalid type");
}

void AnySchema::serializeCore(RawMap& document) const {
    if (!DefaultRawValue.IsNull()) document.emplace_back("default", DefaultRawValue);
}

// --- lists

ArraySchema::ArraySchema(SchemaPtr item, std::string description, bool isOptional, Bound minItems, Bound maxItems)
    : SimpleSchema(std::move(description), isOptional, std::nullopt),
      Item(item ? std::move(item) : std::make_shared<AnySchema>("", true)),
      MinItems(minItems.value_or(0)),
      MaxItems(maxItems.value_or(0)) {
    // A missing maximum counts as 0, so a minimum of 2 given alone is refused, because 0 < 2.
    if (MinItems < 0 || MaxItems < 0 || MaxItems < MinItems)
        SchemaParseError(fmt::format("範囲の定義が不正です : minItems={}, maxItems={}", MinItems, MaxItems));
}

// Runs each element through the item schema; the member pointer still dispatches virtually, so the
// item's own kind decides. The count is checked after the conversions, so a bad element is
// reported before a wrong length. Null is no list and throws a CastError.
template <class R>
std::vector<R> ArraySchema::Walk(const RawValue& target, R (SchemaBase::*convert)(const RawValue&) const) const {
    std::vector<R> list;
    for (const RawValue& element : Expect<RawList>(target)) list.push_back(((*Item).*convert)(element));
    const auto count = static_cast<std::int64_t>(list.size());
    if (count < MinItems)
        JsonParseError(fmt::format("最小要素数を下回っています : minItems={}, value.Count={}", MinItems, count));
    if (count > MaxItems)
        JsonParseError(fmt::format("最大要素数を上回っています : maxItems={}, value.Count={}", MaxItems, count));
    return list;
}

// Each element becomes a value object of its own; unlike an object schema, this one does not take
// null.
std::shared_ptr<const ArrayValue> ArraySchema::Parse(const RawValue& target) const {
    return std::make_shared<const ArrayValue>(This(), Walk(target, &SchemaBase::ParseAsBase));
}

std::optional<RawList> ArraySchema::Cast(const RawValue& target) const { return Walk(target, &SchemaBase::CastAsObj); }

// Stops at the first bad element and wraps its error with the index. For [[1, "x"]] against lists
// of integers the chain reads element 0, element 1, Invalid type. The length is checked last.
ValidateErrorPtr ArraySchema::Validate(const RawValue& target) const {
    const RawList* list = target.As<RawList>();
    if (!list) return MakeValidateError("Invalid type");
    for (std::size_t i = 0; i < list->size(); ++i)
        if (auto error = Item->Validate((*list)[i]))
            return MakeValidateError(fmt::format("Invalid element : {}", i), std::move(error));
    const auto count = static_cast<std::int64_t>(list->size());
    return count < MinItems || count > MaxItems ? MakeValidateError("List count is out of range") : nullptr;
}

// Serializes the item schema recursively. A limit of 0 is left out, as that is what the
// constructor assumes for a missing one.
void ArraySchema::serializeCore(RawMap& document) const {
    document.emplace_back("items", Serialize(Item));
    if (MinItems > 0) document.emplace_back("minItems", MinItems);
    if (MaxItems > 0) document.emplace_back("maxItems", MaxItems);
}

// --- maps

ObjectSchema::ObjectSchema(std::optional<SchemaMap> properties, std::optional<SchemaMap> patterns,
                           std::string description, bool isOptional, bool allowAdditionalProperties,
                           Bound minProperties, Bound maxProperties)
    : SimpleSchema(std::move(description), isOptional, std::nullopt),
      AllowAdditionalProperties(allowAdditionalProperties) {
    // "^" matches each key, so every one finds an optional AnySchema. A map that is given but
    // empty counts as given and adds no such pattern.
    if (!properties && !patterns) patterns = SchemaMap{{"^", std::make_shared<AnySchema>("", true)}};
    if (properties) props_ = std::move(*properties);
    if (patterns) patterns_ = std::move(*patterns);
    // Must follow the order of patterns_, as FindPattern's result indexes both. An invalid pattern
    // makes std::regex throw here.
    for (const auto& [pattern, schema] : patterns_) expressions.emplace_back(pattern);

    // Needs props_ to be filled already. One required and one optional property give required = 1
    // and declared = 2, so without explicit bounds the range is 1 to 2.
    const std::int64_t required = RequiredCount(), declared = static_cast<std::int64_t>(props_.size());
    const std::int64_t min = minProperties.value_or(required), max = maxProperties.value_or(declared);
    MinProperties = min;
    MaxProperties = max;
    // A minimum below the number of required properties would contradict them, as those have to be
    // present anyway.
    if (min < required) SchemaParseError(fmt::format("Invalid range : min={}, props_count_min={}", min, required));
    if (max < min) SchemaParseError(fmt::format("Invalid range : min={}, max={}", min, max));
    // Patterns or additional properties can let in more keys than are declared, so the checks
    // against `declared` apply only without both.
    if (allowAdditionalProperties || !patterns_.empty()) return;
    const auto refuse = [&](const char* which, std::int64_t bound) {
        SchemaParseError(fmt::format(
            "Invalid range : {}={}, props_count_min={}, props_count_max={}", which, bound, required, declared));
    };
    if (min > declared) refuse("min", min);
    if (max > declared) refuse("max", max);
}

// Dereferences each property's schema, so props_ must hold no null pointers.
std::int64_t ObjectSchema::RequiredCount() const {
    return std::ranges::count_if(props_, [](const auto& property) { return !property.second->IsOptional; });
}

// The pointer refers into props_ and is null when the key is not declared.
const SchemaPtr* ObjectSchema::FindProperty(std::string_view key) const {
    const auto found = std::ranges::find(props_, key, &SchemaMap::value_type::first);
    return found == props_.end() ? nullptr : &found->second;
}

// Stops at the end when nothing matches, so the result must be compared with the number of
// patterns before it is used as an index. `start` may equal that number.
std::size_t ObjectSchema::FindPattern(std::string_view key, std::size_t start) const {
    while (start < expressions.size() && !std::regex_search(key.begin(), key.end(), expressions[start])) ++start;
    return start;
}

// A declared property wins without a look at the patterns. Otherwise the second search, starting
// after the first hit, must come to the end: with "^a" and "b$" the key "ab" matches twice and
// throws, whereas Walk takes the first match.
const SchemaPtr& ObjectSchema::operator[](std::string_view key) const {
    if (const SchemaPtr* property = FindProperty(key)) return *property;
    const std::size_t pattern = FindPattern(key);
    if (pattern == patterns_.size() || FindPattern(key, pattern + 1) != patterns_.size())
        throw LookUpError("no or several schemas for the key " + std::string(key));
    return patterns_[pattern].second;
}

// Converts the declared properties first, in the schema's order, then the remaining keys in the
// order of the data. For a schema that declares only a, {b, a} thus comes out as a, b. Absent
// optional properties are left out and not filled with their defaults; a missing required one
// throws a LookUpError.
template <class R>
std::vector<std::pair<std::string, R>> ObjectSchema::Walk(const RawMap& target,
                                                          R (SchemaBase::*convert)(const RawValue&) const) const {
    std::vector<std::pair<std::string, R>> map;
    for (const auto& [name, schema] : props_) {
        const RawValue* value = target.Find(name);
        if (!value && schema->IsOptional) continue;
        if (!value) throw LookUpError("the property " + name + " is missing");
        map.emplace_back(name, ((*schema).*convert)(*value));
    }
    for (const auto& [key, value] : target) {
        // Declared keys were handled above; without this skip they would be added twice or refused
        // as additional.
        if (FindProperty(key)) continue;
        const std::size_t pattern = FindPattern(key);
        if (pattern == patterns_.size() && !AllowAdditionalProperties)
            JsonParseError("スキーマに準じていません : ( 不正な追加プロパティ : " + key + " )");
        // Additional keys that no pattern matches are taken as they are by a fresh AnySchema.
        const SchemaPtr schema =
            pattern < patterns_.size() ? patterns_[pattern].second : std::make_shared<AnySchema>("", true);
        map.emplace_back(key, ((*schema).*convert)(value));
    }
    // Counts the converted entries, so absent optional properties do not count towards the
    // minimum.
    const auto count = static_cast<std::int64_t>(map.size());
    if (MinProperties && count < *MinProperties)
        JsonParseError(
            fmt::format("最小要素数を下回っています : MinProperties={}, value.Count={}", *MinProperties, count));
    if (MaxProperties && count > *MaxProperties)
        JsonParseError(
            fmt::format("最大要素数を上回っています : MaxProperties={}, value.Count={}", *MaxProperties, count));
    return map;
}

std::shared_ptr<const ObjectValue> ObjectSchema::Parse(const RawValue& target) const {
    // Null is let through as a null pointer, not as an ObjectValue without entries; callers must
    // check before they use it.
    if (target.IsNull()) return nullptr;
    return std::make_shared<const ObjectValue>(This(), Walk(Expect<RawMap>(target), &SchemaBase::ParseAsBase));
}

std::optional<RawMap> ObjectSchema::Cast(const RawValue& target) const {
    // Null stays an absent map, in line with Parse, though Validate calls it an invalid type.
    if (target.IsNull()) return std::nullopt;
    auto entries = Walk(Expect<RawMap>(target), &SchemaBase::CastAsObj);
    // `entries` is not used again, so its strings and nested values are moved instead of copied.
    return RawMap(std::make_move_iterator(entries.begin()), std::make_move_iterator(entries.end()));
}

ValidateErrorPtr ObjectSchema::Validate(const RawValue& target) const {
    const RawMap* map = target.As<RawMap>();
    if (!map) return MakeValidateError("Invalid type");
    const auto wrap = [](const std::string& name, ValidateErrorPtr error) {
        return MakeValidateError("Invalid property : " + name, std::move(error));
    };

    // One flag for each pattern, set when a key finds it first. A key that matches two patterns
    // marks only the earlier one.
    std::vector<bool> isHit(patterns_.size());
    for (const auto& [key, value] : *map) {
        if (FindProperty(key)) continue;
        // Same choice as in Walk: the first matching pattern decides.
        const std::size_t pattern = FindPattern(key);
        if (pattern < patterns_.size()) {
            if (auto error = patterns_[pattern].second->Validate(value)) return wrap(key, std::move(error));
            isHit[pattern] = true;
        } else if (!AllowAdditionalProperties) {
            return MakeValidateError("Invalid additional property : " + key);
        }
    }
    // A pattern whose schema is not optional needs at least one key, a demand that Walk does not
    // make.
    for (std::size_t i = 0; i < patterns_.size(); ++i)
        if (!isHit[i] && !patterns_[i].second->IsOptional)
            return MakeValidateError("Property is not found : " + patterns_[i].first);
    // Declared properties come after the other keys, so an error in an undeclared key is reported
    // first.
    for (const auto& [name, schema] : props_) {
        const RawValue* value = map->Find(name);
        if (!value && !schema->IsOptional) return MakeValidateError("Property is not found : " + name);
        if (!value) continue;
        if (auto error = schema->Validate(*value)) return wrap(name, std::move(error));
    }
    // Counts the entries of the data itself, duplicates included.
    const auto count = static_cast<std::int64_t>(map->size());
    const bool isOutside = (MinProperties && count < *MinProperties) || (MaxProperties && count > *MaxProperties);
    return isOutside ? MakeValidateError("Properties count is out of range.") : nullptr;
}

void ObjectSchema::serializeCore(RawMap& document) const {
    // Serializes each child under its name or pattern and skips an empty map altogether.
    const auto add = [&](const char* key, const SchemaMap& schemas) {
        if (schemas.empty()) return;
        RawMap map;
        for (const auto& [name, schema] : schemas) map.emplace_back(name, Serialize(schema));
        document.emplace_back(key, std::move(map));
    };
    add("properties", props_);
    add("patternProperties", patterns_);
    // The bounds below are written only along with additional properties.
    if (!AllowAdditionalProperties) return;
    document.emplace_back("additionalProperties", true);
    // A minimum equal to the number of required properties is what the constructor would assume
    // anyway, so it is left out.
    if (MinProperties && *MinProperties > RequiredCount()) document.emplace_back("minProperties", *MinProperties);
    if (MaxProperties) document.emplace_back("maxProperties", *MaxProperties);
}

// --- values

RawValue ToRaw(const ValueMap& values) {
    RawMap map;
    for (const auto& [key, value] : values) map.emplace_back(key, value ? value->ValueAsObject() : RawValue());
    return map;
}

// Null pointers become nulls, so that the other elements keep their positions.
RawValue ToRaw(const ValueList& values) {
    RawList list;
    for (const ValuePtr& value : values) list.push_back(value ? value->ValueAsObject() : RawValue());
    return list;
}

// Hands over to the schema's protected ValueOf, which SchemaBase opens to this class as a friend.
ValuePtr ValueBase::CreateFromRawValue(const SchemaPtr& schema, const RawValue& raw) {
    if (!schema) throw ArgumentError("type");
    return schema->ValueOf(raw);
}

// Asks the schema first, so a key it knows no single schema for throws even before Value is
// searched. An absent optional property gives its schema's default; an absent required one throws
// a LookUpError. An ObjectValue without entries behaves as if each key were absent.
ValuePtr ObjectValue::operator[](std::string_view key) const {
    const SchemaPtr& schema = (*SchemaType)[key];
    if (Value) {
        const auto found = std::ranges::find(*Value, key, &ValueMap::value_type::first);
        if (found != Value->end()) return found->second;
    }
    if (!schema->IsOptional) throw LookUpError("the property " + std::string(key) + " is missing");
    return schema->DefaultRawValueAsBase();
}

ValuePtr ArrayValue::operator[](std::int64_t index) const {
    // The index is signed, so negative ones must be refused before the cast to size_t would turn
    // them into huge numbers.
    if (!Value || index < 0 || index >= static_cast<std::int64_t>(Value->size()))
        throw LookUpError("there is no element " + std::to_string(index));
    return (*Value)[static_cast<std::size_t>(index)];
}

}  // namespace Quon::Json
