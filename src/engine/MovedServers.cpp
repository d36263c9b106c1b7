#include "engine/MovedServers.h"

#include <algorithm>
#include <map>
#include <utility>

namespace engine {

namespace {

std::map<std::string, std::string> moved;  // by the old address

/// Where host and port begin, and how long they are.
std::pair<std::size_t, std::size_t> Server(const std::string& address) {
    const std::size_t scheme = address.find("://"), start = scheme == address.npos ? 0 : scheme + 3;
    return {start, std::min(address.find('/', start), address.size()) - start};
}

std::string ServerOf(const std::string& address) {
    const auto [start, length] = Server(address);
    return address.substr(start, length);
}

}  // namespace

void MoveServer(const std::string& from, const std::string& to) {
    const std::string old = ServerOf(from), now = ServerOf(to);
    if (old == now) return;
    moved[old] = now;
    for (auto& [older, at] : moved)
        if (at == old) at = now;
}

std::string WhereNow(std::string address) {
    const auto [start, length] = Server(address);
    const auto found = moved.find(address.substr(start, length));
    return found == moved.end() ? address : address.replace(start, length, found->second);
}

}  // namespace engine
