#include "home/top/HomeBannerItem.h"

#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(HomeBannerItem)

void HomeBannerItem::UpdatePosition(float position) {
    static const std::uint32_t scrollHash = engine::Animator::Hash("scroll");
    currentPosition = position;
    if (!animator->IsActiveAndEnabled()) return;
    animator->Play(scrollHash, -1, position);
    animator->SetSpeed(0);
}

void HomeBannerItem::SetBanner(engine::SpritePtr sprite, engine::MaterialPtr material, engine::Action tapAction) {
    if (!sprite) {
        image->SetImageSprite(0);
        image->Image()->material = nullptr;
        return button->Setup(nullptr);
    }
    image->SetImageSpriteAndMaterial(sprite, std::move(material));
    button->SetTouchSprites(sprite, sprite);
    button->Setup(engine::Bind(this, [tapAction = std::move(tapAction)] { tapAction(); }));
}
