#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

/// Pictures that stay for a while and then fade away.
class BattleUIStartPanel : public Tavro::CustomBehaviour {
public:
    void Open(float viewTime, float fadeDuration);

private:
    PARTS(engine::Image, images);
};

/// A text that slides across the screen.
class BattleUITextCutin : public Tavro::CustomBehaviour {
public:
    void StartCutin(const std::string& text, float screenWidth);

private:
    PART(engine::Image, bg);
    PART(engine::Text, cutinText);
    FIELD(float, slideTime, 0.2f);
    FIELD(float, appearTime, 0.5f);
};
