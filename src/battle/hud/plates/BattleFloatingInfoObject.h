#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class HpBar;

/// What a plate consists of; each kind of plate lacks some of it.
class BattleFloatingInfoObject : public Tavro::CustomBehaviour {
public:
    PART(engine::Text, nameText);
    PART(HpBar, hpBar);
    PART(ChangeSpriteImage, icon);  // how open the player's party is
    PART(engine::SceneObject, ailmentBuffIconRoot);
    PART(engine::Image, messageRoot);
    PART(engine::Text, messageText, "messageRoot/");
};
