/*
 * Turns colours into JSON and looks up, removes and replaces message headers, whose names match
 * regardless of case.
 */
#include <fmt/format.h>

#include "engine/Strings.h"
#include "platform_sdk/binding/NetworkRecords.h"
#include "platform_sdk/binding/NoticeRecords.h"

namespace Morvath {

std::string ColorToJson(int r, int g, int b, int a) {
    return fmt::format(R"({{"r":{},"g":{},"b":{},"a":{}}})", r, g, b, a);
}

template <class Held>
std::string NetworkMessage<Held>::getHeader(const std::string& name) const {
    // A missing header and one with an empty value both give an empty string.
    for (const auto& [header, value] : Native().Headers)
        if (engine::EqualsIgnoreCase(header, name)) return value;
    return "";
}

template <class Held>
void NetworkMessage<Held>::DropHeader(const std::string& name) {
    std::erase_if(Native().Headers, [&](const auto& header) { return engine::EqualsIgnoreCase(header.first, name); });
}

template <class Held>
void NetworkMessage<Held>::PutHeader(const std::string& name, const std::string& value) {
    // Removes other spellings first; otherwise "Accept" and "accept" could stand side by side.
    DropHeader(name);
    Native().Headers[name] = value;
}

// The bodies are only here, so another Held type needs its own line.
template class NetworkMessage<native::NetworkRequest>;
template class NetworkMessage<native::NetworkResponse>;

}  // namespace Morvath
