/*
 * Draws the present screen into a bitmap in memory and writes it out as a PNG through libpng's
 * simplified interface, so no window is needed.
 */
#include "engine/Picture.h"

#include <png.h>

#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Paint.h"

namespace engine {

bool Picture::Save(const std::string& path) {
    Bitmap picture(Screen::Width(), Screen::Height());
    MemorySheet sheet(picture.pixels.data(), picture.width, picture.height, picture.width);
    Paint::DrawScreen(sheet);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    // Alpha is the top byte of a pixel, so little-endian memory holds B, G, R, A.
    image.format = PNG_FORMAT_BGRA;
    const bool isWritten = png_image_write_to_file(&image, path.c_str(), 0, picture.pixels.data(), 0, nullptr) != 0;
    if (!isWritten) LogError("can't write the picture " + path + ": " + image.message);
    return isWritten;
}

}  // namespace engine
