#include "ui/UILayer.h"

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/Home/UILayer", UILayer)

void UILayer::SetMaskType(MaskType type, bool isTween) {
    blackMask->Image()->takesPointer = type != MaskType::None;
    const bool dims = type == MaskType::Alpha40 || type == MaskType::Alpha60;
    if (dims) blackMask->SetImageSprite(type == MaskType::Alpha40 ? 0 : 1);
    const float alpha = dims ? 1.0f : 0.0f;
    if (isTween) StartBlackMaskFade(alpha);
    else SetBlackMaskAlpha(alpha);
}

void UILayer::StartBlackMaskFade(float end) { engine::Play(engine::Fade(blackMask->Image(), end, 0.1)); }

void UILayer::SetBlackMaskAlpha(float alpha) { blackMask->Image()->SetAlpha(alpha); }
