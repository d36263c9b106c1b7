#include "tests/support/DrawnTest.h"

#include <png.h>

#include <filesystem>

#include "engine/Canvas.h"
#include "engine/Picture.h"

DrawnTest::DrawnTest() { engine::Screen::SetSize(360, 640); }
DrawnTest::~DrawnTest() { std::filesystem::remove(path); }

void DrawnTest::Draw() {
    ASSERT_TRUE(engine::Picture::Save(path));
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    ASSERT_TRUE(png_image_begin_read_from_file(&image, path.c_str()));
    image.format = PNG_FORMAT_GRAY;
    ASSERT_EQ(image.width, 360u);
    ASSERT_EQ(image.height, 640u);
    pixels.resize(360 * 640);
    ASSERT_TRUE(png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr));
}

int DrawnTest::Darkest(engine::Vec2 middle, engine::Vec2 size) const {
    int darkest = 255;
    for (float y = middle.y - size.y / 2; y < middle.y + size.y / 2; y += 2)
        for (float x = middle.x - size.x / 2; x < middle.x + size.x / 2; x += 2)
            darkest = std::min<int>(
                darkest, pixels[static_cast<std::size_t>(320 - y / 2) * 360 + static_cast<std::size_t>(180 + x / 2)]);
    return darkest;
}
