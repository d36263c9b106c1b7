#pragma once

#include <cstdint>
#include <string_view>

#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;

/// Beside a friend: the rank of the friendship in stars.
class FriendMark : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{100, 28};
    /// Friends of the messenger have a look of their own.
    void SetRank(std::uint32_t level, std::string_view userKey);

private:
    PART(ChangeSpriteImage, label);
    PARTS(ChangeSpriteImage, stars);
};
