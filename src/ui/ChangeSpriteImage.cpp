/*
 * Switches an image among listed sprites. The name overload looks up an index, the index overload
 * hides the image for a bad index or an empty slot, and a sprite that was found goes on to the
 * pointer overload, which sets it and, if wanted, its native size.
 */
#include "ui/ChangeSpriteImage.h"

#include <algorithm>

REGISTER_COMPONENT(ChangeSpriteImage)

void ChangeSpriteImage::SetImageSprite(int index) {
    if (!image) return;
    const engine::SpritePtr sprite =
        index >= 0 && index < static_cast<int>(sprites.size()) ? sprites[static_cast<std::size_t>(index)] : nullptr;
    image->SetEnabled(sprite != nullptr);
    if (sprite) SetImageSprite(sprite);
}

void ChangeSpriteImage::SetImageSprite(std::string_view spriteName) {
    const auto found = std::ranges::find_if(
        sprites, [&](const engine::SpritePtr& sprite) { return sprite && sprite->Name() == spriteName; });
    // Not found becomes -1, which the index overload answers by hiding the image.
    SetImageSprite(found == sprites.end() ? -1 : static_cast<int>(found - sprites.begin()));
}

void ChangeSpriteImage::SetImageSprite(engine::SpritePtr sprite) {
    if (!image) return;
    image->SetSprite(std::move(sprite));
    if (isNativeSize) image->SetNativeSize();
}

void ChangeSpriteImage::SetImageSpriteAndMaterial(engine::SpritePtr sprite, engine::MaterialPtr mat) {
    SetImageSprite(std::move(sprite));
    if (image) image->material = std::move(mat);
}
