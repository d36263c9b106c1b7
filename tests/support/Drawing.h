#pragma once

#include "engine/Input.h"
#include "engine/Paint.h"

/// The whole screen, drawn into memory again and again.
class Drawing {
public:
    Drawing() : picture(engine::Screen::Width(), engine::Screen::Height()) {}
    void Draw() {
        engine::MemorySheet sheet(picture.pixels.data(), picture.width, picture.height, picture.width);
        engine::Paint::DrawScreen(sheet);
    }
    const engine::Bitmap& Picture() const { return picture; }

private:
    engine::Bitmap picture;
};
