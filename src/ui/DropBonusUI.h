#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;

/// How much more drops for having survived so long.
class DropBonusUI : public Tavro::CustomBehaviour {
public:
    void Init();
    /// In percent.
    void UpdateParam(bool isMax, float rate);

private:
    PART(engine::LayoutGroup, columns, ".");
    PART(ChangeSpriteImage, icon);
    PART(ChangeSpriteImage, rank);
    PART(engine::Text, titleText);
    PART(engine::Text, rateText);
    PART(engine::Text, maxText);
};
