#pragma once
// Draws in memory, for files and for machines without a graphics card. Only the engine's own sources include this.

#include <cstdint>
#include <span>
#include <vector>

#include "engine/Math.h"

namespace engine {

/// Blue, green, red, alpha; colours are multiplied by their alpha, so that scaling and drawing over it stay exact.
using Pixel = std::uint32_t;

struct Bitmap {
    Bitmap() = default;
    Bitmap(int width, int height)
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    int width = 0, height = 0;
    std::vector<Pixel> pixels;
    struct Part {
        int from = 0, to = 0;
    };
    std::vector<Part> rows;  // what isn't clear of each; none: all may be full
    bool isOpaque = false;
    std::uint64_t id = 0;  // for a graphics card that keeps a copy; 0: has none
};

/// A colour that may run into another between two heights.
struct Ink {
    Color top, bottom;
    float from = 0, to = 0;
    bool IsEven() const { return top == bottom; }
    Color At(float y) const { return IsEven() ? top : Lerp(top, bottom, Clamp01((y - from) / (to - from))); }
};

/// Whole pixels: from the upper left one to the one behind the lower right.
struct PixelBox {
    int left, top, right, bottom;
};

/// Where a picture lies: its upper left corner, and the ways to the upper right and to the lower left one.
struct PicturePlace {
    Vec2 corner, right, down;
};

/// What can be drawn on; in pixels, downwards.
class Sheet {
public:
    virtual ~Sheet() = default;
    virtual PixelBox Size() const = 0;
    virtual void SetClip(PixelBox clip) = 0;
    virtual void Fill(PixelBox box, const Ink& ink) = 0;
    /// Any shape whose edge doesn't cross itself.
    virtual void FillShape(std::span<const Vec2> corners, const Ink& ink) = 0;
    virtual void Copy(const Bitmap& picture, const PicturePlace& place, Color tint) = 0;
    /// Full in its middle, nothing at its edge.
    virtual void Glow(Vec2 middle, Vec2 radii, Color color);
};

class MemorySheet : public Sheet {
public:
    /// Rows follow each other after `pitch` pixels.
    MemorySheet(Pixel* pixels, int width, int height, int pitch);
    PixelBox Size() const override { return {0, 0, width, height}; }
    void SetClip(PixelBox box) override;
    void Fill(PixelBox box, const Ink& ink) override;
    void FillShape(std::span<const Vec2> corners, const Ink& ink) override;
    void Copy(const Bitmap& picture, const PicturePlace& place, Color tint) override;
    void Glow(Vec2 middle, Vec2 radii, Color color) override;

private:
    Pixel* Row(int y) { return pixels + static_cast<std::ptrdiff_t>(y) * pitch; }
    void CopyStraight(const Bitmap& picture, int x, int y, Color tint);
    void CopyTurned(const Bitmap& picture, const PicturePlace& place, Color tint);
    Pixel* pixels;
    int width, height, pitch;
    PixelBox clip;
};

/// Smaller without losing detail.
Bitmap Shrink(const Bitmap& picture, int width, int height);
/// Larger, onto rows that follow each other after `pitch` pixels.
void Enlarge(const Bitmap& picture, Pixel* to, int width, int height, int pitch);
/// In shades of one colour.
void Tint(Bitmap& picture, Color color);

}  // namespace engine
