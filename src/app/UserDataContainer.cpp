#include "app/UserDataContainer.h"

#include "engine/Storage.h"

namespace {
constexpr const char* releaseWorldKey = "ReleaseWorldId";
}

std::uint32_t UserDataContainer::ReleaseWorldId() const {
    return static_cast<std::uint32_t>(engine::Settings::Get().GetInt(releaseWorldKey));
}

void UserDataContainer::SetReleaseWorldId(std::uint32_t id) {
    engine::Settings::Get().SetInt(releaseWorldKey, static_cast<int>(id));
    engine::Settings::Get().Save();
}
