#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;

/// Confirms a whole set of sub-equipment, or begins it anew.
class SubEquipSelectMenu : public Tavro::CustomBehaviour {
public:
    void Init(engine::Action decision, engine::Action reset);
    void SetSelectCount(int now, int max);

private:
    PART(engine::Text, selectText);
    PART(engine::Text, selectValue);
    PART(FlipButton, resetButton);
    PART(FlipButton, decisionButton);
};
