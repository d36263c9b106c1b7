#include "engine/Pixels.h"

#include <cmath>
#include <functional>

#include <gtest/gtest.h>

#include "engine/RendererSheet.h"

using namespace engine;

namespace {

const Ink Red{{1, 0, 0, 1}, {1, 0, 0, 1}};

class PixelsTest : public testing::Test {
protected:
    int Alpha(int x, int y) const {
        return static_cast<int>(picture.pixels[static_cast<std::size_t>(y * 8 + x)] >> 24);
    }
    Bitmap picture{8, 8};
    MemorySheet sheet{picture.pixels.data(), 8, 8, 8};
};

/// A square with a square hole, as rings and frames are drawn: out along one edge, back along the other.
const std::vector<Vec2> frame{{1, 1}, {7, 1}, {7, 7}, {1, 7}, {1, 1}, {3, 3}, {3, 5}, {5, 5}, {5, 3}, {3, 3}};

TEST_F(PixelsTest, AShapeCoversEachPixelAsFarAsItReaches) {
    sheet.FillShape(std::vector<Vec2>{{1.5f, 1}, {4, 1}, {4, 2.25f}, {1.5f, 2.25f}}, Red);
    EXPECT_NEAR(Alpha(1, 1), 128, 2);
    EXPECT_EQ(Alpha(2, 1), 255);
    EXPECT_NEAR(Alpha(2, 2), 64, 2);
    EXPECT_EQ(Alpha(4, 1), 0);
    EXPECT_EQ(Alpha(0, 1), 0);
}

TEST_F(PixelsTest, AHoleStaysOpenAndNothingLeavesTheSheet) {
    sheet.SetClip({0, 0, 8, 4});
    sheet.FillShape(frame, Red);
    EXPECT_EQ(Alpha(1, 1), 255);
    EXPECT_EQ(Alpha(4, 3), 0) << "the hole";
    EXPECT_EQ(Alpha(1, 5), 0) << "clipped";
    const float nothing = std::nanf("");
    sheet.FillShape(std::vector<Vec2>{{-1e5f, -5}, {1e5f, 3}, {nothing, 9}}, Red);
    sheet.Glow({1e9f, 3}, {5, 5}, White);
    sheet.Copy(picture, {{-3, -3}, {40, 1}, {1, 40}}, White);
}

/// Several are drawn at once where there are so many, the rest one by one.
TEST_F(PixelsTest, ARowIsTheSameFromItsFirstPixelToItsLast) {
    const Color orange(0.9f, 0.5f, 0.1f, 0.6f);
    Bitmap glass(7, 1);
    MemorySheet(glass.pixels.data(), 7, 1, 7).Fill({0, 0, 7, 1}, {orange, orange});
    const PicturePlace place{{1, 0}, {7, 0}, {0, 1}};
    const std::pair<std::function<void()>, Color> ways[] = {
        {[&] {
             sheet.Fill({1, 0, 8, 1}, {orange, orange});
         },
         orange},
        {[&] { sheet.Copy(glass, place, White); }, orange},
        {[&] {
             sheet.Copy(glass, place, {1, 0.5f, 0, 0.5f});
         },
         {0.9f, 0.25f, 0, 0.3f}}};
    for (const auto& [draw, color] : ways) {
        const Color ground(0.2f, 0.4f, 0.8f, 1);
        sheet.Fill({0, 0, 8, 8}, {ground, ground});
        draw();
        const Color seen = Lerp(ground, Color(Vec3(color), 1), color.a);
        for (std::size_t x = 1; x < 8; ++x) EXPECT_EQ(picture.pixels[x], picture.pixels[1]) << x;
        EXPECT_NEAR(static_cast<float>(picture.pixels[1] >> 16 & 255), seen.r * 255, 3);
        EXPECT_NEAR(static_cast<float>(picture.pixels[1] >> 8 & 255), seen.g * 255, 3);
        EXPECT_NEAR(static_cast<float>(picture.pixels[1] & 255), seen.b * 255, 3);
    }
}

/// A window's renderer, played without a window.
TEST_F(PixelsTest, ALargerPictureRunsFromPixelToPixel) {
    Bitmap small(2, 2);
    small.pixels = {0, 0xff0000ff, 0xff0000ff, 0xff0000ff};
    Enlarge(small, picture.pixels.data(), 7, 5, 8);
    for (const auto& [x, y, alpha] :
         {std::tuple(0, 0, 0), {3, 0, 127}, {6, 0, 255}, {0, 2, 127}, {3, 2, 191}, {5, 4, 255}})
        EXPECT_NEAR(Alpha(x, y), alpha, 2) << x << ' ' << y;
    EXPECT_EQ(Alpha(7, 0) + Alpha(0, 5), 0) << "what lies around";
}

TEST(CardTest, DrawsWhatMemoryDoes) {
    constexpr int size = 32, edge = 4;
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormat(0, size + 2 * edge, size + 2 * edge, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    ASSERT_TRUE(renderer);
    Bitmap picture(size, size), stamp(2, 2);
    stamp.id = 1;
    stamp.pixels = {0xFFFF0000, 0xFF00FF00, 0xFF0000FF, 0xFFFFFFFF};
    MemorySheet memory(picture.pixels.data(), size, size, size);
    memory.Fill({0, 0, size, size}, {Color(0, 0, 0, 1), Color(0, 0, 0, 1)});
    {
        RendererSheet card(renderer);
        for (int frameNumber = 0; frameNumber < 2; ++frameNumber) {
            card.Begin({edge, edge, size, size});
            for (Sheet* sheet : {static_cast<Sheet*>(&card), static_cast<Sheet*>(&memory)}) {
                sheet->SetClip({0, 0, size, size});
                sheet->Fill({2, 2, 12, 10}, Red);
                sheet->Fill({5, 5, 5, 20}, Red);
                sheet->Fill({16, 0, 30, 10}, {Color(0, 0, 1, 1), Color(0, 1, 0, 1), 0, 10});
                sheet->FillShape(frame, {Color(1, 1, 0, 1), Color(1, 1, 0, 1)});
                sheet->SetClip({0, 12, 20, 24});
                sheet->Fill({10, 8, 30, 30}, {Color(1, 1, 1, 0.5f), Color(1, 1, 1, 0.5f)});
                sheet->SetClip({40, 40, 50, 50});
                sheet->Fill({0, 0, size, size}, Red);
                sheet->SetClip({0, 0, size, size});
                sheet->Copy(stamp, {{2, 26}, {2, 0}, {0, 2}}, White);
            }
            card.Show();
            if (frameNumber == 0) memory.Fill({0, 0, size, size}, {Color(0, 0, 0, 1), Color(0, 0, 0, 1)});
        }
    }
    const auto* drawn = static_cast<const Pixel*>(surface->pixels);
    for (int y = -edge; y < size + edge; ++y)
        for (int x = -edge; x < size + edge; ++x) {
            const Pixel seen = drawn[(y + edge) * surface->pitch / 4 + x + edge];
            const bool isInside = x >= 0 && y >= 0 && x < size && y < size;
            const Pixel meant = isInside ? picture.pixels[static_cast<std::size_t>(y * size + x)] : 0xFF000000;
            for (const int shift : {0, 8, 16})
                EXPECT_NEAR(seen >> shift & 255, meant >> shift & 255, 14) << x << ", " << y;
        }
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
}

/// What a graphics card is given covers the same.
TEST(TrianglesTest, CoverAShapeWithoutOverlap) {
    const std::vector<std::pair<std::vector<Vec2>, float>> shapes{
        {{{0, 0}, {4, 0}, {4, 4}, {0, 4}}, 16},
        {{{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}}, 10},
        {frame, 32},
    };
    for (const auto& [corners, area] : shapes) {
        std::vector<int> triangles;
        CutIntoTriangles(corners, triangles);
        float sum = 0;
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const auto at = [&](std::size_t k) { return corners[static_cast<std::size_t>(triangles[i + k])]; };
            const Vec2 a = at(1) - at(0), b = at(2) - at(0);
            sum += std::abs(a.x * b.y - a.y * b.x) / 2;
        }
        EXPECT_FLOAT_EQ(sum, area);
    }
}

}  // namespace
