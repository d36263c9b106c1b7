#include "battle/players/PlayerAnimatorContainer.h"

#include <nlohmann/json.hpp>

REGISTER_DATA_ASSET(PlayerAnimatorContainer)

PlayerAnimatorContainer::PlayerAnimatorContainer(std::string name, const std::string& description)
    : Asset(std::move(name)) {
    const auto file = nlohmann::json::parse(description, nullptr, false);
    home = file.value("BodyHomeAnimations", home);
    constexpr const char* motions[] = {"BodySwdAnimations", "BodyThsAnimations", "BodySprAnimations",
                                       "BodyAxeAnimations", "BodyBowAnimations", "BodyWndAnimations"};
    for (std::size_t i = 0; i < body.size(); ++i) body[i] = file.value(motions[i], body[i]);
}

std::string PlayerAnimatorContainer::GetBodyAnimatorController(std::uint32_t motionType,
                                                               Ostravins::GenderType genderType) const {
    const std::size_t gender = static_cast<std::size_t>(genderType) - 1;
    return motionType >= 1 && motionType <= body.size() && gender < GenderNum ? body[motionType - 1][gender] : "";
}

std::string PlayerAnimatorContainer::GetHomeBodyAnimatorController(Ostravins::GenderType gendterType) const {
    const std::size_t gender = static_cast<std::size_t>(gendterType) - 1;
    return gender < GenderNum ? home[gender] : "";
}
