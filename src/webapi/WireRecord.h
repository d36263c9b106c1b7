#pragma once
// What the records of the game server's messages share. Field names are the keys on the wire, letter for letter.

#include "webapi/Message.h"

namespace Ostravins::WebApi::Container {

using engine::List;
using engine::MaybeText;

template <class T>
std::string PrintArray(const List<T>& array) {
    return Quon::Serialization::ListText(engine::MakeFieldType<T>(), array);
}

}  // namespace Ostravins::WebApi::Container

#define WIRE_RECORD(Name, FIELDS) \
    RECORD(Name, FIELDS)          \
    std::string DebugString() const { return ::Quon::Serialization::DebugString(Table(), this); }
