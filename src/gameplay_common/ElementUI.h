#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
namespace Ostravins {
class ActorParamContainer;
struct BaseParameter;
enum class ElementalType : int;
}  // namespace Ostravins

/// One element: how strongly something attacks with it, or resists it.
class ElementUI : public Tavro::CustomBehaviour {
public:
    /// These tell whether there is anything of it. Without, it turns grey, or hides when it isn't to be `isActive`.
    bool Setup(Ostravins::ElementalType elementType, std::int32_t addParamValue, bool isElementType, bool isActive,
               bool isUpParam);
    bool SetValue(std::int32_t addParamValue, bool isActive, bool isUpParam);
    void Clear();
    /// Attack, or else resistance.
    static std::int32_t ValueOf(const Ostravins::BaseParameter& parameter, Ostravins::ElementalType elementType,
                                bool isAttack);

private:
    PART(ChangeSpriteImage, elementIcon);
    PART(ChangeSpriteImage, paramIcon, engine::Optional);
    PART(engine::Text, addParamIcon, engine::Optional);
    PART(engine::Text, addParam);
};

/// All six.
class ElementUIController : public Tavro::CustomBehaviour {
public:
    using BaseParameter = Ostravins::BaseParameter;
    /// False if there is none of any.
    bool Set(const Ostravins::ActorParamContainer& paramContainer, bool isElementType, bool isActive, bool isUpParam);
    bool SetParamAndActive(const BaseParameter& parameter, bool isElementType, bool isActive) {
        return SetParamAndActive(parameter, parameter, isElementType, isActive, false);
    }
    bool SetParamAndActive(const BaseParameter& parameter, const BaseParameter& prevParam, bool isElementType,
                           bool isActive, bool isForcedUpdate);
    void UpdateValue(const Ostravins::ActorParamContainer& paramContainer);

private:
    template <class F>
    void ForEach(F&& fill);

    PART(ElementUI, fireUI);
    PART(ElementUI, waterUI);
    PART(ElementUI, windUI);
    PART(ElementUI, earthUI);
    PART(ElementUI, lightUI);
    PART(ElementUI, darkUI);
};

/// The element of a weapon.
class ElementAttackUI : public engine::Component {
public:
    /// False, and hidden, when it has none.
    bool Setup(const Ostravins::BaseParameter& parameter, const Ostravins::BaseParameter& prevParam,
               bool isForcedUpdate);

private:
    PART(ElementUI, elemUI);
    PART(ChangeSpriteImage, bg);
    PART(engine::Text, elementText);
};

/// The species that a weapon works against.
class KillerUI : public Tavro::CustomBehaviour {
public:
    /// False, and hidden, when there is none with a name.
    bool Setup(std::uint16_t killerType);

private:
    PART(ChangeSpriteImage, icon);
    PART(engine::Text, killerName);
};
