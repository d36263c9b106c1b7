#pragma once

#include <cstdint>

namespace Ostravins {

/// What "friend/send" is to do.
enum class FriendSendType : std::uint32_t {
    Request = 1,
    RequestCansel = 2,
    Agreement = 11,
    Rejection = 12,
    Release = 22
};

}  // namespace Ostravins
