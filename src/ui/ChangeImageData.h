#pragma once

#include <limits>
#include <span>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// Switches its image among entries, each with a sprite, a material and a place of its own.
class ChangeImageData : public Tavro::CustomBehaviour {
public:
    enum class AnchorType : int { NoChange, Center, Strech };
    struct ImageData {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        engine::Vec3 addPos{0, 0, 0};
        bool isNativeSize = false, isNotMovePos = false;
        AnchorType anchorType = AnchorType::NoChange;
    };

    engine::Image* Image() const { return image; }
    /// An entry that it does not have hides the image.
    void ChangeSprite(int index);
    void SetImageDatas(std::vector<ImageData> value) { imageDatas = std::move(value); }
    void OnMade();

private:
    PART(engine::Image, image, ".");
    FIELD(engine::Vec3, basePos, 0, 0, 0);
    FIELD(std::vector<ImageData>, imageDatas);
    FIELD(std::vector<engine::SpritePtr>, sprites);  // entries that stay where the image is
};

/// Switches a raw image among textures.
class ChangeTextureRawImage : public Tavro::CustomBehaviour {
public:
    engine::RawImage* Image() const { return image; }
    /// One that it does not have hides the image.
    void SetImageTexture(int index);
    void SetImageTexture(std::string_view name);
    /// Any other picture; a hidden image stays hidden.
    void SetImageTexture(const engine::SpritePtr& texture);

private:
    std::span<const std::string> Usable() const;
    void Show(const std::string* texture);
    PART(engine::RawImage, image, ".");
    FIELD(std::vector<std::string>, textures);
    FIELD(int, count, std::numeric_limits<int>::max());  // of the textures, so many can be shown
};

/// An icon of three layers that share one colour.
class CustomIcon : public Tavro::CustomBehaviour {
public:
    struct SpriteData {
        engine::SpritePtr Sprite;
        engine::MaterialPtr Material;
    };

    void SetImage(engine::SpritePtr sprite, engine::MaterialPtr material, bool nativeSize);
    void SetImage(const SpriteData& data, bool nativeSize) { SetImage(data.Sprite, data.Material, nativeSize); }
    void SetColor(engine::Color value);
    engine::Color GetColor() const { return color; }
    void SetAlpha(float alpha) { SetColor({color.r, color.g, color.b, alpha}); }
    float GetAlpha() const { return color.a; }

private:
    PART(engine::Image, basePanel);
    PART(engine::Image, frame);
    PART(engine::Image, variableImage);
    FIELD(engine::Color, color, 1, 1, 1, 1);
};
