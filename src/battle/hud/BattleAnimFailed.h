#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;

/// The words on the banner of a lost battle.
class BattleAnimFailed : public Tavro::CustomBehaviour {
public:
    ChangeSpriteImage* TitleSprite() const { return failedTitleSprite; }
    ChangeSpriteImage* SubTitleSprite() const { return failedSubTitleSprite; }
    engine::Text* MessageText() const { return messageText; }

private:
    PART(ChangeSpriteImage, failedTitleSprite);
    PART(ChangeSpriteImage, failedSubTitleSprite);
    PART(engine::Text, messageText);
};
