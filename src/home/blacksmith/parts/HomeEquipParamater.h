#pragma once

#include <string>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

/// A parameter of a piece of equipment, as a number and a bar, with what a change adds to it.
class HomeEquipParamater : public Tavro::CustomBehaviour {
public:
    /// `max` fills the bar; `format` is that of the numbers.
    void Setup(int now, int next, int max, const std::string& format);
    /// Counts up to the new value within a second, and lets the bar grow in `time`.
    void RollupNumberEffect(float time);

private:
    void SetWidth(engine::SceneObject* rect, int value) const;
    engine::Tween Roll(int& value, int to, engine::Text* text, const char* sign);

    PART(engine::Text, nowParamater);
    PART(engine::Image, addArrow, engine::Optional);
    PART(engine::Text, addParmater);
    PART(engine::SceneObject, addBar, engine::Optional);
    PART(engine::SceneObject, bar);
    FIELD(int, maxSize, 200);
    int now = 0, next = 0, max = 0, sub = 0;
    std::string format;
};

/// The plain form: the value now and the value afterwards.
class HomeBlacksmithEquipmentParamater : public Tavro::CustomBehaviour {
public:
    void SetParamater(const std::string& name, int now, int next, const std::string& format);

private:
    PART(engine::Text, paramName);
    PART(engine::Text, nowParamater);
    PART(engine::Text, nextParmater);
};
