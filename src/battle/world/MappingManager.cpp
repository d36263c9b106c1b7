#include "battle/world/MappingManager.h"

#include "engine/Unbuilt.h"

void MappingManager::Set(std::int32_t, std::int32_t) { engine::Unbuilt(); }

bool MappingManager::Is(std::int32_t, std::int32_t) const {
    engine::Unbuilt();
    return false;
}

bool MappingManager::IsNotPass(std::int32_t, std::int32_t) const {
    engine::Unbuilt();
    return false;
}

void MappingManager::SetNotPass(std::span<const std::uint8_t>) { engine::Unbuilt(); }
void MappingManager::SetPass(std::span<const std::int64_t>) { engine::Unbuilt(); }
void MappingManager::GetPass(std::span<std::int64_t>) const { engine::Unbuilt(); }
void MappingManager::UpdateMapping(std::int32_t, std::int32_t, const engine::Action&) { engine::Unbuilt(); }
