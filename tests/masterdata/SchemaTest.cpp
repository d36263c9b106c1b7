#include "masterdata/schema/Schema.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "masterdata/schema/NumericalConvert.h"

using namespace Quon;
using namespace Quon::Json;
using Convert = Quon::Math::NumericalConvert;

namespace {

template <class Error = FormatError, class F>
std::string ErrorOf(F run) {
    try {
        run();
    } catch (const Error& error) {
        return error.what();
    }
    return "none";
}
const std::string ParseMark = "[Json parse error]\n", SchemaMark = "[Json schema parse error]\n";

SchemaPtr Integer(bool isOptional = false, std::int64_t value = 0) {
    return std::make_shared<IntegerSchema>("", isOptional, value);
}

}  // namespace

TEST(NumericalConvert, NarrowsAndNeverRefusesANumber) {
    EXPECT_EQ(Convert::ToByte(std::int32_t(300)), 44);
    EXPECT_EQ(Convert::ToByte(std::int8_t(-128)), 128);
    EXPECT_EQ(Convert::ToInt16(std::int32_t(40000)), -25536);
    EXPECT_EQ(Convert::ToInt32(std::uint32_t(4294967295u)), -1);
    EXPECT_EQ(Convert::ToUInt64(std::int8_t(-1)), 18446744073709551615ull);
    EXPECT_EQ(Convert::ToSByte(200.0), -56);
    EXPECT_EQ(Convert::ToSByte(1e10f), -1);
    EXPECT_EQ(Convert::ToByte(-1.5), 0);
    EXPECT_EQ(Convert::ToUInt16(std::nan("")), 0);
    EXPECT_EQ(Convert::ToInt32(-std::numeric_limits<float>::infinity()), INT32_MIN);
    EXPECT_EQ(Convert::ToInt64(1e30), INT64_MAX);
    EXPECT_EQ(Convert::ToUInt64(-3.0), 0u);
    EXPECT_EQ(Convert::ToDouble(std::uint64_t(~0ull)), std::ldexp(1, 64));
}

TEST(NumericalConvert, ReadsTexts) {
    EXPECT_EQ(Convert::ToInt32("12"), 12);
    EXPECT_EQ(Convert::ToSByte(" -128 "), -128);
    EXPECT_EQ(Convert::ToSingle("+2.5"), 2.5f);
    EXPECT_THROW(Convert::ToByte("256"), OverflowError);
    EXPECT_THROW(Convert::ToUInt32("-1"), OverflowError);
    for (const char* text : {"", "-", "1x", "+-1", "1.5"}) EXPECT_THROW(Convert::ToInt16(text), FormatError) << text;
    EXPECT_EQ(ErrorOf<CastError>([] { Convert::ToInt64("12"); }), "type is string");
    EXPECT_EQ(ErrorOf<CastError>([] { Convert::ToInt32(true); }), "type is bool");
    EXPECT_THROW(Convert::ToDouble({}), ArgumentError);
}

TEST(Schema, RefusesRangesThatContradictThemselves) {
    const SchemaMap two{{"a", Integer()}, {"b", Integer()}};
    EXPECT_EQ(
        ErrorOf([] { IntegerSchema("", false, 0, 5, 1); }), SchemaMark + "Numerical invalid range : min=5, max=1");
    EXPECT_EQ(ErrorOf([] { ArraySchema(nullptr, "", false, 1); }),
              SchemaMark + "範囲の定義が不正です : minItems=1, maxItems=0");
    EXPECT_EQ(ErrorOf([&] { ObjectSchema(two, {}, "", false, false, 1); }),
              SchemaMark + "Invalid range : min=1, props_count_min=2");
    EXPECT_EQ(ErrorOf([&] { ObjectSchema(two, SchemaMap(), "", false, false, {}, 3); }),
              SchemaMark + "Invalid range : max=3, props_count_min=2, props_count_max=2");
    EXPECT_NO_THROW(ObjectSchema(two, SchemaMap(), "", false, true, {}, 3));
    EXPECT_NO_THROW(ObjectSchema(two, SchemaMap{{"^x", Integer()}}, "", false, false, {}, 3));
}

TEST(Schema, WritesItselfAndReadsItsKind) {
    const auto integer = std::make_shared<IntegerSchema>("how many", false, 0, 10);
    EXPECT_EQ(integer->DefaultRawValue, 10);
    EXPECT_EQ(integer->DefaultValue()->Value, 0);
    const RawMap expected{
        {"type", "integer"}, {"description", "how many"}, {"minimum", std::int64_t(10)}, {"default", std::int64_t(10)}};
    EXPECT_EQ(SchemaBase::Serialize(integer), RawValue(expected));
    const RawMap limited{
        {"type", "integer"}, {"minimum", std::int64_t(1)}, {"maximum", std::int64_t(20)}, {"default", std::int64_t(1)}};
    EXPECT_EQ(SchemaBase::Serialize(std::make_shared<IntegerSchema>("", false, 0, 1, 20)), RawValue(limited));

    const RawMap plain{{"type", "integer"}};
    const auto whole = [](std::int64_t value) { return RawValue(value); };
    const auto guild = [](Bound min, Bound max, bool isOpen) {
        return std::make_shared<ObjectSchema>(
            SchemaMap{{"id", Integer()}, {"n", Integer(true)}}, SchemaMap(), "", false, isOpen, min, max);
    };
    const RawMap members{{"id", plain}, {"n", RawMap{{"type", "integer"}, {"optional", true}}}};
    const std::pair<SchemaPtr, RawMap> written[] = {
        {std::make_shared<StringSchema>("", false, "x"), {{"type", "string"}, {"default", "x"}}},
        {std::make_shared<StringSchema>(), {{"type", "string"}}},
        {std::make_shared<BooleanSchema>("", true, true), {{"type", "boolean"}, {"optional", true}, {"default", true}}},
        {std::make_shared<AnySchema>("", false, 2.5), {{"type", "any"}, {"default", 2.5}}},
        {std::make_shared<ArraySchema>(Integer(), "", false, 1, 3),
         {{"type", "array"}, {"items", plain}, {"minItems", whole(1)}, {"maxItems", whole(3)}}},
        {guild(2, 5, true),
         {{"type", "object"},
          {"properties", members},
          {"additionalProperties", true},
          {"minProperties", whole(2)},
          {"maxProperties", whole(5)}}},
        {guild(1, 2, true),
         {{"type", "object"}, {"properties", members}, {"additionalProperties", true}, {"maxProperties", whole(2)}}},
        {guild(2, 2, false), {{"type", "object"}, {"properties", members}}}};
    for (const auto& [schema, document] : written) EXPECT_EQ(SchemaBase::Serialize(schema), RawValue(document));
    EXPECT_THROW(SchemaBase::Serialize(nullptr), ArgumentError);

    const auto object = std::make_shared<ObjectSchema>();
    const RawMap any{{"type", "any"}, {"optional", true}};
    const RawMap document{{"type", "object"}, {"patternProperties", RawMap{{"^", any}}}};
    EXPECT_EQ(SchemaBase::Serialize(object), RawValue(document));

    for (const char* kind : {"number", "integer", "boolean", "string", "null", "any", "object", "array"})
        EXPECT_EQ(*SchemaBase::Serialize(SchemaBase::Deserialize(RawMap{{"type", kind}, {"minimum", 3.0}}))
                       .As<RawMap>()
                       ->Find("type"),
                  RawValue(kind));
    EXPECT_EQ(SchemaBase::Deserialize(RawMap{{"minimum", 1}}), nullptr);
    EXPECT_EQ(SchemaBase::Deserialize(RawMap{{"type", RawValue()}}), nullptr);
    EXPECT_EQ(SchemaBase::Deserialize(3), nullptr);
    EXPECT_EQ(ErrorOf([] { SchemaBase::Deserialize(RawList()); }), SchemaMark + "OneOf定義は未対応です");
    EXPECT_EQ(ErrorOf([] {
                  SchemaBase::Deserialize(RawMap{{"type", "date"}});
              }),
              SchemaMark + "Unsupported schema type. [date]");
}

TEST(Schema, CastsSimpleValues) {
    const auto integer = std::make_shared<IntegerSchema>("", false, 0, std::nullopt, 10);
    EXPECT_EQ(ErrorOf([&] { integer->Cast(std::int32_t(11)); }),
              ParseMark + "Range error : out of maximum. max=10, value=11");
    EXPECT_EQ(integer->Cast(std::int64_t(11)), 11);
    EXPECT_EQ(integer->Validate(std::int64_t(11))->Message, "Target value is out of range");
    EXPECT_EQ(ErrorOf([&] { integer->Cast(1.5); }), ParseMark + "Cast error : 1.5 -> int64");
    EXPECT_EQ(integer->Validate(1.0)->Message, "Invalid type");
    const auto number = std::make_shared<NumberSchema>("", false, 0, -1.5, 2.0);
    EXPECT_EQ(ErrorOf([&] { number->Cast(std::int32_t(-2)); }),
              ParseMark + "Range error : out of minimum. min=-1.5, value=-2");
    for (const double inside : {-1.5, 0.0, 2.0}) EXPECT_EQ(number->Validate(inside), nullptr) << inside;
    for (const double outside : {-1.6, 2.1, std::nan("")})
        EXPECT_EQ(number->Validate(outside)->Message, "Target value is out of range") << outside;
    EXPECT_EQ(number->Validate("2")->Message, "Invalid type");

    const auto boolean = std::make_shared<BooleanSchema>();
    EXPECT_FALSE(boolean->Cast(std::int16_t(0)));
    EXPECT_TRUE(boolean->Cast(std::int8_t(-1)));
    EXPECT_EQ(ErrorOf([&] { boolean->Cast("true"); }), ParseMark + "Cast error : true -> bool");
    EXPECT_EQ(boolean->Validate(std::int16_t(1)), nullptr);
    EXPECT_EQ(boolean->Validate(1.0)->Message, "Invalid type");

    const auto null = std::make_shared<NullSchema>();
    EXPECT_EQ(null->Parse(5)->ValueAsObject(), RawValue());
    EXPECT_EQ(ErrorOf([&] { null->Cast(5); }), ParseMark + "Cast error : 5 -> null");
    EXPECT_EQ(null->Validate({}), nullptr);
    EXPECT_EQ(null->Validate(0)->Message, "Invalid type");
    EXPECT_EQ(std::make_shared<StringSchema>()->Cast({}), std::nullopt);
    EXPECT_THROW(std::make_shared<StringSchema>()->Cast(5), CastError);
}

TEST(Schema, ListsAreCounted) {
    const auto array = std::make_shared<ArraySchema>();
    EXPECT_EQ(array->Parse(RawList())->Value->size(), 0u);
    EXPECT_EQ(ErrorOf([&] { array->Parse(RawList{1}); }),
              ParseMark + "最大要素数を上回っています : maxItems=0, value.Count=1");
    EXPECT_EQ(array->Validate(RawMap())->Message, "Invalid type");
    const auto numbers = std::make_shared<ArraySchema>(Integer(), "", false, 1, 2);
    EXPECT_EQ(numbers->Validate(RawList{1, "x"})->InnerError->Message, "Invalid type");
    const auto value = numbers->Parse(RawList{7, std::int8_t(8)});
    EXPECT_EQ((*value)[1]->ValueAsObject(), RawValue(std::int64_t(8)));
    EXPECT_EQ(value->ValueAsObject(), RawValue(RawList{std::int64_t(7), std::int64_t(8)}));
    EXPECT_THROW((*value)[2], LookUpError);
    EXPECT_THROW((*value)[-1], LookUpError);
    EXPECT_EQ(ErrorOf([&] { numbers->Cast(RawList()); }),
              ParseMark + "最小要素数を下回っています : minItems=1, value.Count=0");
    for (const std::size_t count : {0, 1, 2, 3})
        EXPECT_EQ(numbers->Validate(RawList(count, RawValue(1))) == nullptr, count == 1 || count == 2) << count;
}

TEST(Schema, ObjectsFillInWhatIsOptional) {
    const auto schema = std::make_shared<ObjectSchema>(SchemaMap{{"n", Integer(true, 7)}, {"id", Integer()}});
    const auto value = schema->Parse(RawMap{{"id", 1}});
    EXPECT_EQ(value->Value->size(), 1u);
    EXPECT_EQ((*value)["n"]->ValueAsObject(), RawValue(std::int64_t(7)));
    EXPECT_EQ((*value)["id"]->ValueAsObject(), RawValue(std::int64_t(1)));
    EXPECT_THROW((*value)["other"], LookUpError);
    EXPECT_THROW(schema->Parse(RawMap{{"n", 1}}), LookUpError);
    EXPECT_EQ(ErrorOf([&] {
                  schema->Cast(RawMap{{"id", 1}, {"x", 2}});
              }),
              ParseMark + "スキーマに準じていません : ( 不正な追加プロパティ : x )");
    EXPECT_EQ(schema->Validate(RawMap{{"id", "a"}})->InnerError->Message, "Invalid type");
    EXPECT_EQ(schema->Validate(RawMap{{"id", 1}, {"n", "a"}})->InnerError->Message, "Invalid type");
    EXPECT_EQ(schema->Validate(RawMap{{"n", 1}})->Message, "Property is not found : id");
    EXPECT_EQ(schema->Validate(RawMap{{"id", 1}, {"x", 2}})->Message, "Invalid additional property : x");
    EXPECT_EQ(schema->Validate(RawMap{{"id", 1}, {"n", 2}}), nullptr);
    EXPECT_EQ(schema->Parse({}), nullptr);

    const auto open = std::make_shared<ObjectSchema>(SchemaMap{{"id", Integer()}}, SchemaMap(), "", false, true, 2, 3);
    RawMap data;
    for (const char* key : {"id", "b", "c", "d"}) {
        data.emplace_back(key, 1);
        const bool fits = data.size() == 2 || data.size() == 3;
        EXPECT_EQ(open->Validate(data) == nullptr, fits) << data.size();
        EXPECT_EQ(ErrorOf([&] { open->Cast(data); }) == "none", fits) << data.size();
    }
}

TEST(Schema, PatternsTakeTheOtherKeys) {
    const auto schema = std::make_shared<ObjectSchema>(
        SchemaMap{{"id", Integer()}}, SchemaMap{{"^x", Integer()}, {"y$", std::make_shared<StringSchema>()}}, "", false,
        true, std::nullopt, 4);
    const RawMap data{{"x1", std::int8_t(5)}, {"id", 1}, {"by", "t"}, {"z", 2.5}};
    const RawMap expected{{"id", std::int64_t(1)}, {"x1", std::int64_t(5)}, {"by", "t"}, {"z", 2.5}};
    EXPECT_EQ(schema->Cast(data), expected);
    EXPECT_EQ(schema->Parse(data)->ValueAsObject(), RawValue(expected));
    EXPECT_EQ(schema->Validate(data), nullptr);
    EXPECT_EQ(schema->Validate(RawMap{{"id", 1}, {"x", 1}})->Message, "Property is not found : y$");
    EXPECT_THROW((*schema)["xy"], LookUpError);  // two match
    EXPECT_EQ((*schema)["x"], schema->PatternProperties()[0].second);
}
