#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// Switches its image among several sprites. One that it does not have hides the image.
class ChangeSpriteImage : public Tavro::CustomBehaviour {
public:
    engine::Image* Image() const { return image; }

    void SetImageSprite(int index);
    void SetImageSprite(std::string_view spriteName);
    /// These two leave it shown or hidden as it is.
    void SetImageSprite(engine::SpritePtr sprite);
    void SetImageSpriteAndMaterial(engine::SpritePtr sprite, engine::MaterialPtr mat);
    void SetIsNativeSize(bool value) { isNativeSize = value; }

private:
    PART(engine::Image, image, ".");
    FIELD(std::vector<engine::SpritePtr>, sprites);
    FIELD(bool, isNativeSize, true);
};
