/*
 * Changes what UI images show at run time. ChangeSprite applies an entry's sprite, material, size,
 * offset and anchors, while the texture switches by index and by name both end in Show, which
 * hides the image for null. CustomIcon writes straight to its layers.
 */
#include "ui/ChangeImageData.h"

#include <algorithm>

REGISTER_COMPONENT(ChangeImageData)
REGISTER_TEMPLATE("UI/ChangeTextureRawImage", ChangeTextureRawImage)
REGISTER_COMPONENT(CustomIcon)

void ChangeImageData::OnMade() {
    // Full entries win: the plain sprites are turned into entries only when there are none.
    // isNotMovePos keeps ChangeSprite from sending those back to basePos.
    if (!imageDatas.empty()) return;
    for (const engine::SpritePtr& sprite : sprites) imageDatas.push_back({.sprite = sprite, .isNotMovePos = true});
}

void ChangeImageData::ChangeSprite(int index) {
    if (!image) return;
    const bool isKnown = index >= 0 && index < static_cast<int>(imageDatas.size());
    image->SetEnabled(isKnown);
    if (!isKnown) return;
    const ImageData& data = imageDatas[static_cast<std::size_t>(index)];
    engine::SceneObject& object = *image->Object();
    image->SetSprite(data.sprite);
    image->material = data.material;
    if (data.isNativeSize) image->SetNativeSize();
    // The offset counts from basePos, not from the present place, so repeated switches do not add
    // up: basePos.x 10 and addPos.x 5 give 15 each time.
    if (!data.isNotMovePos) object.SetLocalPosition(basePos + data.addPos);
    engine::RectPlace& place = object.Place();
    if (data.anchorType == AnchorType::Strech) {
        place.anchorMin = {0, 0};
        place.anchorMax = {1, 1};
        place.sizeDelta = {0, 0};
    } else if (data.anchorType == AnchorType::Center) {
        place.anchorMin = place.anchorMax = {0.5f, 0.5f};
    }
}

void ChangeTextureRawImage::Show(const std::string* texture) {
    if (!image) return;
    image->SetEnabled(texture != nullptr);
    if (texture) image->texture = *texture;
}

std::span<const std::string> ChangeTextureRawImage::Usable() const {
    // A negative count is raised to 0 before the cast, or it would become a huge size. With 3
    // textures, count 2 gives the first two and count 5 gives all three.
    return std::span(textures).first(std::min(textures.size(), static_cast<std::size_t>(std::max(count, 0))));
}

void ChangeTextureRawImage::SetImageTexture(int index) {
    const auto usable = Usable();
    const auto at = static_cast<std::size_t>(index);
    Show(index >= 0 && at < usable.size() && !usable[at].empty() ? &usable[at] : nullptr);
}

void ChangeTextureRawImage::SetImageTexture(std::string_view name) {
    const auto usable = Usable();
    // An empty name is turned away before the search, or it could match an empty slot in the list.
    const auto found = name.empty() ? usable.end() : std::ranges::find(usable, name);
    Show(found == usable.end() ? nullptr : &*found);
}

void ChangeTextureRawImage::SetImageTexture(const engine::SpritePtr& texture) {
    if (image) image->texture = texture ? texture->Name() : "";
}

void CustomIcon::SetImage(engine::SpritePtr sprite, engine::MaterialPtr material, bool nativeSize) {
    if (!variableImage) return;
    variableImage->SetSprite(std::move(sprite));
    variableImage->material = std::move(material);
    if (nativeSize) variableImage->SetNativeSize();
}

void CustomIcon::SetColor(engine::Color value) {
    color = value;
    for (engine::Image* layer : {basePanel.Get(), frame.Get(), variableImage.Get()})
        if (layer) layer->SetColor(color);
}
