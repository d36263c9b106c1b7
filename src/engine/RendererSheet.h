#pragma once
// Draws with a window's own renderer, on the graphics card. Only Window.cpp includes this.

#include <SDL.h>

#include <unordered_map>
#include <vector>

#include "engine/Pixels.h"

namespace engine {

class RendererSheet : public Sheet {
public:
    explicit RendererSheet(SDL_Renderer* renderer) : renderer(renderer) {}
    ~RendererSheet() override;
    /// Where the picture lies in the window; what is around it is black.
    void Begin(SDL_Rect picture);
    void Show();

    PixelBox Size() const override { return {0, 0, place.w, place.h}; }
    void SetClip(PixelBox clip) override;
    void Fill(PixelBox box, const Ink& ink) override;
    void FillShape(std::span<const Vec2> corners, const Ink& ink) override;
    void Copy(const Bitmap& picture, const PicturePlace& place, Color tint) override;

private:
    struct Kept {
        SDL_Texture* texture;
        std::uint64_t usedIn;
    };
    SDL_Texture* TextureOf(const Bitmap& picture);
    void DropUnused();

    SDL_Renderer* renderer;
    SDL_Rect place{};
    std::uint64_t frame = 0;
    std::unordered_map<std::uint64_t, Kept> textures;  // by the pictures' ids
    std::vector<SDL_Vertex> vertices;
    std::vector<int> triangles;
};

/// Cuts a shape whose edge doesn't cross itself into triangles: three corners each.
void CutIntoTriangles(std::span<const Vec2> corners, std::vector<int>& triangles);

}  // namespace engine
