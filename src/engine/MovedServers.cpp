#include "engine/MovedServers.h"

#include <map>

namespace engine {

namespace {

std::map<std::string, std::string, std::less<>> moved;  // by the old address

std::string_view ServerOf(std::string_view address) {
    if (const std::size_t scheme = address.find("://"); scheme != address.npos) address.remove_prefix(scheme + 3);
    return address.substr(0, address.find('/'));
}

}  // namespace

void MoveServer(std::string_view from, std::string_view to) {
    const std::string old(ServerOf(from)), now(ServerOf(to));
    if (old == now) return;
    moved[old] = now;
    for (auto& [older, at] : moved)
        if (at == old) at = now;
}

std::string WhereNow(std::string address) {
    const std::string_view server = ServerOf(address);
    const auto found = moved.find(server);
    if (found != moved.end())
        address.replace(static_cast<std::size_t>(server.data() - address.data()), server.size(), found->second);
    return address;
}

}  // namespace engine
