#pragma once

#include "masterdata/schema/RawValue.h"

namespace Quon::Math {

/// Turns a number of any kind, or one written as text, into one type. A number is never refused: whole ones keep their
/// low bits, floating ones take the nearest limit. Throws CastError for what is no number, FormatError and
/// OverflowError for texts.
class NumericalConvert {
public:
    static std::int8_t ToSByte(const RawValue& value);
    static std::int16_t ToInt16(const RawValue& value);
    static std::int32_t ToInt32(const RawValue& value);
    static std::int64_t ToInt64(const RawValue& value);  // not from text
    static std::uint8_t ToByte(const RawValue& value);
    static std::uint16_t ToUInt16(const RawValue& value);
    static std::uint32_t ToUInt32(const RawValue& value);
    static std::uint64_t ToUInt64(const RawValue& value);
    static float ToSingle(const RawValue& value);
    static double ToDouble(const RawValue& value);
};

}  // namespace Quon::Math
