#include "battle/scene/ClearCameraAnimContainer.h"

#include <nlohmann/json.hpp>

REGISTER_DATA_ASSET(ClearCameraAnimContainer)

ClearCameraAnimContainer::ClearCameraAnimContainer(std::string name, const std::string& description)
    : Asset(std::move(name)) {
    constexpr const char* motions[] = {"swd", "ths", "spr", "axe", "bow", "wnd", "tw"};
    const auto file = nlohmann::json::parse(description, nullptr, false);
    for (std::size_t i = 0; i < clips.size(); ++i) clips[i] = file.value(motions[i], clips[i]);
}

std::string ClearCameraAnimContainer::Get(std::uint32_t motionType, Ostravins::GenderType genderType) const {
    const std::size_t gender = static_cast<std::size_t>(genderType) - 1;
    return motionType >= 1 && motionType <= clips.size() && gender < GenderNum ? clips[motionType - 1][gender] : "";
}
