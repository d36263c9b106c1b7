#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Assets.h"

namespace Tavro::UI {

/// Icons, banners and pictures by name.
class ISpriteCollection {
public:
    virtual ~ISpriteCollection() = default;
    virtual std::vector<std::string> GetKeys() const = 0;
    virtual bool ContainsSprite(std::string_view key) const = 0;
    /// False, and both none, when it does not hold the key.
    virtual bool GetSpriteAndMaterial(std::string_view key, engine::SpritePtr& sp, engine::MaterialPtr& mat) const = 0;
};

}  // namespace Tavro::UI
