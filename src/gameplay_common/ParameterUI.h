#pragma once

#include <span>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
namespace Ostravins {
class ActorParamContainer;
struct BaseParameter;
enum class ParamType : int;
}  // namespace Ostravins

/// One of the eight main values with what is gained of it. Numbers may count up to their new value.
class ParameterUI : public Tavro::CustomBehaviour {
public:
    enum class ParamValueType : int { Normal, Plus, Minus };
    using ParamType = Ostravins::ParamType;

    void Setup(ParamType paramType, std::int32_t paramValue, std::int32_t addParamValue, bool isAnim);
    void SetValue(std::int32_t paramValue, std::int32_t addParamValue, bool isAnim);
    /// Shows in green or red how the value compares with another one.
    void SetupEquipParam(ParamType paramType, std::int32_t paramValue, std::int32_t comparisonParam);
    void SetEquipValue(std::int32_t paramValue, std::int32_t comparisonParam);
    /// Grey where there is nothing.
    void SetupBlacksmithParam(ParamType paramType, std::int32_t paramValue, std::int32_t addParamValue);
    void Clear();
    std::string SetParamValueText(std::int32_t value, ParamValueType vType) const;
    /// Of HP the low 32 bits.
    static std::int32_t ValueOf(const Ostravins::BaseParameter& parameter, ParamType paramType);

private:
    void SetType(ParamType paramType);
    void Count(engine::TweenHandle& running, std::int32_t& shown, std::int32_t value, engine::Text* text,
               ParamValueType type, float duration);

    PART(ChangeSpriteImage, paramIcon, engine::Optional);
    PART(engine::Text, param);
    PART(engine::Text, addParamIcon, engine::Optional);
    PART(engine::Text, addParam, engine::Optional);
    std::int32_t pVal = 0, addVal = 0;
    engine::TweenHandle pTw, addTw;
    bool isPercent = false;
};

/// All eight. Guard only shows for those who can.
class ParameterUIController : public Tavro::CustomBehaviour {
public:
    void SetParmater(const Ostravins::ActorParamContainer& paramContainer, bool isGuard);
    void SetParmater(const Ostravins::BaseParameter& parameter, bool isGuard);
    void SetEquipParmater(const Ostravins::BaseParameter& beforeParam, const Ostravins::BaseParameter& afterParam,
                          bool isGuard);
    void UpdateParmater(const Ostravins::ActorParamContainer& paramContainer, bool isGuard, bool isAnim);

private:
    template <class F>
    void ForEach(bool isGuard, F&& fill);

    PART(ParameterUI, hp);
    PART(ParameterUI, atk);
    PART(ParameterUI, def);
    PART(ParameterUI, mag);
    PART(ParameterUI, mnd);
    PART(ParameterUI, tec);
    PART(ParameterUI, cri);
    PART(ParameterUI, grd, engine::Optional);
};

/// A value in digits that are pictures.
class CaptionParamUI : public Tavro::CustomBehaviour {
public:
    void Setup(Ostravins::ParamType paramType, std::int32_t paramValue);

private:
    PART(ChangeSpriteImage, paramIcon, engine::Optional);
    PARTS(ChangeSpriteImage, paramNums);  // the lowest digit first
};
