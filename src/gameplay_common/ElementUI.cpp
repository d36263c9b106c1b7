#include "gameplay_common/ElementUI.h"

#include "battle/actors/ActorParamContainer.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(ElementUI)
REGISTER_COMPONENT(ElementUIController)
REGISTER_COMPONENT(ElementAttackUI)
REGISTER_COMPONENT(KillerUI)

using Ostravins::BaseParameter, Ostravins::ElementalType, Ostravins::OstravinsSystemUtil;
using Tavro::NameId;

namespace {

constexpr int PercentSize = 12;

/// The attack and the resistance of each element, in their order.
constexpr std::int32_t BaseParameter::*attacks[] = {
    &BaseParameter::FireAttack,  &BaseParameter::WaterAttack, &BaseParameter::WindAttack,
    &BaseParameter::EarthAttack, &BaseParameter::LightAttack, &BaseParameter::DarkAttack};
constexpr std::int32_t BaseParameter::*resists[] = {
    &BaseParameter::FireResist,  &BaseParameter::WaterResist, &BaseParameter::WindResist,
    &BaseParameter::EarthResist, &BaseParameter::LightResist, &BaseParameter::DarkResist};

std::int32_t TotalResist(const Ostravins::ActorParamContainer& container, std::size_t element) {
    const Ostravins::ActorParameter& total = container.GetTotalParameter();
    const std::int32_t values[] = {
        total.FireResist, total.WaterResist, total.WindResist, total.EarthResist, total.LightResist, total.DarkResist};
    return values[element];
}

}  // namespace

std::int32_t ElementUI::ValueOf(const BaseParameter& parameter, ElementalType elementType, bool isAttack) {
    return parameter.*(isAttack ? attacks : resists)[static_cast<std::size_t>(elementType)];
}

bool ElementUI::Setup(ElementalType elementType, std::int32_t addParamValue, bool isElementType, bool isActive,
                      bool isUpParam) {
    elementIcon->SetImageSprite(static_cast<int>(elementType));
    if (paramIcon) paramIcon->SetImageSprite(isElementType ? 1 : 0);
    return SetValue(addParamValue, isActive, isUpParam);
}

bool ElementUI::SetValue(std::int32_t addParamValue, bool isActive, bool isUpParam) {
    Clear();
    if (paramIcon) paramIcon->Object()->SetActive(addParamValue >= 1);
    if (addParamValue < 1) {
        if (isActive) elementIcon->Image()->color = engine::Grey;
        else Object()->SetActive(false);
        return false;
    }
    const std::string text = engine::FormatText("{0}<size={1}>％</size>", addParamValue, PercentSize);
    if (isUpParam && addParamIcon) addParamIcon->SetText(MessageText("Msg_Public_10012100"));
    addParam->SetText(isUpParam ? GameMessageUtil::FormatColorMessage(MsgColorCode::Green, text) : text);
    return true;
}

void ElementUI::Clear() {
    Object()->SetActive(true);
    elementIcon->Image()->color = engine::White;
    if (addParamIcon) addParamIcon->SetText("");
    addParam->SetText("");
}

template <class F>
void ElementUIController::ForEach(F&& fill) {
    ElementUI* const widgets[] = {fireUI, waterUI, windUI, earthUI, lightUI, darkUI};
    for (std::size_t i = 0; i < std::size(widgets); ++i) fill(*widgets[i], i);
}

bool ElementUIController::Set(const Ostravins::ActorParamContainer& paramContainer, bool isElementType, bool isActive,
                              bool isUpParam) {
    bool isAny = false;
    ForEach([&](ElementUI& widget, std::size_t i) {
        isAny |= widget.Setup(
            static_cast<ElementalType>(i), TotalResist(paramContainer, i), isElementType, isActive, isUpParam);
    });
    return isAny;
}

bool ElementUIController::SetParamAndActive(const BaseParameter& parameter, const BaseParameter& prevParam,
                                            bool isElementType, bool isActive, bool isForcedUpdate) {
    bool isAny = false;
    ForEach([&](ElementUI& widget, std::size_t i) {
        const auto field = isElementType ? attacks[i] : resists[i];
        const bool isUp = (isForcedUpdate && !isElementType) || parameter.*field > prevParam.*field;
        isAny |= widget.Setup(static_cast<ElementalType>(i), parameter.*field, isElementType, isActive, isUp);
    });
    return isAny;
}

void ElementUIController::UpdateValue(const Ostravins::ActorParamContainer& paramContainer) {
    ForEach([&](ElementUI& widget, std::size_t i) { widget.SetValue(TotalResist(paramContainer, i), true, false); });
}

bool ElementAttackUI::Setup(const BaseParameter& parameter, const BaseParameter& prevParam, bool isForcedUpdate) {
    std::size_t element = 0;
    while (element < std::size(attacks) && parameter.*attacks[element] < 1) ++element;
    const bool isAny = element < std::size(attacks);
    Object()->SetActive(isAny);
    if (!isAny) return false;
    const auto type = static_cast<ElementalType>(element);
    const std::int32_t value = parameter.*attacks[element];
    bg->SetImageSprite(static_cast<int>(element));
    elementText->SetText(MessageText("Msg_Public_10030100", OstravinsSystemUtil::GetElementName(type)));
    elemUI->Setup(type, value, true, true, isForcedUpdate || value > prevParam.*attacks[element]);
    return true;
}

bool KillerUI::Setup(std::uint16_t killerType) {
    // Spirits, gods and buildings have no name here.
    static constexpr std::uint32_t names[] = {
        NameId("Msg_Public_10006300"),
        NameId("Msg_Public_10006400"),
        NameId("Msg_Public_10006500"),
        NameId("Msg_Public_10006600"),
        NameId("Msg_Public_10006700"),
        NameId("Msg_Public_10006800"),
        NameId("Msg_Public_10006900"),
        NameId("Msg_Public_10007000"),
        NameId("Msg_Public_10007100"),
        0,
        NameId("Msg_Public_10007300"),
        0,
        0};
    const int index = OstravinsSystemUtil::GetKillerType(killerType);
    const std::uint32_t name = index < 0 ? 0 : names[index];
    Object()->SetActive(name != 0);
    if (name == 0) return false;
    icon->SetImageSprite(index);
    killerName->SetText(MessageText("Msg_Public_10030300", GameMessageUtil::GetMessage(name)));
    return true;
}
