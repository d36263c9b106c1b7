#pragma once

#include "engine/Animation.h"
#include "ui/BannerScrollView.h"

class ChangeSpriteImage;
class FlipButton;

/// A banner of the carousel.
class HomeBannerItem : public BannerScrollCell {
public:
    void UpdateContent(const BannerCellDto& itemData) override { itemData.callback(DataIndex(), this); }
    void UpdatePosition(float position) override;
    /// Without a sprite it shows the first of its own and takes no tap.
    void SetBanner(engine::SpritePtr sprite, engine::MaterialPtr material, engine::Action tapAction);
    void OnEnabled() { UpdatePosition(currentPosition); }

private:
    PART(FlipButton, button, ".");
    PART(ChangeSpriteImage, image);
    PART(engine::Image, frame, engine::Optional);
    PART(engine::Animator, animator, ".");
    float currentPosition = 0;
};
