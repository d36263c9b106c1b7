#pragma once
// What data gives to things whose art nobody draws.

#include <string>

#include "engine/Fields.h"

namespace engine {

class Look;

/// Lies behind a dialog over the whole screen, whatever the dialog's own size: it dims what is there and keeps presses
/// off it. In the data: "blocks": true.
class Backdrop : public Component {
public:
    static constexpr Vec2 BareSize{0, 0};
    FIELD(Color, color, 0.1f, 0.1f, 0.15f, 0.45f);
};

/// What the art of a picture or a button would say. In the data: "label": "HP", "whyOff": "Nothing chosen".
class Label : public Component {
public:
    FIELD(std::string, label);
    FIELD(std::string, whyOff);
};

/// How the object looks, see Look.h. In the data: "look": "🗡".
class Appearance : public Component {
public:
    FIELD(std::string, look);
    void OnGround(PictureArea& area);
    void OnPicture(PictureArea& area);
};
/// That of the object, or of the nearest one above it that has any.
const Look& LookOf(const SceneObject& object);

}  // namespace engine
