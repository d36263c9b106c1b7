#pragma once

#include <cmath>

#include "engine/Input.h"
#include "engine/Paint.h"

/// The whole screen, drawn into memory again and again.
class Drawing {
public:
    Drawing() : picture(engine::Screen::Width(), engine::Screen::Height()) {}
    /// `isFollowed`: by somebody who sees frame after frame.
    void Draw(bool isFollowed = false) {
        engine::MemorySheet sheet(picture.pixels.data(), picture.width, picture.height, picture.width);
        engine::Paint::DrawScreen(sheet, isFollowed);
    }
    const engine::Bitmap& Picture() const { return picture; }
    /// At a place of the screen, as its objects have them.
    engine::Pixel At(engine::Vec2 place) const {
        const auto x = std::lround(place.x), y = picture.height - std::lround(place.y);
        return picture.pixels.at(static_cast<std::size_t>(y * picture.width + x));
    }

private:
    engine::Bitmap picture;
};
