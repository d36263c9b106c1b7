#include "gameplay_common/ParameterUI.h"

#include "battle/actors/ActorParamContainer.h"
#include "engine/Strings.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(ParameterUI)
REGISTER_COMPONENT(ParameterUIController)
REGISTER_COMPONENT(CaptionParamUI)

using Ostravins::BaseParameter, Ostravins::OstravinsSystemUtil, Ostravins::ParamType;

namespace {

constexpr std::uint32_t FrontSize = 18;
constexpr float CountTime = 0.5f;

bool IsPercent(ParamType type) { return type == ParamType::Cri || type == ParamType::Grd; }

}  // namespace

void ParameterUI::SetType(ParamType paramType) {
    isPercent = IsPercent(paramType);
    if (paramIcon) paramIcon->SetImageSprite(static_cast<int>(paramType));
}

void ParameterUI::Setup(ParamType paramType, std::int32_t paramValue, std::int32_t addParamValue, bool isAnim) {
    SetType(paramType);
    SetValue(paramValue, addParamValue, isAnim);
}

void ParameterUI::Count(engine::TweenHandle& running, std::int32_t& shown, std::int32_t value, engine::Text* text,
                        ParamValueType type, float duration) {
    running = OstravinsSystemUtil::NumberUpdate(
        shown, value,
        engine::Bind(this,
                     [this, &shown, text, type](int step) {
                         text->SetText(SetParamValueText(step, type));
                         shown = step;
                     }),
        duration, nullptr);
}

void ParameterUI::SetValue(std::int32_t paramValue, std::int32_t addParamValue, bool isAnim) {
    // A count that goes on would end on the old number.
    engine::Stop(pTw);
    engine::Stop(addTw);
    const float duration = isAnim ? CountTime : 0;
    Count(pTw, pVal, paramValue, param, ParamValueType::Normal, duration);
    param->color = paramValue < 1 ? engine::Grey : engine::White;
    if (!addParamIcon || !addParam) return;
    if (addParamValue == 0) {
        addParamIcon->SetText("");
        addParam->SetText("");
        return;
    }
    const bool isGain = addParamValue > 0;
    addParamIcon->SetText(MessageText(isGain ? "Msg_Public_10012100" : "Msg_Public_10012400"));
    Count(addTw, addVal, addParamValue, addParam, isGain ? ParamValueType::Plus : ParamValueType::Minus, duration);
}

void ParameterUI::SetupEquipParam(ParamType paramType, std::int32_t paramValue, std::int32_t comparisonParam) {
    SetType(paramType);
    SetEquipValue(paramValue, comparisonParam);
}

void ParameterUI::SetEquipValue(std::int32_t paramValue, std::int32_t comparisonParam) {
    Clear();
    const auto type = paramValue > comparisonParam   ? ParamValueType::Plus
                      : paramValue < comparisonParam ? ParamValueType::Minus
                                                     : ParamValueType::Normal;
    param->SetText(SetParamValueText(paramValue, type));
    if (type == ParamValueType::Normal) param->color = paramValue < 1 ? engine::Grey : engine::White;
}

void ParameterUI::SetupBlacksmithParam(ParamType paramType, std::int32_t paramValue, std::int32_t addParamValue) {
    SetType(paramType);
    SetValue(paramValue, addParamValue, false);
    const engine::Color color = paramValue > 0 || addParamValue > 0 ? engine::White : engine::Grey;
    if (paramIcon) paramIcon->Image()->color = color;
    if (addParam) addParam->color = color;  // also back from grey, which it would keep
}

void ParameterUI::Clear() {
    engine::Stop(pTw);
    engine::Stop(addTw);
    param->SetText("");
    if (!addParamIcon || !addParam) return;
    addParamIcon->SetText("");
    addParam->SetText("");
}

std::string ParameterUI::SetParamValueText(std::int32_t value, ParamValueType vType) const {
    using engine::FormatText;
    switch (vType) {
        case ParamValueType::Plus:
            return isPercent ? MessageText("Msg_Public_10012300", value, FrontSize)
                             : MessageText("Msg_Public_10012200", value);
        case ParamValueType::Minus:
            value = value < 0 ? -value : value;
            return isPercent ? MessageText("Msg_Public_10012600", value, FrontSize)
                             : MessageText("Msg_Public_10012500", value);
        default: return isPercent ? MessageText("Msg_Public_10003000", value) : std::to_string(value);
    }
}

template <class F>
void ParameterUIController::ForEach(bool isGuard, F&& fill) {
    fill(*hp, ParamType::Hp, &BaseParameter::Def);
    fill(*atk, ParamType::Str, &BaseParameter::Str);
    fill(*def, ParamType::Def, &BaseParameter::Def);
    fill(*mag, ParamType::Int, &BaseParameter::Int);
    fill(*mnd, ParamType::Mnd, &BaseParameter::Mnd);
    fill(*tec, ParamType::Tec, &BaseParameter::Tec);
    fill(*cri, ParamType::Cri, &BaseParameter::Cri);
    if (!grd) return;
    grd->Object()->SetActive(isGuard);
    if (isGuard) fill(*grd, ParamType::Grd, &BaseParameter::Grd);
}

namespace {

/// The value of a row; HP count with their low 32 bits.
std::int32_t ValueOf(const BaseParameter& parameter, ParamType type, std::int32_t BaseParameter::*field) {
    return type == ParamType::Hp ? static_cast<std::int32_t>(parameter.Hp) : parameter.*field;
}

struct Totals {
    explicit Totals(const Ostravins::ActorParamContainer& container) : job(container.JobParameter().BaseParameter) {
        const Ostravins::ActorParameter& total = container.GetTotalParameter();
        all.Hp = total.MaxHp;
        Ostravins::EachCombatValue(all, total, [](std::int32_t& to, std::int32_t from) { to = from; });
    }
    BaseParameter all;
    const BaseParameter& job;
};

}  // namespace

void ParameterUIController::SetParmater(const Ostravins::ActorParamContainer& paramContainer, bool isGuard) {
    const Totals totals(paramContainer);
    ForEach(isGuard, [&](ParameterUI& row, ParamType type, std::int32_t BaseParameter::*field) {
        const std::int32_t value = ValueOf(totals.all, type, field);
        row.Setup(type, value, value - ValueOf(totals.job, type, field), false);
    });
}

void ParameterUIController::SetParmater(const BaseParameter& parameter, bool isGuard) {
    ForEach(isGuard, [&](ParameterUI& row, ParamType type, std::int32_t BaseParameter::*field) {
        row.Setup(type, ValueOf(parameter, type, field), 0, false);
    });
}

void ParameterUIController::SetEquipParmater(const BaseParameter& beforeParam, const BaseParameter& afterParam,
                                             bool isGuard) {
    ForEach(isGuard, [&](ParameterUI& row, ParamType type, std::int32_t BaseParameter::*field) {
        row.SetupEquipParam(type, ValueOf(beforeParam, type, field), ValueOf(afterParam, type, field));
    });
}

void ParameterUIController::UpdateParmater(const Ostravins::ActorParamContainer& paramContainer, bool isGuard,
                                           bool isAnim) {
    const Totals totals(paramContainer);
    ForEach(isGuard, [&](ParameterUI& row, ParamType type, std::int32_t BaseParameter::*field) {
        const std::int32_t value = ValueOf(totals.all, type, field);
        row.SetValue(value, value - ValueOf(totals.job, type, field), isAnim);
    });
}

void CaptionParamUI::Setup(ParamType paramType, std::int32_t paramValue) {
    if (paramIcon) paramIcon->SetImageSprite(static_cast<int>(paramType));
    std::size_t at = 0;
    if (IsPercent(paramType) && !paramNums.empty()) paramNums[at++]->SetImageSprite(0);
    const engine::List<int> digits = OstravinsSystemUtil::ToDigitArray(paramValue);
    for (std::size_t i = 0; at < paramNums.size(); ++i, ++at)
        paramNums[at]->SetImageSprite(i < digits.size() ? digits[i] : -1);
}

std::int32_t ParameterUI::ValueOf(const BaseParameter& parameter, ParamType type) {
    static constexpr std::int32_t BaseParameter::*fields[] = {
        &BaseParameter::Def, &BaseParameter::Str, &BaseParameter::Def, &BaseParameter::Int,
        &BaseParameter::Mnd, &BaseParameter::Tec, &BaseParameter::Cri, &BaseParameter::Grd};
    return ::ValueOf(parameter, type, fields[static_cast<std::size_t>(type)]);
}

/// Rows that the equipment has no value for are hidden.
void Ostravins::OstravinsSystemUtil::SetEquipParam(EquipGroup group, EquipmentType type, const BaseParameter& baseParam,
                                                   const BaseParameter& afterParam,
                                                   std::span<const engine::Ref<ParameterUI>> paramList, bool isAnim) {
    const std::vector<ParamType> rows = SortEquipParamType(group, type, afterParam);
    for (std::size_t i = 0; i < paramList.size(); ++i) {
        paramList[i]->Object()->SetActive(i < rows.size());
        if (i >= rows.size()) continue;
        int value = 0, added = 0;
        SetValue(ParameterUI::ValueOf(baseParam, rows[i]), ParameterUI::ValueOf(afterParam, rows[i]), value, added);
        paramList[i]->Setup(rows[i], value, added, isAnim);
    }
}
